using SkiaSharp;
using static Tarnvik.Mechanics.MechanicCoverTopology;

namespace Tarnvik.Mechanics;

/// <summary>
/// Cuts one cell of a cover from a picture with a border, which shows on free sides only: where a neighbour joins,
/// the middle of the picture goes on.
/// </summary>
internal static class MechanicPaintedGeometry
{
    /// <summary>The width of the border, as a share of the picture.</summary>
    private const float BorderShare = 0.22f;

    private const float CornerRadius = 0.1f;

    /// <summary>Even: the border changes sides half-way round a corner.</summary>
    private const int FilletSteps = 8;

    /// <param name="middle">Of the cell.</param>
    /// <param name="joins">The neighbours that it joins; see <see cref="MechanicCoverTopology"/>.</param>
    public static void Add(Mesh mesh, Sprite picture, Vector2 middle, Vector2 cell, int joins)
    {
        Span<float> places = [0, BorderShare, 1 - BorderShare, 1];
        Span<float> across = [(joins & Left) != 0 ? 0.5f : 0, BorderShare, 1 - BorderShare, (joins & Right) != 0 ? 0.5f : 1];
        Span<float> up = [(joins & Down) != 0 ? 0.5f : 0, BorderShare, 1 - BorderShare, (joins & Up) != 0 ? 0.5f : 1];
        var first = mesh.VertexCount;
        for (var row = 0; row < places.Length; row++)
        {
            for (var column = 0; column < places.Length; column++)
            {
                var place = new Vector2(places[column], places[row]) - new Vector2(0.5f);
                mesh.Add(middle + place * cell, Uv(picture, new Vector2(across[column], up[row])), SKColors.White);
                if (row == 0 || column == 0) continue;
                var corner = first + row * places.Length + column;
                mesh.Quad(corner - places.Length - 1, corner - places.Length, corner, corner - 1);
            }
        }
    }

    /// <summary>
    /// Leads the border round the corners between two neighbours that don't touch each other. It lies on both of them,
    /// so it is added when all cells are.
    /// </summary>
    /// <inheritdoc cref="Add"/>
    public static void AddInnerCorners(Mesh mesh, Sprite picture, Vector2 middle, Vector2 cell, int joins)
    {
        foreach (var (way, before, after, across) in Corners)
        {
            if ((joins & before) == 0 || (joins & after) == 0 || (joins & across) != 0) continue;
            AddArc(way, 0, (way.X + 1) / 2, alongX: true);
            AddArc(way, FilletSteps / 2, (way.Y + 1) / 2, alongX: false);
        }

        // Half a corner, with the border of one side.
        void AddArc(Vector2 way, int from, float edge, bool alongX)
        {
            for (var step = from; step <= from + FilletSteps / 2; step++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 2 * step / FilletSteps);
                var outer = Vertex(0);
                var inner = Vertex(BorderShare);
                if (step > from) mesh.Quad(outer - 2, outer, inner, inner - 2);

                int Vertex(float inside)
                {
                    var place = way * (new Vector2(0.5f + CornerRadius) - new Vector2(cos, sin) * (CornerRadius + inside));
                    var share = edge - (alongX ? way.X : way.Y) * inside;
                    return mesh.Add(middle + place * cell, Uv(picture, alongX ? new(share, 0.5f) : new(0.5f, share)), SKColors.White);
                }
            }
        }
    }

    /// <summary>Half a pixel inside the picture, so that its neighbours on the sheet don't shine in.</summary>
    private static Vector2 Uv(Sprite picture, Vector2 share) => picture.Uv((new Vector2(0.5f) + share * (picture.Size - Vector2.One)) / picture.Size);
}
