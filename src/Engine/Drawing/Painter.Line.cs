using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    /// <summary>If the line turns by 90° or more, the corner is bevelled instead of mitred. This is the cosine of that angle.</summary>
    private const float SharpTurnCosine = 0;

    private readonly Mesh lineMesh = new();

    /// <summary>Draws a line through all points, with antialiased edges.</summary>
    public void Line(ReadOnlySpan<Vector2> points, bool closed, float width, Color color)
    {
        if (points.Length < 2 || width <= 0) return;
        var m = state.Matrix;
        var pixel = 1 / MathF.Max(MathF.Sqrt(MathF.Abs(m.GetDeterminant())), 1e-6f);
        // A line thinner than a pixel is drawn one pixel wide, but more transparent.
        var faint = MathF.Min(width / pixel, 1);
        var core = MathF.Max((width - pixel) / 2, 0);
        var rim = core + pixel;
        SKColor full = color.WithAlpha(color.A * faint);
        var none = full.WithAlpha(0);

        lineMesh.Clear();
        var last = points.Length - 1;
        for (var i = 0; i <= last; i++)
        {
            var into = Unit(points[i] - points[i > 0 ? i - 1 : closed ? last : 0]);
            var onward = Unit(points[i < last ? i + 1 : closed ? 0 : last] - points[i]);
            if (into == Vector2.Zero) into = onward;
            if (onward == Vector2.Zero) onward = into;
            var turn = Vector2.Dot(into, onward);
            if (turn > SharpTurnCosine)
            {
                // A mitred corner: one cross-section halfway between both directions, longer than the others so that the line keeps its width.
                Across(points[i], (into + onward) / (1 + turn));
                continue;
            }
            Across(points[i], into);
            Across(points[i], onward);
        }
        var sections = lineMesh.VertexCount / 4;
        for (var i = 0; i < (closed ? sections : sections - 1); i++)
        {
            var (a, b) = (i * 4, (i + 1) % sections * 4);
            for (var part = 0; part < 3; part++) lineMesh.Quad(a + part, a + part + 1, b + part + 1, b + part);
        }
        Mesh(lineMesh, null, Color.White);

        void Across(Vector2 at, Vector2 along)
        {
            var side = new Vector2(-along.Y, along.X);
            lineMesh.Add(at + side * rim, none);
            lineMesh.Add(at + side * core, full);
            lineMesh.Add(at - side * core, full);
            lineMesh.Add(at - side * rim, none);
        }
    }

    private static Vector2 Unit(Vector2 vector)
    {
        var length = vector.Length();
        return length < 1e-6f ? Vector2.Zero : vector / length;
    }
}
