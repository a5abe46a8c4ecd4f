using SkiaSharp;

namespace Tarnvik.Minigames;

/// <summary>The picture behind a game. Its corners are as round as those of the frame around it.</summary>
internal sealed class RoundedImage(string name, Sprite sprite) : Image(name, sprite)
{
    private const float CornerRadius = 34;

    protected override void Paint(Painter painter)
    {
        using var _ = painter.Save();
        painter.Clip(new SKRect(0, 0, Width, Height), CornerRadius);
        base.Paint(painter);
    }
}
