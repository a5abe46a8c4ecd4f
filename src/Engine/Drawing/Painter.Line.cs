/*
 * Builds a line as a triangle mesh with soft edges. DrawLine gives each point one or two
 * cross-sections of four vertices, transparent outside and coloured inside, then joins
 * neighbouring sections with three quads. The shared lineMesh is cleared and refilled by each call
 * that draws, then goes to DrawMesh, which applies the state's alpha.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    /// <summary>The cosine of 90°. Where a line turns by this angle or more, its corner is bevelled instead of mitred.</summary>
    private const float MinCosineForMitredCorner = 0;

    private readonly Mesh lineMesh = new();

    public void DrawLine(ReadOnlySpan<Vector2> points, bool isClosed, float width, Color color)
    {
        if (points.Length < 2 || width <= 0) return;
        var m = state.Matrix;
        // The size of a pixel in the line's own units, from the matrix's mean scale: 0.01 at 100
        // pixels per unit. The lower limit prevents division by zero.
        var pixel = 1 / MathF.Max(MathF.Sqrt(MathF.Abs(m.GetDeterminant())), 1e-6f);
        // A line thinner than a pixel is drawn one pixel wide, but more transparent.
        var thinLineOpacity = MathF.Min(width / pixel, 1);
        var opaqueHalfWidth = MathF.Max((width - pixel) / 2, 0);
        // Each edge fades over one pixel. With width 0.1 and pixel 0.01, this runs from 0.045 to
        // 0.055 off the centre.
        var fullHalfWidth = opaqueHalfWidth + pixel;
        SKColor opaqueColor = color.WithAlpha(color.A * thinLineOpacity);
        var transparentColor = opaqueColor.WithAlpha(0);

        lineMesh.Clear();
        var last = points.Length - 1;
        for (var i = 0; i <= last; i++)
        {
            var incomingDirection = Normalize(points[i] - points[i > 0 ? i - 1 : isClosed ? last : 0]);
            var outgoingDirection = Normalize(points[i < last ? i + 1 : isClosed ? 0 : last] - points[i]);
            // At an open end or a repeated point, one direction is zero, so the other replaces it.
            if (incomingDirection == Vector2.Zero) incomingDirection = outgoingDirection;
            if (outgoingDirection == Vector2.Zero) outgoingDirection = incomingDirection;
            var turnCosine = Vector2.Dot(incomingDirection, outgoingDirection);
            if (turnCosine > MinCosineForMitredCorner)
            {
                // A mitred corner: one cross-section halfway between both directions, longer than the others so that the line keeps its width.
                AddCrossSection(points[i], (incomingDirection + outgoingDirection) / (1 + turnCosine));
                continue;
            }
            // Both sections share this point, and the quads between them fill the bevel.
            AddCrossSection(points[i], incomingDirection);
            AddCrossSection(points[i], outgoingDirection);
        }
        var sections = lineMesh.VertexCount / 4;
        for (var i = 0; i < (isClosed ? sections : sections - 1); i++)
        {
            // The modulo takes effect only for closed lines, where the last section joins the
            // first.
            var (a, b) = (i * 4, (i + 1) % sections * 4);
            for (var part = 0; part < 3; part++) lineMesh.AddQuad(a + part, a + part + 1, b + part + 1, b + part);
        }
        DrawMesh(lineMesh, null, Color.White);

        void AddCrossSection(Vector2 at, Vector2 direction)
        {
            var normal = new Vector2(-direction.Y, direction.X);
            lineMesh.AddVertex(at + normal * fullHalfWidth, transparentColor);
            lineMesh.AddVertex(at + normal * opaqueHalfWidth, opaqueColor);
            lineMesh.AddVertex(at - normal * opaqueHalfWidth, opaqueColor);
            lineMesh.AddVertex(at - normal * fullHalfWidth, transparentColor);
        }
    }

    private static Vector2 Normalize(Vector2 vector)
    {
        var length = vector.Length();
        return length < 1e-6f ? Vector2.Zero : vector / length;
    }
}
