using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A progress bar that fills from right to left.</summary>
public sealed class ProgressBar(string name, ProgressBarStyle look) : Element(name)
{
    private readonly Sprite back = World.Current.Assets.Sprite(look.Back);
    private readonly Sprite fill = World.Current.Assets.Sprite(look.Fill);

    /// <summary>0 to 1.</summary>
    public float Value { get; set; }

    public override Point NaturalSize(float width) => back.Size;

    protected internal override void Paint(Painter painter)
    {
        // Only the width stretches. The height scales everything else, including borders and insets.
        var scale = Height / back.Size.Y;
        painter.SlicedSprite(back, new SKRect(0, 0, Width, Height), Color.White, scale);
        if (Value <= 0) return;
        var room = Width - 2 * look.Side * scale;
        var length = MathF.Max(look.MinFillLength * scale, room * MathF.Min(Value, 1));
        var right = Width - look.Side * scale;
        painter.SlicedSprite(fill, new SKRect(right - length, look.Top * scale, right, look.Top * scale + fill.Size.Y * scale), Color.White, scale);
    }
}

/// <summary>The sprites of a progress bar, and the insets of the fill within the background.</summary>
public sealed record ProgressBarStyle(string Back, string Fill)
{
    public float Side { get; init; }
    public float Top { get; init; }

    /// <summary>The fill is never drawn shorter than this, as its two ends would overlap.</summary>
    public float MinFillLength { get; init; }
}
