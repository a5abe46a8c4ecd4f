using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The bolt from a colour bomb to a piece it fires at: jagged anew in every frame.</summary>
public sealed class Lightning : Renderer
{
    private const int Points = 10;

    private Vector2 from, to;

    public override Matrix3x2 Place => Matrix3x2.Identity;

    public static void SetLight(Vector2 from, Vector2 to, FieldBoard? board)
    {
        var bolt = new SceneObject("lightning") { Components = [new Lightning { from = from, to = to, Layer = Layers.Effects, Order = 50 }] };
        World.Current.Scenes.Add(bolt);
        bolt.Destroy(DestructionJuice.Enabled ? 0.22f : 0.5f);
        MechanicPowerUpVisuals.Raise(bolt, board);
    }

    public override void Draw(Painter painter)
    {
        var random = World.Current.Decoration;
        var way = to - from;
        if (way == Vector2.Zero) return;
        var aside = Vector2.Normalize(new Vector2(-way.Y, way.X));
        Span<Vector2> path = stackalloc Vector2[Points + 1];
        for (var i = 0; i <= Points; i++)
        {
            // Calm at both ends, so that it leaves the bomb and meets the piece.
            var t = i / (float)Points;
            path[i] = from + way * t + aside * (random.Range(-0.45f, 0.45f) * MathF.Sin(t * MathF.PI));
        }
        var mesh = painter.BorrowMesh();
        Strip(mesh, path, 0.30f, new Color(0.45f, 0.75f, 1, 0.45f));
        Strip(mesh, path, 0.09f, Color.White);
        painter.Mesh(mesh, null, Color.White);
    }

    /// <summary>A band along the path, clear in its middle and gone at its edges.</summary>
    private static void Strip(Mesh mesh, ReadOnlySpan<Vector2> path, float halfWidth, Color color)
    {
        var edge = color.WithAlpha(0);
        var last = (Left: 0, Middle: 0, Right: 0);
        for (var i = 0; i <= Points; i++)
        {
            var along = path[Math.Min(i + 1, Points)] - path[Math.Max(i - 1, 0)];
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
