using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A progress bar that fills from right to left.</summary>
public sealed class ProgressBar(string name, ProgressBarStyle style) : Element(name)
{
    private readonly Sprite backgroundSprite = World.Current.Assets.GetSprite(style.BackgroundSpriteName);
    private readonly Sprite fillSprite = World.Current.Assets.GetSprite(style.FillSpriteName);

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set; }

    public override Point MeasureContent(float width) => backgroundSprite.Size;

    protected internal override void Paint(Painter painter)
    {
        // The sprites' borders and the insets scale with the bar's height. A wider bar only stretches the middle of the sprites.
        var scale = Height / backgroundSprite.Size.Y;
        painter.DrawNineSliceSprite(backgroundSprite, new SKRect(0, 0, Width, Height), Color.White, scale);
        if (Progress <= 0) return;
        var maxFillLength = Width - 2 * style.FillSideInset * scale;
        var fillLength = MathF.Max(style.MinFillLength * scale, maxFillLength * MathF.Min(Progress, 1));
        var right = Width - style.FillSideInset * scale;
        painter.DrawNineSliceSprite(
            fillSprite, new SKRect(right - fillLength, style.FillTopInset * scale, right, style.FillTopInset * scale + fillSprite.Size.Y * scale), Color.White,
            scale);
    }
}

/// <summary>The look of a progress bar: its sprites, and the distance from the edges of the background to the fill.</summary>
public sealed record ProgressBarStyle(string BackgroundSpriteName, string FillSpriteName)
{
    public float FillSideInset { get; init; }
    public float FillTopInset { get; init; }

    /// <summary>The fill is never drawn shorter than this. Otherwise its two ends would overlap.</summary>
    public float MinFillLength { get; init; }
}
