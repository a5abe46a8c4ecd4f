using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>In a wide window, dims what lies beside the column of the interface, so that the eye stays in the middle.</summary>
public sealed class Wings : Element
{
    /// <summary>Narrower ones would look like a fault.</summary>
    private const float Least = 40;

    private const float Rim = 12;

    private static readonly Color dusk = Color.Hex("#24094F").WithAlpha(0.72f), brown = Color.Hex("#7A3A08"), gold = Color.Hex("#FFCB3E");

    public Wings() : base("wings") => Anchor = Anchor.Window;

    protected override void Paint(Painter painter)
    {
        var wide = (Width - Canvas!.Width) / 2;
        if (wide < Least) return;
        foreach (var (left, rim) in (ReadOnlySpan<(float, float)>)[(0, wide - Rim), (Width - wide, Width - wide)])
        {
            painter.Rect(SKRect.Create(left, 0, wide, Height), dusk);
            painter.Rect(SKRect.Create(rim, 0, Rim, Height), brown);
            painter.Rect(SKRect.Create(rim + Rim / 4, 0, Rim / 2, Height), gold);
        }
    }
}
