namespace Tarnvik.Common;

/// <summary>Paper confetti that falls and spins while the element is active.</summary>
internal sealed class Confetti : Element
{
    private const int PieceCount = 70;

    /// <summary>The confetti falls faster at first, to fill the screen sooner. At constant speed, it would need about this many more seconds.</summary>
    private const float InitialBurstSeconds = 3.2f;

    private static readonly Color[] colors = [.. new[] { "#FFD11F", "#FF5AA0", "#9CE63A", "#5AD8FF", "#C98CFF", "#FFA04A" }.Select(Color.FromHex)];

    private readonly record struct PaperPiece(Sprite Sprite, Color Color, float X, float Y, float Speed, float DegreesPerSecond, float Size);

    private readonly PaperPiece[] pieces = new PaperPiece[PieceCount];
    private double startTime;

    public Confetti(string name) : base(name)
    {
        Anchor = Anchor.StretchToAppWindow;
        IsTouchable = false;
        var random = World.Current.EffectsRandom;
        for (var i = 0; i < PieceCount; i++)
        {
            pieces[i] = new PaperPiece(
                World.Current.Assets.GetSprite($"confetti_{random.NextInRange(1, 4)}"), random.PickItem(colors), random.NextFraction, random.NextFraction,
                random.NextInRange(170f, 320f), random.NextInRange(-140f, 140f), random.NextInRange(0.45f, 0.8f));
        }
        Add(new VisibilityEvents { Opened = () => startTime = World.Current.Clock.RealTime });
    }

    protected override void Paint(Painter painter)
    {
        var time = (float)(World.Current.Clock.RealTime - startTime);
        var fallingTime = time + InitialBurstSeconds * (1 - MathF.Exp(-3 * time));
        var originalTransform = painter.Transform;
        foreach (var (sprite, color, x, y, speed, turn, size) in pieces)
        {
            // Pieces start above the screen. Those that have fallen off the bottom start again at the top.
            var height = Height + 120;
            var fallen = speed * fallingTime - y * height;
            if (fallen < 0) continue;
            var position = new Vector2(x * Width + 18 * MathF.Sin(time * 2 + y * 9), fallen % height - 60);
            painter.Transform = Matrix3x2.CreateScale(size * MathF.Cos(time * 3 + x * 7), size)
                * Matrix3x2.CreateRotation((turn * time + x * 360) * MathF.PI / 180) * Matrix3x2.CreateTranslation(position) * originalTransform;
            painter.DrawSprite(sprite, new SkiaSharp.SKRect(-24, -24, 24, 24), color);
        }
        painter.Transform = originalTransform;
    }
}
