using SkiaSharp;
using static Tarnvik.Mechanics.MechanicCoverTopology;

namespace Tarnvik.Mechanics;

/// <summary>
/// Cuts one cell of cloth: rounded where nothing joins it, straight where something does, and with a fillet in the corner
/// between two neighbours that don't touch each other. Places are in cells from the cell's middle.
/// </summary>
internal static class MechanicMaterialCoverGeometry
{
    private const float CornerRadius = 0.13f;
    private const float InnerRingScale = 0.88f;

    /// <summary>Soft edges are so wide.</summary>
    private const float SoftEdgeWidth = 0.012f;

    private const int ArcSteps = 5, FilletSteps = 6;

    /// <summary>A picture of two by two cells runs on over the board: every other quarter is mirrored, so that no seam is seen.</summary>
    public static SpriteRegion CellWindow(int column, int row)
    {
        var (x, width) = (column & 3) switch { 0 => (0, 0.5f), 1 => (0.5f, 0.5f), 2 => (1, -0.5f), _ => (0.5f, -0.5f) };
        var (y, height) = (row & 3) switch { 0 => (0.5f, 0.5f), 1 => (0, 0.5f), 2 => (0.5f, -0.5f), _ => (1f, -0.5f) };
        return new SpriteRegion(new Vector2(x, y), new Vector2(width, height));
    }

    /// <param name="window">The part of the picture that the cell shows.</param>
    /// <param name="middle">Of the cell.</param>
    /// <param name="joins">The neighbours that it joins; see <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite picture, SpriteRegion window, Vector2 middle, Vector2 cell, int joins)
    {
        var outline = new List<Vector2>();
        for (var i = 0; i < Corners.Length; i++)
        {
            var (way, before, after, _) = Corners[i];
            var joinsBefore = (joins & before) != 0;
            var joinsAfter = (joins & after) != 0;
            // The shade of a free side ends before it reaches far into the neighbour.
            if (joinsBefore && !joinsAfter) outline.Add(InsetFromCorner(way, before));
            if (joinsBefore || joinsAfter) outline.Add(way / 2);
            if (joinsAfter && !joinsBefore) outline.Add(InsetFromCorner(way, after));
            if (joinsBefore || joinsAfter) continue;
            for (var step = 0; step <= ArcSteps; step++)
            {
                var (sin, cos) = MathF.SinCos((90 - 90 * i - 90f / ArcSteps * step) * (MathF.PI / 180));
                outline.Add(way * (0.5f - CornerRadius) + new Vector2(cos, sin) * CornerRadius);
            }
        }

        var centre = Vertex(Vector2.Zero, 1);
        var inner = outline.ConvertAll(point => Vertex(point * InnerRingScale, 1));
        var outer = outline.ConvertAll(point => Vertex(point, BrightnessAt(point, joins)));
        var edge = outline.ConvertAll(point => Vertex(point + OutwardDirection(point, joins) * SoftEdgeWidth, BrightnessAt(point, joins), 0));
        for (var i = 0; i < outline.Count; i++)
        {
            var next = (i + 1) % outline.Count;
            mesh.Triangle(centre, inner[next], inner[i]);
            mesh.Quad(inner[i], inner[next], outer[next], outer[i]);
            mesh.Quad(outer[i], outer[next], edge[next], edge[i]);
        }
        foreach (var (way, before, after, across) in Corners)
        {
            if ((joins & before) != 0 && (joins & after) != 0 && (joins & across) == 0) AddFillet(way);
        }

        void AddFillet(Vector2 way)
        {
            var corner = Vertex(way / 2, 1);
            var last = -1;
            for (var step = 0; step <= FilletSteps; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / FilletSteps);
                var point = Vertex(way * (new Vector2(0.5f) + new Vector2(1 - sin, 1 - cos) * CornerRadius), 1);
                if (last >= 0) mesh.Triangle(corner, last, point);
                last = point;
            }
        }

        int Vertex(Vector2 point, float shade, byte alpha = 255)
        {
            var grey = (byte)Math.Clamp(shade * 255, 0, 255);
            // Half a pixel inside the picture, so that its neighbours on the sheet don't shine in.
            var half = new Vector2(0.5f) / picture.Size;
            var share = Vector2.Clamp(window.PointAt(point + new Vector2(0.5f)), half, Vector2.One - half);
            return mesh.Add(middle + point * cell, picture.Uv(share), new SKColor(grey, grey, grey, alpha));
        }
    }

    /// <summary>On this side of the cell, a little way from the corner.</summary>
    private static Vector2 InsetFromCorner(Vector2 way, int side) =>
        side is Up or Down ? way * new Vector2(0.5f - CornerRadius, 0.5f) : way * new Vector2(0.5f, 0.5f - CornerRadius);

    /// <summary>Free edges catch the light above and lie in the shade below.</summary>
    private static float BrightnessAt(Vector2 point, int joins)
    {
        const float side = 0.5f - CornerRadius;
        if (point.Y < -side && (joins & Down) == 0) return 0.72f;
        if (point.Y > side && (joins & Up) == 0) return 1.06f;
        return (point.X < -side && (joins & Left) == 0) || (point.X > side && (joins & Right) == 0) ? 0.9f : 1;
    }

    /// <summary>Nothing where a neighbour goes on.</summary>
    private static Vector2 OutwardDirection(Vector2 point, int joins) => new(
        (joins & Right) == 0 && point.X > 0.36f ? 1 : (joins & Left) == 0 && point.X < -0.36f ? -1 : 0,
        (joins & Up) == 0 && point.Y > 0.36f ? 1 : (joins & Down) == 0 && point.Y < -0.36f ? -1 : 0);
}
