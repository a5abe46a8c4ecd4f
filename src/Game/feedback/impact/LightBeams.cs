/*
 * Keeps the running light beams and builds their triangles anew from age at each Fill. Start
 * stores a beam's centre and its two final ends, and Advance ages the list through TimedEffects.
 * Draw lets both ends run outwards from the centre, lays a glowing strip between them and adds a
 * bright tip at each end while the beam is young. Positions must be in the same coordinates as the
 * board bounds passed to Start.
 */
namespace Tarnvik.Feedback;

/// <summary>Light beams along the row or column that a striped piece clears. A beam spreads in both directions.</summary>
internal sealed class LightBeams
{
    private const int MaxBeams = 12;
    private const int SegmentsPerBeam = 48;
    private const float DurationSeconds = 0.42f;

    private const float SecondsToFullLength = 0.14f;

    private const float EndFadeLengthInCells = 0.3f;

    private const float LengthBeyondBoardInCells = 3;

    public struct LightBeam : ITimedEffect
    {
        public Vector2 Center;
        /// <summary>
        /// Low and High are the final ends, measured along the beam: x for a horizontal beam, y for
        /// a vertical one.
        /// </summary>
        public float Cell, Low, High;
        public bool Horizontal;
        public float Age { get; set; }
        public readonly float Life => DurationSeconds;
        public long BornFrame { get; init; }

        public readonly float CenterAlongBeam => Horizontal ? Center.X : Center.Y;

        /// <param name="along">The position along the row or column.</param>
        /// <param name="across">The distance from the centre line of the row or column.</param>
        public readonly Vector2 GetPointOnBeam(float along, float across) =>
            Horizontal ? new Vector2(along, Center.Y + across) : new Vector2(Center.X + across, along);
    }

    /// <summary>The colours of a beam, from its middle to its edge.</summary>
    private static readonly Color[] beamColors =
    [
        new(1, 0.96f, 0.72f, 0.95f),
        new(1, 0.7f, 0.18f, 0.9f),
        new(0.95f, 0.4f, 0.045f, 0.78f),
        new(1, 0.7f, 0.18f, 0),
    ];

    private readonly List<LightBeam> sweeps = new(MaxBeams);

    public int Count => sweeps.Count;
    /// <summary>
    /// Throws if there is no beam, so check Count first.
    /// </summary>
    public LightBeam LatestBeam => sweeps[^1];

    /// <summary>Starts a light beam, unless the same beam has already started in this frame or too many beams are visible.</summary>
    public void Start(Vector2 center, bool isHorizontal, BoardBounds boardBounds)
    {
        var frameNumber = World.Current.Clock.FrameNumber;
        foreach (var other in sweeps)
        {
            if (other.BornFrame != frameNumber || other.Horizontal != isHorizontal) continue;
            // Both sides are squared, so centres less than a tenth of a cell apart count as the
            // same beam.
            if (Vector2.DistanceSquared(other.Center, center) < 0.01f * boardBounds.CellSize * boardBounds.CellSize) return;
        }
        if (sweeps.Count == MaxBeams)
        {
            // When the list is full, the first beam older than 0.18 seconds makes room. If all are
            // younger, the new beam is dropped.
            var oldBeamIndex = sweeps.FindIndex(static beam => beam.Age > 0.18f);
            if (oldBeamIndex < 0) return;
            sweeps.RemoveAt(oldBeamIndex);
        }
        // With a board from -4.5 to 4.5 and cells of size 1, the beam ends at -7.5 and 7.5.
        var (low, high) = isHorizontal ? (boardBounds.Min.X, boardBounds.Max.X) : (boardBounds.Min.Y, boardBounds.Max.Y);
        sweeps.Add(new LightBeam
        {
            Center = center, Cell = boardBounds.CellSize, Horizontal = isHorizontal,
            Low = low - LengthBeyondBoardInCells * boardBounds.CellSize, High = high + LengthBeyondBoardInCells * boardBounds.CellSize, BornFrame = frameNumber,
        });
    }

    public void Advance(float seconds) => TimedEffects.Advance(sweeps, seconds);
    public void Clear() => sweeps.Clear();

    public void Fill(Mesh mesh)
    {
        foreach (var beam in sweeps)
        {
            // A beam needs 49 rows of 7 vertices plus 20 for its two tips, 363 in all. Without
            // that much space it is left out whole, never cut off. Change this sum together with
            // Draw and AddBrightTip.
            if (mesh.HasSpaceForVertices((SegmentsPerBeam + 1) * (2 * beamColors.Length - 1) + 20)) Draw(mesh, beam);
        }
    }

    private static void Draw(Mesh mesh, in LightBeam beam)
    {
        var t = beam.Age / DurationSeconds;
        var cellSize = beam.Cell;
        var left = 1 - Math.Clamp(beam.Age / SecondsToFullLength, 0, 1);
        // The ends start fast and slow down: after 0.07 seconds, half of the time to full length,
        // they have covered 75% of the way.
        var travelProgress = 1 - left * left;
        var gain = 0.7f * DestructionJuice.Strength * Interpolation.SmoothStepDown(0.3f, 1, t);
        // Each end moves separately, so a beam that starts near one side of the board still
        // reaches both ends at the same moment.
        var (low, high) = (float.Lerp(beam.CenterAlongBeam, beam.Low, travelProgress), float.Lerp(beam.CenterAlongBeam, beam.High, travelProgress));
        var halfWidth = cellSize * float.Lerp(0.64f, 0.54f, t);

        // Taken before any vertex is added, because the rows are joined by index from here.
        var first = mesh.VertexCount;
        for (var station = 0; station <= SegmentsPerBeam; station++)
        {
            var along = float.Lerp(low, high, station / (float)SegmentsPerBeam);
            // Zero at both ends and 1 from 0.3 cells inwards, so the strip has no hard edge where
            // it stops.
            var end = MathF.Min(Interpolation.InverseLerp(low, low + EndFadeLengthInCells * cellSize, along),
                1 - Interpolation.InverseLerp(high - EndFadeLengthInCells * cellSize, high, along));
            // Full brightness at the ends, falling to 90% from 0.7 cells inwards.
            var head = 1 - 0.1f * MathF.Min(MathF.Min(along - low, high - along) / (0.7f * cellSize), 1);
            // Lanes run from -3 to 3 across the beam, and the absolute value picks the colour, so
            // both halves mirror each other. Lane 0 is the middle; the outermost lanes have zero
            // alpha, which gives soft sides.
            for (var lane = 1 - beamColors.Length; lane < beamColors.Length; lane++)
            {
                var color = beamColors[Math.Abs(lane)];
                mesh.AddVertex(beam.GetPointOnBeam(along, halfWidth * lane / (beamColors.Length - 1)), color.WithAlpha(gain * color.A * end * head));
            }
        }
        // The row count and row length must match the two loops above.
        mesh.ConnectVertexRows(first, SegmentsPerBeam + 1, 2 * beamColors.Length - 1);

        // The tips are gone by 0.26 seconds, while the strip itself glows on until 0.42.
        gain *= Interpolation.SmoothStepDown(SecondsToFullLength, 0.26f, beam.Age);
        if (gain <= 0) return;
        AddBrightTip(mesh, beam, low, -1, gain);
        AddBrightTip(mesh, beam, high, 1, gain);
    }

    /// <summary>Draws the bright tip at one end of a beam: a diamond with a small spark on each side.</summary>
    private static void AddBrightTip(Mesh mesh, in LightBeam beam, float front, int direction, float gain)
    {
        var cellSize = beam.Cell;
        // Multiplying by direction makes "back" point towards the centre at either end: for a
        // front at 5 and cells of size 1, back is 4.28 and middle 4.76.
        var back = front - 0.72f * cellSize * direction;
        var middle = front - 0.24f * cellSize * direction;
        var side = new Color(1, 0.68f, 0.16f, 0.75f * gain);
        // The rear corner is transparent and the front one brightest, so the diamond seems to grow
        // out of the strip.
        var first = mesh.AddVertex(beam.GetPointOnBeam(back, 0), new Color(1, 0.45f, 0.08f, 0));
        mesh.AddVertex(beam.GetPointOnBeam(middle, 0.52f * cellSize), side);
        mesh.AddVertex(beam.GetPointOnBeam(front, 0), new Color(1, 1, 0.9f, gain));
        mesh.AddVertex(beam.GetPointOnBeam(middle, -0.52f * cellSize), side);
        mesh.AddQuad(first, first + 1, first + 2, first + 3);

        // Runs twice, for -1 and 1, giving one spark 0.36 cells to each side of the centre line.
        for (var hand = -1; hand <= 1; hand += 2)
        {
            var across = 0.36f * cellSize * hand;
            var spark = mesh.AddVertex(beam.GetPointOnBeam(back, across), new Color(1, 0.6f, 0.1f, 0));
            mesh.AddVertex(beam.GetPointOnBeam(middle, across + 0.035f * cellSize), new Color(1, 0.95f, 0.6f, 0.65f * gain));
            mesh.AddVertex(beam.GetPointOnBeam(middle + 0.2f * cellSize * direction, across), new Color(1, 1, 0.85f, 0.65f * gain));
            mesh.AddTriangle(spark, spark + 1, spark + 2);
        }
    }
}
