namespace Tarnvik.Common;

/// <summary>A short flash of light with small stars that fly apart. Destroys itself at the end.</summary>
internal sealed class Sparkle : Element
{
    private const float Life = 0.8f;

    private readonly Sprite star = World.Current.Assets.Sprite("star"), rays = World.Current.Assets.Sprite("shine_rays");
    private readonly (Vector2 Way, float Size)[] stars;
    private float age;

    public Sparkle(string name, int count) : base(name)
    {
        Size = default;
        Touchable = false;
        var random = World.Current.CosmeticRandom;
        stars = [.. Enumerable.Range(0, count).Select(i =>
        {
            var (sin, cos) = MathF.SinCos((i + random.Value) / count * MathF.Tau);
            return (new Vector2(cos, sin) * random.Range(90f, 190f), random.Range(9f, 20f));
        })];
        Add(new AgeUpdater(this));
    }

    protected override void Paint(Painter painter)
    {
        var share = age / Life;
        var flash = 60 + 130 * Eases.OutQuad(share);
        var gone = share * share;
        painter.Sprite(rays, new SkiaSharp.SKRect(-flash, -flash, flash, flash), Palette.Sunlight.WithAlpha(0.8f * (1 - share)));
        foreach (var (way, size) in stars)
        {
            var place = way * Eases.OutCubic(share) + new Vector2(0, 90 * gone);
            var half = size * (1 - gone);
            painter.Sprite(star, new SkiaSharp.SKRect(place.X - half, place.Y - half, place.X + half, place.Y + half), Color.White);
        }
    }

    private sealed class AgeUpdater(Sparkle sparkle) : Component, IUpdate
    {
        public void Update()
        {
            sparkle.age += World.Current.Clock.DeltaTime;
            if (sparkle.age >= Life) sparkle.Destroy();
        }
    }
}
