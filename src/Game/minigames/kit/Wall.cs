using SkiaSharp;

namespace Tarnvik.Minigames;

/// <summary>The picture behind a game. Its corners are as round as those of the frame around it.</summary>
internal sealed class Wall(string name, Sprite picture) : Image(name, picture)
{
    private const float Corner = 34;

    protected override void Paint(Painter painter)
    {
        using var _ = painter.Save();
        painter.Clip(new SKRect(0, 0, Width, Height), Corner);
        base.Paint(painter);
    }
}
