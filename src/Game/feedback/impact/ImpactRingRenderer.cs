/*
 * Keeps a short list of expanding rings and draws each as a closed line of 40 points. Start adds a
 * ring, Advance ages the list through TimedEffects, and Draw derives size, width and opacity from
 * age alone.
 */
namespace Tarnvik.Feedback;

/// <summary>Draws a pale ring that spreads from an explosion. The ring is shown only if the explosion has no shock wave.</summary>
internal sealed class ImpactRingRenderer : Renderer
{
    private const int MaxRings = 8, MaxNewPerFrame = 4;

    private record struct Ring(Vector2 Center, float Radius, float Width) : ITimedEffect
    {
        public float Age { get; set; }
        public readonly float Life => 0.22f;
        public long BornFrame { get; init; }
    }

    private readonly List<Ring> rings = new(MaxRings);
    /// <summary>
    /// One buffer serves all rings; Draw overwrites it for each.
    /// </summary>
    private readonly Vector2[] ringPoints = new Vector2[40];
    private PerFrameCounter ringsStartedThisFrame;

    public void Start(Vector2 center, float radius, float gain)
    {
        // At either limit the new ring is dropped and the running ones stay untouched.
        if (rings.Count == MaxRings || ringsStartedThisFrame.Count == MaxNewPerFrame) return;
        ringsStartedThisFrame.Increment();
        rings.Add(new Ring(center, radius, gain * 0.035f) { BornFrame = World.Current.Clock.FrameNumber });
    }

    public void Advance(float seconds) => TimedEffects.Advance(rings, seconds);
    public void Clear() => rings.Clear();

    public override void Draw(Painter painter)
    {
        foreach (var ring in rings)
        {
            var t = ring.Age / ring.Life;
            // Growth is fast at first and then slows: from 12% of the radius at the start to 78%
            // at half of the life and 100% at the end.
            var radius = ring.Radius * (0.12f + 0.88f * (1 - (1 - t) * (1 - t)));
            for (var i = 0; i < ringPoints.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / ringPoints.Length);
                ringPoints[i] = ring.Center + new Vector2(cos, sin) * radius;
            }
            // The line thins to 35% of its width while its opacity falls to zero, so the ring has
            // vanished when its life ends.
            painter.DrawLine(ringPoints, isClosed: true, ring.Width * (1 - 0.65f * t), new Color(1, 0.93f, 0.68f, 0.32f * (1 - t) * DestructionJuice.Strength));
        }
    }
}
