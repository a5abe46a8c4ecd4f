using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>
/// Draws the background of the rolling map: the sky, the meadow and a road that leads over a hill. In a wide app window, sky and meadow extend to the edges.
/// </summary>
public sealed class MapGroundGraphic() : Element("Curved Ground and Route")
{
    private const int Segments = 180;

    /// <summary>The ground is drawn beyond the map's edges, so that it fills the whole app window.</summary>
    private const float GroundLengthBehindEdge = 360, GroundHalfWidthRatio = 4;

    private static readonly Color lowSkyColor = Color.FromHex("#BEF0D9"), highSkyColor = Color.FromHex("#E4F8ED");
    private static readonly Color meadowColor = Color.FromHex("#48AD93"), litMeadowColor = Color.FromHex("#69BE98"), farMeadowColor = Color.FromHex("#D2F2C5");
    private static readonly Color roadEdgeColor = Color.FromHex("#318E7F"), roadVergeColor = Color.FromHex("#A5D49C");
    private static readonly Color roadColor = Color.FromHex("#F3D29F"), litRoadColor = Color.FromHex("#F9DEB0"), farRoadColor = Color.FromHex("#DCF0BE");
    private static readonly Color pinkLineColor = Color.FromHex("#ED7A9E"), paleLineColor = Color.FromHex("#FFF0D8"), farLineColor = Color.FromHex("#E6EDBF");

    /// <summary>
    /// One cross-section of the road: where its centre is on the screen, and how large the road appears there. The road is drawn as strips between two
    /// cross-sections.
    /// </summary>
    /// <param name="Haze">How much the colours fade in the distance. 0 means not at all.</param>
    private readonly record struct RoadCrossSection(Vector2 Center, float Scale, float Haze);

    public Mesh Mesh { get; } = new();

    public void RebuildMesh(RollingMapProjection projection)
    {
        Mesh.Clear();
        var middle = projection.Size.X / 2;
        var groundHalfWidth = projection.Size.X * GroundHalfWidthRatio;
        Strip(new(new(middle, projection.Size.Y), 1, 0), new(new(middle, 0), 1, 1), groundHalfWidth, lowSkyColor, highSkyColor);

        var step = (projection.VisibleDistanceAhead + GroundLengthBehindEdge) / Segments;
        for (var i = 0; i < Segments; i++)
        {
            var roadDistance = projection.Scroll - GroundLengthBehindEdge + i * step;
            var (near, far) = (GetCrossSection(projection, roadDistance), GetCrossSection(projection, roadDistance + step));
            var light = MathF.Sin(roadDistance * 0.011f) * 0.5f + 0.5f;
            Strip(near with { Scale = 1 }, far with { Scale = 1 }, groundHalfWidth, Color.Lerp(meadowColor, litMeadowColor, light * 0.35f), farMeadowColor);
            Strip(near, far, 174, roadEdgeColor, farMeadowColor);
            Strip(near, far, 164, roadVergeColor, farMeadowColor);
            Strip(near, far, 151, Color.Lerp(roadColor, litRoadColor, light * 0.32f), farRoadColor);
            Strip(near, far, 8, (int)MathF.Floor(roadDistance / 24) % 2 == 0 ? pinkLineColor : paleLineColor, farLineColor);
        }
    }

    protected override void Paint(Painter painter) => painter.DrawMesh(Mesh, null, Color.White);

    private static RoadCrossSection GetCrossSection(RollingMapProjection projection, float roadDistance) => new(
        projection.Project(RollingMapProjection.PathX(roadDistance), roadDistance),
        projection.ScaleAt(roadDistance),
        MathF.Pow(Math.Clamp((roadDistance - projection.Scroll) / projection.VisibleDistanceAhead, 0, 1), 3) * 0.62f);

    private void Strip(RoadCrossSection near, RoadCrossSection far, float halfWidth, Color color, Color distantColor)
    {
        SKColor first = Color.Lerp(color, distantColor, near.Haze), second = Color.Lerp(color, distantColor, far.Haze);
        var side = new Vector2(halfWidth, 0);
        Mesh.AddQuad(
            Mesh.AddVertex(near.Center - side * near.Scale, first),
            Mesh.AddVertex(near.Center + side * near.Scale, first),
            Mesh.AddVertex(far.Center + side * far.Scale, second),
            Mesh.AddVertex(far.Center - side * far.Scale, second));
    }
}
