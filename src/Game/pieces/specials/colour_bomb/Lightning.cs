using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The bolts from the colour bombs of a board to the pieces they fire at: jagged anew in every frame.</summary>
public sealed class Lightning : Renderer
{
    private const int SegmentCount = 10, InitialCapacity = 16;

    private readonly record struct Bolt(Vector2 From, Vector2 To, double EndTime);

    private readonly List<Bolt> bolts = new(InitialCapacity);

    public override Matrix3x2 LocalToWorld => Matrix3x2.Identity;

    public static Lightning CreateFor(FieldBoard board)
    {
        var lightning = new Lightning { Layer = Layers.Effects, Order = 50 };
        MechanicPowerUpVisuals.Raise(board.Object.Add(new SceneObject("lightning") { Components = [lightning] }), board);
        return lightning;
    }

    public void SetLight(Vector2 from, Vector2 to)
    {
        var now = World.Current.Clock.Time;
        bolts.RemoveAll(static bolt => bolt.EndTime <= World.Current.Clock.Time);
        if (from != to) bolts.Add(new Bolt(from, to, now + (DestructionJuice.Enabled ? 0.22 : 0.5)));
    }

    public override void Draw(Painter painter)
    {
        foreach (var (from, to, until) in bolts)
        {
            if (until > World.Current.Clock.Time) Draw(painter, from, to);
        }
    }

    private static void Draw(Painter painter, Vector2 from, Vector2 to)
    {
        var random = World.Current.CosmeticRandom;
        var way = to - from;
        var aside = Vector2.Normalize(new Vector2(-way.Y, way.X));
        Span<Vector2> path = stackalloc Vector2[SegmentCount + 1];
        for (var i = 0; i <= SegmentCount; i++)
        {
            // Calm at both ends, so that it leaves the bomb and meets the piece.
            var t = i / (float)SegmentCount;
            path[i] = from + way * t + aside * (random.Range(-0.45f, 0.45f) * MathF.Sin(t * MathF.PI));
        }
        var mesh = painter.BorrowMesh();
        AddStrip(mesh, path, 0.30f, new Color(0.45f, 0.75f, 1, 0.45f));
        AddStrip(mesh, path, 0.09f, Color.White);
        painter.Mesh(mesh, null, Color.White);
    }

    /// <summary>A band along the path, clear in its middle and gone at its edges.</summary>
    private static void AddStrip(Mesh mesh, ReadOnlySpan<Vector2> path, float halfWidth, Color color)
    {
        var edge = color.WithAlpha(0);
        var last = (Left: 0, Middle: 0, Right: 0);
        for (var i = 0; i <= SegmentCount; i++)
        {
            var along = path[Math.Min(i + 1, SegmentCount)] - path[Math.Max(i - 1, 0)];
            var aside = Vector2.Normalize(new Vector2(-along.Y, along.X) + new Vector2(1e-6f)) * halfWidth;
            var here = (Left: mesh.Add(path[i] + aside, edge), Middle: mesh.Add(path[i], color), Right: mesh.Add(path[i] - aside, edge));
            if (i > 0)
            {
                mesh.Quad(last.Left, here.Left, here.Middle, last.Middle);
                mesh.Quad(last.Middle, here.Middle, here.Right, last.Right);
            }
            last = here;
        }
    }
}
