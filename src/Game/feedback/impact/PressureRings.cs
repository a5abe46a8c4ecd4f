/*
 * Keeps a short list of rings that Start adds, Advance ages and Draw paints as closed 40-point
 * lines. Each ring grows quickly at first and then slows, while it gets thinner and fades out.
 */
namespace Tarnvik.Feedback;

/// <summary>Pale rings that run out from impacts which nothing else shows.</summary>
internal sealed class PressureRings : Renderer
{
    private const int Most = 8, MostInFrame = 4;

    private record struct Ring(Vector2 Center, float Radius, float Width) : IShortLived
    {
        public float Age { get; set; }
        public readonly float Life => 0.22f;
        public long BornFrame { get; init; }
    }

    private readonly List<Ring> rings = new(Most);
    private readonly Vector2[] points = new Vector2[40];
    private FrameBudget begun;

    public void Start(Vector2 center, float radius, float gain)
    {
        // Requests beyond eight live rings or four in one frame are dropped silently, without
        // using up the frame's budget.
        if (rings.Count == Most || begun.Spent == MostInFrame) return;
        begun.Spend();
        rings.Add(new Ring(center, radius, gain * 0.035f) { BornFrame = World.Current.Clock.FrameNumber });
    }

    public void Advance(float seconds) => ShortLived.Advance(rings, seconds);
    public void Clear() => rings.Clear();

    public override void Draw(Painter painter)
    {
        foreach (var ring in rings)
        {
            var t = ring.Age / ring.Life;
            // Eases out from 12% of the radius to all of it: halfway through its life, a ring
            // already has 0.12 + 0.88 * 0.75 = 78%.
            var radius = ring.Radius * (0.12f + 0.88f * (1 - (1 - t) * (1 - t)));
            for (var i = 0; i < points.Length; i++)
            {
                // The points array is refilled for each ring, so it holds only the ring being
                // painted.
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / points.Length);
                points[i] = ring.Center + new Vector2(cos, sin) * radius;
            }
            painter.Line(points, closed: true, ring.Width * (1 - 0.65f * t), new Color(1, 0.93f, 0.68f, 0.32f * (1 - t) * DestructionJuice.Strength));
        }
    }
}
