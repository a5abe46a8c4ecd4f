/*
 * Poses the jar from elapsed time alone: AnimateOpening turns the seconds into a lid lift and a
 * wobble for ApplyPose, and from 0.35 s on it also places each spark through MoveSpark. No timer
 * is kept here, so the caller must go on calling until about 1.48 s, because a spark is switched
 * off only by a call made after its life has ended.
 */
namespace Tarnvik.Minigames;

/// <summary>The large jar of the window: it wobbles, lifts its lid, and lets sparks out.</summary>
internal sealed class CandyJar : Element
{
    private const float ClosedLidY = 121, BurstDelaySeconds = 0.35f, Gravity = 333;

    private static readonly Color[] SparkColors = [Color.White, new(1, 0.75f, 0.2f), new(0.2f, 0.85f, 0.8f)];

    private readonly FestivalSettings settings;
    private readonly Element jar = UiKit.Rect("Jar", 0, 0, 536, 510);
    private readonly Image lid = UiKit.Picture("Lid", 0, ClosedLidY, 522, 318, FestivalUiArt.Part("FestivalLid"));
    private readonly Image[] sparks = [.. Enumerable.Range(0, 40).Select(static i => SparkUtilities.CreateStar($"Spark {i}", 22 + 10 * (i % 4)))];

    public CandyJar(FestivalSettings settings) : base("Candy Jar")
    {
        this.settings = settings;
        Size = (0, 0);
        Scale = new(0.56f);
        this.With([jar.With(UiKit.Picture("Body", 0, 0, 528, 510, FestivalUiArt.Part("FestivalBody")), lid), .. sparks]);
    }

    /// <param name="time">Since the gift was granted.</param>
    public void AnimateOpening(float time)
    {
        // The lid rests until 0.16 s and is fully raised at 0.51 s, so the sparks start while it
        // is still moving.
        var lift = Eases.OutCubic(Math.Clamp((time - 0.16f) / 0.35f, 0, 1));
        var wobble = settings.reducedMotion ? 0 : 0.045f * MathF.Sin(18 * time) * MathF.Exp(-3 * time);
        ApplyPose(lift, wobble);
        if (!settings.enableEffects || settings.reducedMotion || time < BurstDelaySeconds) return;
        for (var i = 0; i < sparks.Length; i++) MoveSpark(i, time - BurstDelaySeconds);
    }

    public void Close() => ApplyPose(0, 0);

    private void ApplyPose(float lift, float wobble)
    {
        lid.Position = new(0, ClosedLidY + 140 * lift);
        lid.Rotation = -8 * lift;
        jar.Scale = new(1 + wobble);
    }

    private void MoveSpark(int i, float age)
    {
        // Lives range from 0.65 s to 1.13 s, so the sparks don't all vanish at once.
        var life = 0.65f + 0.12f * (i % 5);
        var velocity = SparkUtilities.DirectionOf(i) * (155 + 40 * (i % 7)) + new Vector2(0, 190);
        sparks[i].Active = age < life;
        sparks[i].Position = velocity * age + new Vector2(0, 95 - Gravity / 2 * age * age);
        // Opaque for the first half of its life, then a linear fade: alpha is 0.5 at three
        // quarters.
        sparks[i].Color = SparkColors[i % 3].WithAlpha(Math.Clamp(2 * (1 - age / life), 0, 1));
    }
}
