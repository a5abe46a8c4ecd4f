/*
 * Keeps a short list of running light sweeps and turns them into triangles for a mesh. Start works
 * out the line's two end points from the board and adds a Sweep, Advance ages the list, and Fill
 * draws the entries through Draw and AddHead without changing them. Low and High are fixed at the
 * start, so a running sweep doesn't follow a board that moves or changes size.
 */
namespace Tarnvik.Feedback;

/// <summary>The light of a striped piece: shoots out both ways along its line, with a bright head at each end.</summary>
internal sealed class StripeSweeps
{
    private const int MaxSweeps = 12;
    private const int SegmentCount = 48;
    private const float DurationSeconds = 0.42f;

    /// <summary>The heads need this long to leave the board.</summary>
    private const float TravelSeconds = 0.14f;

    /// <summary>Each end fades over so many cells, also on its way: a light has no edge.</summary>
    private const float EndFadeCells = 0.3f;

    /// <summary>How far beyond the board it shoots, in cells.</summary>
    private const float OvershootCells = 3;

    public struct Sweep : ITimedEffect
    {
        public Vector2 Center;
        public float Cell, Low, High;
        public bool Horizontal;
        public float Age { get; set; }
        public readonly float Life => DurationSeconds;
        public long BornFrame { get; init; }

        public readonly float CenterAlong => Horizontal ? Center.X : Center.Y;

        /// <param name="along">On the line.</param>
        /// <param name="across">Beside it.</param>
        public readonly Vector2 PointAt(float along, float across) =>
            Horizontal ? new Vector2(along, Center.Y + across) : new Vector2(Center.X + across, along);
    }

    /// <summary>From the middle of the band to its edge.</summary>
    private static readonly Color[] bandColors =
    [
        new(1, 0.96f, 0.72f, 0.95f),
        new(1, 0.7f, 0.18f, 0.9f),
        new(0.95f, 0.4f, 0.045f, 0.78f),
        new(1, 0.7f, 0.18f, 0),
    ];

    private readonly List<Sweep> sweeps = new(MaxSweeps);

    public int Count => sweeps.Count;
    /// <summary>
    /// Throws on an empty list, so look at Count first. Start may add nothing, and then this is
    /// still an earlier sweep.
    /// </summary>
    public Sweep Last => sweeps[^1];

    /// <summary>The same line twice in a frame is one sweep. A crowded board simply shows no further ones.</summary>
    public void Start(Vector2 center, bool horizontal, BoardBounds frame)
    {
        var now = World.Current.Clock.FrameNumber;
        foreach (var other in sweeps)
        {
            if (other.BornFrame != now || other.Horizontal != horizontal) continue;
            // Centres less than a tenth of a cell apart count as the same: with cells of 100 units
            // the limit is 10. Both sides are squared, which saves a root.
            if (Vector2.DistanceSquared(other.Center, center) < 0.01f * frame.CellSize * frame.CellSize) return;
        }
        if (sweeps.Count == MaxSweeps)
        {
            // A full list gives up the first sweep older than 0.18 s. Its heads arrived after 0.14
            // s, so no flight is cut short. If all twelve are younger, the new one is dropped.
            var old = sweeps.FindIndex(static sweep => sweep.Age > 0.18f);
            if (old < 0) return;
            sweeps.RemoveAt(old);
        }
        var (low, high) = horizontal ? (frame.Min.X, frame.Max.X) : (frame.Min.Y, frame.Max.Y);
        sweeps.Add(new Sweep
        {
            Center = center, Cell = frame.CellSize, Horizontal = horizontal,
            Low = low - OvershootCells * frame.CellSize, High = high + OvershootCells * frame.CellSize, BornFrame = now,
        });
    }

    public void Advance(float seconds) => TimedEffects.Advance(sweeps, seconds);
    public void Clear() => sweeps.Clear();

    public void Fill(Mesh mesh)
    {
        foreach (var sweep in sweeps)
        {
            // 49 rows of 7 vertices make 343, and two heads of 10 each add 20, so a sweep asks for
            // 363. Change this sum together with Draw and AddHead.
            if (mesh.Fits((SegmentCount + 1) * (2 * bandColors.Length - 1) + 20)) Draw(mesh, sweep);
        }
    }

    private static void Draw(Mesh mesh, in Sweep sweep)
    {
        var t = sweep.Age / DurationSeconds;
        var cell = sweep.Cell;
        var left = 1 - Math.Clamp(sweep.Age / TravelSeconds, 0, 1);
        // Starts fast and slows down: at 0.07 s left is 0.5 and way is already 0.75. From 0.14 s
        // on it stays 1.
        var way = 1 - left * left;
        var gain = 0.7f * DestructionJuice.Strength * Interpolation.FadeOut(0.3f, 1, t);
        var (low, high) = (float.Lerp(sweep.CenterAlong, sweep.Low, way), float.Lerp(sweep.CenterAlong, sweep.High, way));
        var halfWidth = cell * float.Lerp(0.64f, 0.54f, t);

        var first = mesh.VertexCount;
        for (var station = 0; station <= SegmentCount; station++)
        {
            var along = float.Lerp(low, high, station / (float)SegmentCount);
            var end = MathF.Min(Interpolation.InverseLerp(low, low + EndFadeCells * cell, along), 1 - Interpolation.InverseLerp(high - EndFadeCells * cell, high, along));
            var head = 1 - 0.1f * MathF.Min(MathF.Min(along - low, high - along) / (0.7f * cell), 1);
            // Lanes run from -3 to 3 across the band. Lane 0 takes the first colour, and the two
            // outer lanes take the last, whose alpha of 0 lets the sides fade out.
            for (var lane = 1 - bandColors.Length; lane < bandColors.Length; lane++)
            {
                var color = bandColors[Math.Abs(lane)];
                mesh.Add(sweep.PointAt(along, halfWidth * lane / (bandColors.Length - 1)), color.WithAlpha(gain * color.A * end * head));
            }
        }
        // Counts on the rows lying one after another from first, so add nothing else to the mesh
        // inside the loops.
        mesh.ConnectRows(first, SegmentCount + 1, 2 * bandColors.Length - 1);

        gain *= Interpolation.FadeOut(TravelSeconds, 0.26f, sweep.Age);
        if (gain <= 0) return;
        AddHead(mesh, sweep, low, -1, gain);
        AddHead(mesh, sweep, high, 1, gain);
    }

    /// <summary>A diamond of light with a spark on either side.</summary>
    private static void AddHead(Mesh mesh, in Sweep sweep, float front, int way, float gain)
    {
        var cell = sweep.Cell;
        // Multiplying by way makes "behind" point towards the centre at both ends: for the low
        // head, back is low plus 0.72 cells.
        var back = front - 0.72f * cell * way;
        var middle = front - 0.24f * cell * way;
        var side = new Color(1, 0.68f, 0.16f, 0.75f * gain);
        var first = mesh.Add(sweep.PointAt(back, 0), new Color(1, 0.45f, 0.08f, 0));
        mesh.Add(sweep.PointAt(middle, 0.52f * cell), side);
        mesh.Add(sweep.PointAt(front, 0), new Color(1, 1, 0.9f, gain));
        mesh.Add(sweep.PointAt(middle, -0.52f * cell), side);
        mesh.Quad(first, first + 1, first + 2, first + 3);

        for (var hand = -1; hand <= 1; hand += 2)
        {
            var across = 0.36f * cell * hand;
            var spark = mesh.Add(sweep.PointAt(back, across), new Color(1, 0.6f, 0.1f, 0));
            mesh.Add(sweep.PointAt(middle, across + 0.035f * cell), new Color(1, 0.95f, 0.6f, 0.65f * gain));
            // The tip ends 0.04 cells behind the front of the diamond, because middle lies 0.24
            // cells behind it.
            mesh.Add(sweep.PointAt(middle + 0.2f * cell * way, across), new Color(1, 1, 0.85f, 0.65f * gain));
            mesh.Triangle(spark, spark + 1, spark + 2);
        }
    }
}
