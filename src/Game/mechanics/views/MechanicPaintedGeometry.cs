using SkiaSharp;
using static Tarnvik.Mechanics.MechanicCoverTopology;

namespace Tarnvik.Mechanics;

/// <summary>Creates the mesh for one cell of a cloth that covers several cells. The image's border is only visible at the cloth's edges.</summary>
internal static class MechanicPaintedGeometry
{
    /// <summary>The width of the image's border, as a fraction of the image's size.</summary>
    private const float BorderWidthRatio = 0.22f;

    private const float InnerCornerRadius = 0.1f;

    /// <summary>The number of segments in a rounded inner corner. Must be even, because the corner is drawn in two halves.</summary>
    private const int InnerCornerSteps = 8;

    /// <summary>Adds one cell of the cover to the mesh.</summary>
    /// <param name="neighbourMask">The neighbours on which the cover continues, with one bit for each. See <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite sprite, Vector2 cellCenter, Vector2 cellSize, int neighbourMask)
    {
        Span<float> cellFractions = [0, BorderWidthRatio, 1 - BorderWidthRatio, 1];
        Span<float> columnFractions = [(neighbourMask & Left) != 0 ? 0.5f : 0, BorderWidthRatio, 1 - BorderWidthRatio, (neighbourMask & Right) != 0 ? 0.5f : 1];
        Span<float> rowFractions = [(neighbourMask & Down) != 0 ? 0.5f : 0, BorderWidthRatio, 1 - BorderWidthRatio, (neighbourMask & Up) != 0 ? 0.5f : 1];
        var first = mesh.VertexCount;
        for (var row = 0; row < cellFractions.Length; row++)
        {
            for (var column = 0; column < cellFractions.Length; column++)
            {
                var position = new Vector2(cellFractions[column], cellFractions[row]) - new Vector2(0.5f);
                mesh.AddVertex(cellCenter + position * cellSize, Uv(sprite, new Vector2(columnFractions[column], rowFractions[row])), SKColors.White);
                if (row == 0 || column == 0) continue;
                var corner = first + row * cellFractions.Length + column;
                mesh.AddQuad(corner - cellFractions.Length - 1, corner - cellFractions.Length, corner, corner - 1);
            }
        }
    }

    /// <summary>Adds the border at inner corners of the cloth. Call this after all cells were added, because the corners overlap them.</summary>
    /// <inheritdoc cref="Add"/>
    public static void AddInnerCorners(Mesh mesh, Sprite sprite, Vector2 cellCenter, Vector2 cellSize, int neighbourMask)
    {
        foreach (var (cornerDirection, firstSide, secondSide, diagonalNeighbour) in CornerDescriptions)
        {
            if ((neighbourMask & firstSide) == 0 || (neighbourMask & secondSide) == 0 || (neighbourMask & diagonalNeighbour) != 0) continue;
            AddArc(cornerDirection, 0, (cornerDirection.X + 1) / 2, alongX: true);
            AddArc(cornerDirection, InnerCornerSteps / 2, (cornerDirection.Y + 1) / 2, alongX: false);
        }

        // Adds half of a rounded corner. alongX selects the axis of the image along which the texture coordinates change: true for x, false for y.
        void AddArc(Vector2 cornerDirection, int firstStep, float edge, bool alongX)
        {
            for (var step = firstStep; step <= firstStep + InnerCornerSteps / 2; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / InnerCornerSteps);
                var outer = AddVertex(0);
                var inner = AddVertex(BorderWidthRatio);
                if (step > firstStep) mesh.AddQuad(outer - 2, outer, inner, inner - 2);

                int AddVertex(float distanceFromEdge)
                {
                    var position = cornerDirection * (new Vector2(0.5f + InnerCornerRadius) - new Vector2(cos, sin) * (InnerCornerRadius + distanceFromEdge));
                    var spriteFraction = edge - (alongX ? cornerDirection.X : cornerDirection.Y) * distanceFromEdge;
                    return mesh.AddVertex(cellCenter + position * cellSize, Uv(sprite, alongX ? new(spriteFraction, 0.5f) : new(0.5f, spriteFraction)),
                        SKColors.White);
                }
            }
        }
    }

    /// <summary>Returns texture coordinates that stay half a pixel inside the image, so that neighbouring images on the texture sheet don't bleed in.</summary>
    private static Vector2 Uv(Sprite sprite, Vector2 spriteFraction) =>
        sprite.GetTextureCoordinates((new Vector2(0.5f) + spriteFraction * (sprite.Size - Vector2.One)) / sprite.Size);
}
