namespace Tarnvik.Feedback;

/// <summary>The light of a striped piece: shoots out both ways along its line, with a bright head at each end.</summary>
internal sealed class StripeSweeps
{
    private const int Most = 12;
    private const int Stations = 48;
    private const float Length = 0.42f;

    /// <summary>The heads need this long to leave the board.</summary>
    private const float Travel = 0.14f;

    /// <summary>Each end fades over so many cells, also on its way: a light has no edge.</summary>
    private const float SoftEnd = 0.3f;

    /// <summary>How far beyond the board it shoots, in cells.</summary>
    private const float Beyond = 3;

    public struct Sweep : IShortLived
    {
        public Vector2 Center;
        public float Cell, Low, High;
        public bool Horizontal;
        public float Age { get; set; }
        public readonly float Life => Length;
        public long BornFrame { get; init; }

        public readonly float Start => Horizontal ? Center.X : Center.Y;

        /// <param name="along">On the line.</param>
        /// <param name="across">Beside it.</param>
        public readonly Vector2 At(float along, float across) =>
            Horizontal ? new Vector2(along, Center.Y + across) : new Vector2(Center.X + across, along);
    }

    /// <summary>From the middle of the band to its edge.</summary>
    private static readonly Color[] lanes =
    [
        new(1, 0.96f, 0.72f, 0.95f),
        new(1, 0.7f, 0.18f, 0.9f),
        new(0.95f, 0.4f, 0.045f, 0.78f),
        new(1, 0.7f, 0.18f, 0),
    ];

    private readonly List<Sweep> sweeps = new(Most);

    public int Count => sweeps.Count;
    public Sweep Last => sweeps[^1];

    /// <summary>The same line twice in a frame is one sweep. A crowded board simply shows no further ones.</summary>
    public void Start(Vector2 center, bool horizontal, BoardFrame frame)
    {
        var now = World.Current.Clock.FrameNumber;
        foreach (var other in sweeps)
        {
            if (other.BornFrame != now || other.Horizontal != horizontal) continue;
            if (Vector2.DistanceSquared(other.Center, center) < 0.01f * frame.Cell * frame.Cell) return;
        }
        if (sweeps.Count == Most)
        {
            var old = sweeps.FindIndex(static sweep => sweep.Age > 0.18f);
            if (old < 0) return;
            sweeps.RemoveAt(old);
        }
        var (low, high) = horizontal ? (frame.Low.X, frame.High.X) : (frame.Low.Y, frame.High.Y);
        sweeps.Add(new Sweep
        {
            Center = center, Cell = frame.Cell, Horizontal = horizontal,
            Low = low - Beyond * frame.Cell, High = high + Beyond * frame.Cell, BornFrame = now,
        });
    }

    public void Advance(float seconds) => ShortLived.Advance(sweeps, seconds);
    public void Clear() => sweeps.Clear();

    public void Fill(Mesh mesh)
    {
        foreach (var sweep in sweeps)
        {
            if (mesh.Fits((Stations + 1) * (2 * lanes.Length - 1) + 20)) Draw(mesh, sweep);
        }
    }

    private static void Draw(Mesh mesh, in Sweep sweep)
    {
        var t = sweep.Age / Length;
        var cell = sweep.Cell;
        var left = 1 - Math.Clamp(sweep.Age / Travel, 0, 1);
        var way = 1 - left * left;
        var gain = 0.7f * DestructionJuice.Strength * Ramp.Fade(0.3f, 1, t);
        var (low, high) = (float.Lerp(sweep.Start, sweep.Low, way), float.Lerp(sweep.Start, sweep.High, way));
        var halfWidth = cell * float.Lerp(0.64f, 0.54f, t);

        var first = mesh.VertexCount;
        for (var station = 0; station <= Stations; station++)
        {
            var along = float.Lerp(low, high, station / (float)Stations);
            var end = MathF.Min(Ramp.Between(low, low + SoftEnd * cell, along), 1 - Ramp.Between(high - SoftEnd * cell, high, along));
            var head = 1 - 0.1f * MathF.Min(MathF.Min(along - low, high - along) / (0.7f * cell), 1);
            for (var lane = 1 - lanes.Length; lane < lanes.Length; lane++)
            {
                var color = lanes[Math.Abs(lane)];
                mesh.Add(sweep.At(along, halfWidth * lane / (lanes.Length - 1)), color.WithAlpha(gain * color.A * end * head));
            }
        }
        mesh.Weave(first, Stations + 1, 2 * lanes.Length - 1);

        gain *= Ramp.Fade(Travel, 0.26f, sweep.Age);
        if (gain <= 0) return;
        Head(mesh, sweep, low, -1, gain);
        Head(mesh, sweep, high, 1, gain);
    }

    /// <summary>A diamond of light with a spark on either side.</summary>
    private static void Head(Mesh mesh, in Sweep sweep, float front, int way, float gain)
    {
        var cell = sweep.Cell;
        var back = front - 0.72f * cell * way;
        var middle = front - 0.24f * cell * way;
        var side = new Color(1, 0.68f, 0.16f, 0.75f * gain);
        var first = mesh.Add(sweep.At(back, 0), new Color(1, 0.45f, 0.08f, 0));
        mesh.Add(sweep.At(middle, 0.52f * cell), side);
        mesh.Add(sweep.At(front, 0), new Color(1, 1, 0.9f, gain));
        mesh.Add(sweep.At(middle, -0.52f * cell), side);
        mesh.Quad(first, first + 1, first + 2, first + 3);

        for (var hand = -1; hand <= 1; hand += 2)
        {
            var across = 0.36f * cell * hand;
            var spark = mesh.Add(sweep.At(back, across), new Color(1, 0.6f, 0.1f, 0));
            mesh.Add(sweep.At(middle, across + 0.035f * cell), new Color(1, 0.95f, 0.6f, 0.65f * gain));
            mesh.Add(sweep.At(middle + 0.2f * cell * way, across), new Color(1, 1, 0.85f, 0.65f * gain));
            mesh.Triangle(spark, spark + 1, spark + 2);
        }
    }
}
