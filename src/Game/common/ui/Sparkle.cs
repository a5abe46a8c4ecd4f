/*
 * Draws a burst around the element's origin. The constructor fixes a random direction, distance
 * and size for each star, and adds a component that advances the age on every update. Paint
 * derives the whole picture from that age, and the component destroys the element after 0.8
 * seconds.
 */
namespace Tarnvik.Common;

/// <summary>A short flash of light with small stars that fly apart. Destroys itself at the end.</summary>
internal sealed class Sparkle : Element
{
    private const float DurationSeconds = 0.8f;

    private readonly Sprite star = World.Current.Assets.GetSprite("star"), rays = World.Current.Assets.GetSprite("shine_rays");
    private readonly (Vector2 Offset, float Size)[] stars;
    private float age;

    public Sparkle(string name, int starCount) : base(name)
    {
        Size = default;
        IsTouchable = false;
        var random = World.Current.EffectsRandom;
        stars = [.. Enumerable.Range(0, starCount).Select(i =>
        {
            // Gives each star its own equal sector, so that they spread all around: with 8 stars,
            // star 2 flies somewhere between 90 and 135 degrees.
            var (sin, cos) = MathF.SinCos((i + random.NextFraction) / starCount * MathF.Tau);
            return (new Vector2(cos, sin) * random.NextInRange(90f, 190f), random.NextInRange(9f, 20f));
        })];
        Add(new AgeUpdater(this));
    }

    protected override void Paint(Painter painter)
    {
        var progress = age / DurationSeconds;
        var flashRadius = 60 + 130 * Easings.OutQuad(progress);
        // Squared, so that falling and shrinking start slowly. At half time it is 0.25: the stars
        // have dropped 22.5 and keep 75% of their size.
        var fadedRatio = progress * progress;
        painter.DrawSprite(rays, new SkiaSharp.SKRect(-flashRadius, -flashRadius, flashRadius, flashRadius),
            Palette.LightRays.WithAlpha(0.8f * (1 - progress)));
        foreach (var (offset, size) in stars)
        {
            var position = offset * Easings.OutCubic(progress) + new Vector2(0, 90 * fadedRatio);
            // Half the side of the drawn square, so a star of size 10 starts 20 wide.
            var half = size * (1 - fadedRatio);
            painter.DrawSprite(star, new SkiaSharp.SKRect(position.X - half, position.Y - half, position.X + half, position.Y + half), Color.White);
        }
    }

    private sealed class AgeUpdater(Sparkle sparkle) : Component, IUpdate
    {
        public void Update()
        {
            sparkle.age += World.Current.Clock.DeltaTime;
            if (sparkle.age >= DurationSeconds) sparkle.Destroy();
        }
    }
}
