using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Sky, meadow and road of the rolling map, as one mesh. In a wide window sky and meadow go on to its edges.</summary>
public sealed class MapGroundGraphic() : Element("Curved Ground and Route")
{
    private const int Segments = 180;

    /// <summary>The ground begins so far behind the near edge, and reaches so many widths of the map to each side.</summary>
    private const float DistanceBehindEdge = 360, WidthsToEachSide = 4;

    private static readonly Color lowSky = Color.Hex("#BEF0D9"), highSky = Color.Hex("#E4F8ED");
    private static readonly Color meadow = Color.Hex("#48AD93"), litMeadow = Color.Hex("#69BE98"), farMeadow = Color.Hex("#D2F2C5");
    private static readonly Color roadEdge = Color.Hex("#318E7F"), roadVerge = Color.Hex("#A5D49C");
    private static readonly Color road = Color.Hex("#F3D29F"), litRoad = Color.Hex("#F9DEB0"), farRoad = Color.Hex("#DCF0BE");
    private static readonly Color pinkLine = Color.Hex("#ED7A9E"), paleLine = Color.Hex("#FFF0D8"), farLine = Color.Hex("#E6EDBF");

    /// <summary>A line across the road.</summary>
    private readonly record struct CrossSection(Vector2 Center, float Scale, float Haze);

    public Mesh Mesh { get; } = new();

    public void Rebuild(RollingHill hill)
    {
        Mesh.Clear();
        var middle = hill.Size.X / 2;
        var wide = hill.Size.X * WidthsToEachSide;
        Strip(new(new(middle, hill.Size.Y), 1, 0), new(new(middle, 0), 1, 1), wide, lowSky, highSky);

        var step = (hill.VisibleDistanceAhead + DistanceBehindEdge) / Segments;
        for (var i = 0; i < Segments; i++)
        {
            var along = hill.Scroll - DistanceBehindEdge + i * step;
            var (near, far) = (CrossSectionAt(hill, along), CrossSectionAt(hill, along + step));
            var light = MathF.Sin(along * 0.011f) * 0.5f + 0.5f;
            Strip(near with { Scale = 1 }, far with { Scale = 1 }, wide, Color.Lerp(meadow, litMeadow, light * 0.35f), farMeadow);
            Strip(near, far, 174, roadEdge, farMeadow);
            Strip(near, far, 164, roadVerge, farMeadow);
            Strip(near, far, 151, Color.Lerp(road, litRoad, light * 0.32f), farRoad);
            Strip(near, far, 8, (int)MathF.Floor(along / 24) % 2 == 0 ? pinkLine : paleLine, farLine);
        }
    }

    protected override void Paint(Painter painter) => painter.Mesh(Mesh, null, Color.White);

    private static CrossSection CrossSectionAt(RollingHill hill, float along) => new(
        hill.Project(RollingHill.PathX(along), along),
        hill.ScaleAt(along),
        MathF.Pow(Math.Clamp((along - hill.Scroll) / hill.VisibleDistanceAhead, 0, 1), 3) * 0.62f);

    private void Strip(CrossSection near, CrossSection far, float halfWidth, Color color, Color hazy)
    {
        SKColor first = Color.Lerp(color, hazy, near.Haze), second = Color.Lerp(color, hazy, far.Haze);
        var side = new Vector2(halfWidth, 0);
        Mesh.Quad(
            Mesh.Add(near.Center - side * near.Scale, first),
            Mesh.Add(near.Center + side * near.Scale, first),
            Mesh.Add(far.Center + side * far.Scale, second),
            Mesh.Add(far.Center - side * far.Scale, second));
    }
}
