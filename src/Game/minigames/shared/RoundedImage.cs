using SkiaSharp;

namespace Tarnvik.Minigames;

/// <summary>The background image of a minigame. It has round corners to match the frame around it.</summary>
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
