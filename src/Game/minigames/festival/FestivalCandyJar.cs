/*
 * Computes each frame of the opening directly from the seconds since the gift was received, so
 * skipped frames don't change the path. AnimateOpening poses the lid and jar through
 * SetLidLiftAndWobble, then moves the sparks with AnimateSpark once the burst delay has passed.
 * Close uses the same pose method with zeros, which puts the lid back at its resting height.
 */
namespace Tarnvik.Minigames;

/// <summary>The large jar in the festival's window. When a gift opens, the jar wobbles, lifts its lid and throws out sparks.</summary>
internal sealed class FestivalCandyJar : Element
{
    private const float ClosedLidY = 121, BurstDelaySeconds = 0.35f, Gravity = 333;

    private static readonly Color[] SparkColors = [Color.White, new(1, 0.75f, 0.2f), new(0.2f, 0.85f, 0.8f)];

    private readonly FestivalSettings settings;
    private readonly Element jar = MinigameUi.Rect("Jar", 0, 0, 536, 510);
    private readonly Image lid = MinigameUi.Picture("Lid", 0, ClosedLidY, 522, 318, FestivalUiArt.Part("FestivalLid"));
    /// <summary>
    /// Sizes cycle through 22, 32, 42 and 52.
    /// </summary>
    private readonly Image[] sparks = [.. Enumerable.Range(0, 40).Select(static i => StarSparks.CreateStarSpark($"Spark {i}", 22 + 10 * (i % 4)))];

    public FestivalCandyJar(FestivalSettings settings) : base("Candy Jar")
    {
        this.settings = settings;
        Size = (0, 0);
        Scale = new(0.56f);
        // The lid is a child of the jar, so the wobble scales both together. The sparks are
        // outside the jar and don't wobble.
        this.WithChildren([jar.WithChildren(MinigameUi.Picture("Body", 0, 0, 528, 510, FestivalUiArt.Part("FestivalBody")), lid), .. sparks]);
    }

    /// <param name="secondsSinceStart">The time since the player received the gift.</param>
    public void AnimateOpening(float secondsSinceStart)
    {
        var lift = Easings.OutCubic(Math.Clamp((secondsSinceStart - 0.16f) / 0.35f, 0, 1));
        // One swing takes about 0.35 s, and the decay leaves 5% of the strength after one second.
        var wobble = settings.reducedMotion ? 0 : 0.045f * MathF.Sin(18 * secondsSinceStart) * MathF.Exp(-3 * secondsSinceStart);
        SetLidLiftAndWobble(lift, wobble);
        // Reduced motion stops the wobble and the sparks, but the lid still lifts.
        if (!settings.enableEffects || settings.reducedMotion || secondsSinceStart < BurstDelaySeconds) return;
        for (var i = 0; i < sparks.Length; i++) AnimateSpark(i, secondsSinceStart - BurstDelaySeconds);
    }

    public void Close() => SetLidLiftAndWobble(0, 0);

    private void SetLidLiftAndWobble(float lift, float wobble)
    {
        lid.Position = new(0, ClosedLidY + 140 * lift);
        lid.Rotation = -8 * lift;
        jar.Scale = new(1 + wobble);
    }

    private void AnimateSpark(int sparkIndex, float ageSeconds)
    {
        var lifetimeSeconds = 0.65f + 0.12f * (sparkIndex % 5);
        // The sideways spread varies from 155 to 395 units per second, and the added 190 throws
        // the whole burst upwards.
        var velocity = StarSparks.GetSparkDirection(sparkIndex) * (155 + 40 * (sparkIndex % 7)) + new Vector2(0, 190);
        sparks[sparkIndex].Active = ageSeconds < lifetimeSeconds;
        sparks[sparkIndex].Position = velocity * ageSeconds + new Vector2(0, 95 - Gravity / 2 * ageSeconds * ageSeconds);
        sparks[sparkIndex].Color = SparkColors[sparkIndex % 3].WithAlpha(Math.Clamp(2 * (1 - ageSeconds / lifetimeSeconds), 0, 1));
    }
}
