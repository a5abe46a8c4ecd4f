using SkiaSharp;
using static Tarnvik.Mechanics.MechanicCoverTopology;

namespace Tarnvik.Mechanics;

/// <summary>Creates the mesh for one cell of a cloth that covers several cells. Each point is relative to the cell's centre, in units of one cell.</summary>
internal static class MechanicMaterialCoverGeometry
{
    private const float OuterCornerRadius = 0.13f;
    private const float UnshadedAreaScale = 0.88f;

    /// <summary>The width of the outer edge that fades to transparent, in cells.</summary>
    private const float SoftEdgeWidth = 0.012f;

    private const int OuterCornerSteps = 5, InnerCornerSteps = 6;

    /// <summary>Returns the part of the image that a cell shows. The image covers 2 × 2 cells and is mirrored in every other copy to hide the seams.</summary>
    public static SpriteRegion CellWindow(int column, int row)
    {
        var (x, width) = (column & 3) switch { 0 => (0, 0.5f), 1 => (0.5f, 0.5f), 2 => (1, -0.5f), _ => (0.5f, -0.5f) };
        var (y, height) = (row & 3) switch { 0 => (0.5f, 0.5f), 1 => (0, 0.5f), 2 => (0.5f, -0.5f), _ => (1f, -0.5f) };
        return new SpriteRegion(new Vector2(x, y), new Vector2(width, height));
    }

    /// <summary>Adds one cell of the cloth to the mesh.</summary>
    /// <param name="spriteRegion">The part of the image that the cell shows.</param>
    /// <param name="neighbourMask">The neighbours on which the cloth continues, with one bit for each. See <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite sprite, SpriteRegion spriteRegion, Vector2 cellCenter, Vector2 cellSize, int neighbourMask)
    {
        var outline = new List<Vector2>();
        for (var i = 0; i < CornerDescriptions.Length; i++)
        {
            var (cornerDirection, firstSide, secondSide, _) = CornerDescriptions[i];
            var joinsFirstSide = (neighbourMask & firstSide) != 0;
            var joinsSecondSide = (neighbourMask & secondSide) != 0;
            // If the cloth continues on only one side of this corner, add a point near the corner. Without this point, the shading of the cloth's edge would
            // spread across the cell.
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
        var edge = outline.ConvertAll(
            point => AddVertex(point + GetOutwardDirection(point, neighbourMask) * SoftEdgeWidth, GetEdgeBrightness(point, neighbourMask), 0));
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
            // Stay half a pixel inside the image, so that neighbouring images on the texture sheet don't bleed in.
            var halfPixel = new Vector2(0.5f) / sprite.Size;
            var spriteFraction = Vector2.Clamp(spriteRegion.GetPointInSprite(point + new Vector2(0.5f)), halfPixel, Vector2.One - halfPixel);
            return mesh.AddVertex(cellCenter + point * cellSize, sprite.GetTextureCoordinates(spriteFraction), new SKColor(grey, grey, grey, alpha));
        }
    }

    private static Vector2 GetPointNearCorner(Vector2 cornerDirection, int side) =>
        side is Up or Down ? cornerDirection * new Vector2(0.5f - OuterCornerRadius, 0.5f) : cornerDirection * new Vector2(0.5f, 0.5f - OuterCornerRadius);

    /// <summary>Returns a brightness factor for a point on the cloth. Light comes from above, so the upper edges are brighter.</summary>
    private static float GetEdgeBrightness(Vector2 point, int neighbourMask)
    {
        const float side = 0.5f - OuterCornerRadius;
        if (point.Y < -side && (neighbourMask & Down) == 0) return 0.72f;
        if (point.Y > side && (neighbourMask & Up) == 0) return 1.06f;
        return (point.X < -side && (neighbourMask & Left) == 0) || (point.X > side && (neighbourMask & Right) == 0) ? 0.9f : 1;
    }

    /// <summary>Returns the direction in which the edge of the cloth fades to transparent. Zero where the cloth continues on the next cell.</summary>
    private static Vector2 GetOutwardDirection(Vector2 point, int neighbourMask) => new(
        (neighbourMask & Right) == 0 && point.X > 0.36f ? 1 : (neighbourMask & Left) == 0 && point.X < -0.36f ? -1 : 0,
        (neighbourMask & Up) == 0 && point.Y > 0.36f ? 1 : (neighbourMask & Down) == 0 && point.Y < -0.36f ? -1 : 0);
}
