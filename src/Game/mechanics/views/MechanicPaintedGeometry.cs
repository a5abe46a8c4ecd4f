using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>
/// Cuts one cell of a cover from a picture with a border, which shows on free sides only: where a neighbour joins,
/// the middle of the picture goes on.
/// </summary>
internal static class MechanicPaintedGeometry
{
    /// <summary>The width of the border, as a share of the picture.</summary>
    private const float Border = 0.22f;

    private const float Radius = 0.1f;
    private const int FilletSteps = 8;

    /// <param name="middle">Of the cell.</param>
    /// <param name="joins">The neighbours that it joins; see <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite picture, Vector2 middle, Vector2 cell, int joins)
    {
        bool Joins(int sides) => (joins & sides) == sides;
        Span<float> places = [0, Border, 1 - Border, 1];
        Span<float> across = [Joins(8) ? 0.5f : 0, Border, 1 - Border, Joins(2) ? 0.5f : 1];
        Span<float> up = [Joins(4) ? 0.5f : 0, Border, 1 - Border, Joins(1) ? 0.5f : 1];
        var first = mesh.VertexCount;
        for (var row = 0; row < places.Length; row++)
        {
            for (var column = 0; column < places.Length; column++)
            {
                Vertex(new Vector2(places[column], places[row]) - new Vector2(0.5f), new Vector2(across[column], up[row]));
                if (row == 0 || column == 0) continue;
                var corner = first + row * places.Length + column;
                mesh.Quad(corner - places.Length - 1, corner - places.Length, corner, corner - 1);
            }
        }
        if (Joins(1 | 2) && !Joins(16)) AddFillet(new(1, 1));
        if (Joins(2 | 4) && !Joins(32)) AddFillet(new(1, -1));
        if (Joins(4 | 8) && !Joins(64)) AddFillet(new(-1, -1));
        if (Joins(8 | 1) && !Joins(128)) AddFillet(new(-1, 1));

        // Rounds the corner between two neighbours that don't touch each other.
        void AddFillet(Vector2 way)
        {
            var corner = Vertex(way / 2, new Vector2(0.5f));
            for (var step = 0; step <= FilletSteps; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / FilletSteps);
                var point = Vertex(way * (new Vector2(0.5f) + new Vector2(1 - sin, 1 - cos) * Radius), new Vector2(0.5f));
                if (step > 0) mesh.Triangle(corner, point - 1, point);
            }
        }

        // Half a pixel inside the picture, so that its neighbours on the sheet don't shine in.
        int Vertex(Vector2 point, Vector2 share) =>
            mesh.Add(middle + point * cell, picture.Uv((new Vector2(0.5f) + share * (picture.Size - Vector2.One)) / picture.Size), SKColors.White);
    }
}
