/*
 * Keeps a list of short-lived bolts and draws them as a wide blue glow with a narrow white core.
 * Colour bombs add bolts through SetLight, in world coordinates. Draw skips expired bolts but
 * leaves them in the list until the next SetLight call removes them.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Draws lightning bolts from colour bombs to the pieces that they hit. Each bolt gets a new random shape in every frame.</summary>
public sealed class Lightning : Renderer
{
    private const int SegmentsPerBolt = 10, InitialBoltCapacity = 16;

    private readonly record struct Bolt(Vector2 From, Vector2 To, double EndTime);

    private readonly List<Bolt> activeBolts = new(InitialBoltCapacity);

    /// <summary>
    /// Bolt ends are already world positions, so the transform of the board's object must not be
    /// applied again.
    /// </summary>
    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    public static Lightning CreateForBoard(FieldBoard board)
    {
        var lightning = new Lightning { Layer = Layers.Effects, OrderInLayer = 50 };
        MechanicPowerUpVisuals.Raise(board.Object.Add(new SceneObject("lightning") { Components = [lightning] }), board);
        return lightning;
    }

    public void SetLight(Vector2 start, Vector2 end)
    {
        var now = World.Current.Clock.GameTime;
        activeBolts.RemoveAll(static bolt => bolt.EndTime <= World.Current.Clock.GameTime);
        // A bolt of zero length has no direction, and normalizing its offset would give NaN. A
        // bolt added at 10.0 ends at 10.22 or 10.5.
        if (start != end) activeBolts.Add(new Bolt(start, end, now + (DestructionJuice.Enabled ? 0.22 : 0.5)));
    }

    public override void Draw(Painter painter)
    {
        foreach (var (start, end, endTime) in activeBolts)
        {
            if (endTime > World.Current.Clock.GameTime) Draw(painter, start, end);
        }
    }

    /// <summary>
    /// Kept apart from the loop over the bolts, so that the stack memory for the path is released
    /// after each bolt.
    /// </summary>
    private static void Draw(Painter painter, Vector2 start, Vector2 end)
    {
        // Uses up 11 random numbers per bolt and frame, so it must not draw on GameplayRandom.
        var random = World.Current.EffectsRandom;
        var offset = end - start;
        var sideDirection = Vector2.Normalize(new Vector2(-offset.Y, offset.X));
        Span<Vector2> path = stackalloc Vector2[SegmentsPerBolt + 1];
        for (var i = 0; i <= SegmentsPerBolt; i++)
        {
            // There is no sideways offset at the ends, so that the bolt starts at the bomb and ends at the piece.
            var t = i / (float)SegmentsPerBolt;
            // The sine limits the sideways offset to 0.45 in the middle and to about 0.14 at t =
            // 0.1.
            path[i] = start + offset * t + sideDirection * (random.NextInRange(-0.45f, 0.45f) * MathF.Sin(t * MathF.PI));
        }
        var mesh = painter.GetReusableMesh();
        // Added first, so that the white core lies on top of the glow.
        AddStripAlongPath(mesh, path, 0.30f, new Color(0.45f, 0.75f, 1, 0.45f));
        AddStripAlongPath(mesh, path, 0.09f, Color.White);
        painter.DrawMesh(mesh, null, Color.White);
    }

    /// <summary>Adds a strip that has the given colour in the middle and fades out towards both edges.</summary>
    private static void AddStripAlongPath(Mesh mesh, ReadOnlySpan<Vector2> path, float halfWidth, Color color)
    {
        var edge = color.WithAlpha(0);
        var previousVertices = (Left: 0, Middle: 0, Right: 0);
        for (var i = 0; i <= SegmentsPerBolt; i++)
        {
            // Takes the direction from both neighbours, such as points 4 and 6 for point 5. The
            // ends have only one neighbour, so the index is clamped.
            var pathDirection = path[Math.Min(i + 1, SegmentsPerBolt)] - path[Math.Max(i - 1, 0)];
            // The tiny addition avoids NaN when the two neighbours coincide.
            var sideOffset = Vector2.Normalize(new Vector2(-pathDirection.Y, pathDirection.X) + new Vector2(1e-6f)) * halfWidth;
            var currentVertices = (Left: mesh.AddVertex(path[i] + sideOffset, edge), Middle: mesh.AddVertex(path[i], color),
                Right: mesh.AddVertex(path[i] - sideOffset, edge));
            // The first point has nothing to connect to, so the zero indices above are never used.
            // Eleven points give ten pairs of quads.
            if (i > 0)
            {
                mesh.AddQuad(previousVertices.Left, currentVertices.Left, currentVertices.Middle, previousVertices.Middle);
                mesh.AddQuad(previousVertices.Middle, currentVertices.Middle, currentVertices.Right, previousVertices.Right);
            }
            previousVertices = currentVertices;
        }
    }
}
