using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Finds layout faults on the screen: texts that overflow their boxes, and texts or buttons that stick out of the app window.</summary>
internal static class LayoutCheck
{
    /// <summary>A smaller overflow isn't noticeable.</summary>
    private const float TolerancePixels = 3;

    public static IEnumerable<string> Faults() => World.Current.Scenes.AllObjects()
        .OfType<Element>()
        .Where(element => element.Canvas != null && ScreenInspector.WhyNotDrawn(element) == null)
        .Select(FaultOf)
        .OfType<string>();

    private static string? FaultOf(Element element) => element switch
    {
        Label { Text.Length: > 0 } label when FaultOf(label) is { } fault => $"the text \"{label.Text}\" ({label}) {fault}",
        Button button when WhyOutsideScreen(button, button.ScreenArea) is { } fault => $"the button {button} {fault}",
        _ => null,
    };

    private static string? FaultOf(Label label)
    {
        var ink = label.InkBounds;
        // Ignore the height of a single line: it is often taller than its label, which centres it.
        var own = Overflow(label.Wraps ? ink : ink with { Top = 0, Bottom = 0 }, label.Size);
        if (own > TolerancePixels) return $"is {own:0} too large for its label";

        Point from = label.ToScreen((ink.Left, ink.Top)), to = label.ToScreen((ink.Right, ink.Bottom));
        if (BackgroundOf(label, (from + to) / 2) is { } box && Overflow(RectFromCorners(box.FromScreen(from), box.FromScreen(to)), box.Size) is > TolerancePixels and var over)
        {
            return $"leaves {box.Name} by {over:0}";
        }
        return WhyOutsideScreen(label, RectFromCorners(from, to));
    }

    /// <summary>The button or stretchable box behind a text. Null if it is another image: a caption may well be wider than its icon.</summary>
    private static Image? BackgroundOf(Label label, Point middle)
    {
        if (label.Parent is Button button && button.Label == label) return button;
        // Text that scrolls sideways through a clipped area is wider than that on purpose.
        if (label.Parent is Element { Clips: true } and not Image) return null;
        var ground = ScreenInspector.ParentElements(label).OfType<Image>().FirstOrDefault(
            image => image.Sprite != null && image.ScreenArea.Contains(middle.X, middle.Y));
        return ground is { Sprite.Border.IsEmpty: false } ? ground : null;
    }

    /// <summary>Null if there is no fault. Elements may be clipped by a parent, or wait entirely off-screen.</summary>
    private static string? WhyOutsideScreen(Element element, SKRect area)
    {
        var window = Screen.Current.PixelSize;
        if (ScreenInspector.ParentElements(element).Any(outer => outer.Clips) || !area.IntersectsWith(RectFromCorners(default, window))) return null;
        return Overflow(area, window) is > TolerancePixels and var over ? $"leaves the window by {over:0}" : null;
    }

    private static float Overflow(SKRect area, Point room) =>
        MathF.Max(MathF.Max(-area.Left, area.Right - room.X), MathF.Max(-area.Top, area.Bottom - room.Y));

    private static SKRect RectFromCorners(Point a, Point b) => new SKRect(a.X, a.Y, b.X, b.Y).Standardized;
}
