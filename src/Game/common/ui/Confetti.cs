namespace Tarnvik.Common;

/// <summary>Paper confetti that falls and spins while the element is active.</summary>
internal sealed class Confetti : Element
{
    private const int Count = 70;

    /// <summary>The pieces fall fast at first, as if thrown, and gain this many seconds of normal falling.</summary>
    private const float BurstSeconds = 3.2f;

    private static readonly Color[] colors = [.. new[] { "#FFD11F", "#FF5AA0", "#9CE63A", "#5AD8FF", "#C98CFF", "#FFA04A" }.Select(Color.Hex)];

    private readonly record struct Paper(Sprite Picture, Color Color, float X, float Y, float Speed, float Turn, float Size);

    private readonly Paper[] pieces = new Paper[Count];
    private double startTime;

    public Confetti(string name) : base(name)
    {
        Anchor = Anchor.Window;
        Touchable = false;
        var random = World.Current.CosmeticRandom;
        for (var i = 0; i < Count; i++)
        {
            pieces[i] = new Paper(World.Current.Assets.Sprite($"confetti_{random.Range(1, 4)}"), random.Pick(colors), random.Value, random.Value,
                random.Range(170f, 320f), random.Range(-140f, 140f), random.Range(0.45f, 0.8f));
        }
        Add(new VisibilityEvents { Opened = () => startTime = World.Current.Clock.RealTime });
    }

    protected override void Paint(Painter painter)
    {
        var time = (float)(World.Current.Clock.RealTime - startTime);
        var falling = time + BurstSeconds * (1 - MathF.Exp(-3 * time));
        var whole = painter.Transform;
        foreach (var (picture, color, x, y, speed, turn, size) in pieces)
        {
            // Pieces start above the screen, and return there after they have left it at the bottom.
            var height = Height + 120;
            var fallen = speed * falling - y * height;
            if (fallen < 0) continue;
            var place = new Vector2(x * Width + 18 * MathF.Sin(time * 2 + y * 9), fallen % height - 60);
            painter.Transform = Matrix3x2.CreateScale(size * MathF.Cos(time * 3 + x * 7), size)
                * Matrix3x2.CreateRotation((turn * time + x * 360) * MathF.PI / 180) * Matrix3x2.CreateTranslation(place) * whole;
            painter.Sprite(picture, new SkiaSharp.SKRect(-24, -24, 24, 24), color);
        }
        painter.Transform = whole;
    }
}
