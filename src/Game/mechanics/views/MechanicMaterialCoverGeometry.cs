using SkiaSharp;
using static Tarnvik.Mechanics.MechanicCoverTopology;

namespace Tarnvik.Mechanics;

/// <summary>
/// Cuts one cell of cloth: rounded where nothing joins it, straight where something does, and with a fillet in the corner
/// between two neighbours that don't touch each other. Places are in cells from the cell's middle.
/// </summary>
internal static class MechanicMaterialCoverGeometry
{
    private const float OuterCornerRadius = 0.13f;
    private const float UnshadedAreaScale = 0.88f;

    /// <summary>Soft edges are so wide.</summary>
    private const float SoftEdgeWidth = 0.012f;

    private const int OuterCornerSteps = 5, InnerCornerSteps = 6;

    /// <summary>A picture of two by two cells runs on over the board: every other quarter is mirrored, so that no seam is seen.</summary>
    public static SpriteRegion CellWindow(int column, int row)
    {
        var (x, width) = (column & 3) switch { 0 => (0, 0.5f), 1 => (0.5f, 0.5f), 2 => (1, -0.5f), _ => (0.5f, -0.5f) };
        var (y, height) = (row & 3) switch { 0 => (0.5f, 0.5f), 1 => (0, 0.5f), 2 => (0.5f, -0.5f), _ => (1f, -0.5f) };
        return new SpriteRegion(new Vector2(x, y), new Vector2(width, height));
    }

    /// <param name="spriteRegion">The part of the picture that the cell shows.</param>
    /// <param name="cellCenter">Of the cell.</param>
    /// <param name="neighbourMask">The neighbours that it joins; see <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite sprite, SpriteRegion spriteRegion, Vector2 cellCenter, Vector2 cellSize, int neighbourMask)
    {
        var outline = new List<Vector2>();
        for (var i = 0; i < CornerDescriptions.Length; i++)
        {
            var (cornerDirection, firstSide, secondSide, _) = CornerDescriptions[i];
            var joinsFirstSide = (neighbourMask & firstSide) != 0;
            var joinsSecondSide = (neighbourMask & secondSide) != 0;
            // The shade of a free side ends before it reaches far into the neighbour.
            if (joinsFirstSide && !joinsSecondSide) outline.Add(GetPointNearCorner(cornerDirection, firstSide));
            if (joinsFirstSide || joinsSecondSide) outline.Add(cornerDirection / 2);
            if (joinsSecondSide && !joinsFirstSide) outline.Add(GetPointNearCorner(cornerDirection, secondSide));
            if (joinsFirstSide || joinsSecondSide) continue;
            for (var step = 0; step <= OuterCornerSteps; step++)
            {
                var (sin, cos) = MathF.SinCos((90 - 90 * i - 90f / OuterCornerSteps * step) * (MathF.PI / 180));
                outline.Add(cornerDirection * (0.5f - OuterCornerRadius) + new Vector2(cos, sin) * OuterCornerRadius);
            }
        }

        var center = AddVertex(Vector2.Zero, 1);
        var inner = outline.ConvertAll(point => AddVertex(point * UnshadedAreaScale, 1));
        var outer = outline.ConvertAll(point => AddVertex(point, GetEdgeBrightness(point, neighbourMask)));
        var edge = outline.ConvertAll(point => AddVertex(point + GetOutwardDirection(point, neighbourMask) * SoftEdgeWidth, GetEdgeBrightness(point, neighbourMask), 0));
        for (var i = 0; i < outline.Count; i++)
        {
            var next = (i + 1) % outline.Count;
            mesh.AddTriangle(center, inner[next], inner[i]);
            mesh.AddQuad(inner[i], inner[next], outer[next], outer[i]);
            mesh.AddQuad(outer[i], outer[next], edge[next], edge[i]);
        }
        foreach (var (cornerDirection, firstSide, secondSide, diagonalNeighbour) in CornerDescriptions)
        {
            if ((neighbourMask & firstSide) != 0 && (neighbourMask & secondSide) != 0 && (neighbourMask & diagonalNeighbour) == 0) AddFillet(cornerDirection);
        }

        void AddFillet(Vector2 cornerDirection)
        {
            var corner = AddVertex(cornerDirection / 2, 1);
            var previousVertex = -1;
            for (var step = 0; step <= InnerCornerSteps; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / InnerCornerSteps);
                var point = AddVertex(cornerDirection * (new Vector2(0.5f) + new Vector2(1 - sin, 1 - cos) * OuterCornerRadius), 1);
                if (previousVertex >= 0) mesh.AddTriangle(corner, previousVertex, point);
                previousVertex = point;
            }
        }

        int AddVertex(Vector2 point, float brightness, byte alpha = 255)
        {
            var grey = (byte)Math.Clamp(brightness * 255, 0, 255);
            // Half a pixel inside the picture, so that its neighbours on the sheet don't shine in.
            var halfPixel = new Vector2(0.5f) / sprite.Size;
            var spriteFraction = Vector2.Clamp(spriteRegion.GetPointInSprite(point + new Vector2(0.5f)), halfPixel, Vector2.One - halfPixel);
            return mesh.AddVertex(cellCenter + point * cellSize, sprite.GetTextureCoordinates(spriteFraction), new SKColor(grey, grey, grey, alpha));
        }
    }

    /// <summary>On this side of the cell, a little way from the corner.</summary>
    private static Vector2 GetPointNearCorner(Vector2 cornerDirection, int side) =>
        side is Up or Down ? cornerDirection * new Vector2(0.5f - OuterCornerRadius, 0.5f) : cornerDirection * new Vector2(0.5f, 0.5f - OuterCornerRadius);

    /// <summary>Free edges catch the light above and lie in the shade below.</summary>
    private static float GetEdgeBrightness(Vector2 point, int neighbourMask)
    {
        const float side = 0.5f - OuterCornerRadius;
        if (point.Y < -side && (neighbourMask & Down) == 0) return 0.72f;
        if (point.Y > side && (neighbourMask & Up) == 0) return 1.06f;
        return (point.X < -side && (neighbourMask & Left) == 0) || (point.X > side && (neighbourMask & Right) == 0) ? 0.9f : 1;
    }

    /// <summary>Nothing where a neighbour goes on.</summary>
    private static Vector2 GetOutwardDirection(Vector2 point, int neighbourMask) => new(
        (neighbourMask & Right) == 0 && point.X > 0.36f ? 1 : (neighbourMask & Left) == 0 && point.X < -0.36f ? -1 : 0,
        (neighbourMask & Up) == 0 && point.Y > 0.36f ? 1 : (neighbourMask & Down) == 0 && point.Y < -0.36f ? -1 : 0);
}
