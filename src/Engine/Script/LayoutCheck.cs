using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Finds texts that overflow their label or background, and texts or buttons that stick out of the app window.</summary>
internal static class LayoutCheck
{
    /// <summary>Smaller overflows aren't reported, because nobody would notice them.</summary>
    private const float MaxIgnoredOverflow = 3;

    public static IEnumerable<string> FindLayoutErrors() => World.Current.Scenes.GetAllObjects()
        .OfType<Element>()
        .Where(element => element.Canvas != null && ScreenInspector.ExplainWhyNotDrawn(element) == null)
        .Select(DescribeLayoutError)
        .OfType<string>();

    private static string? DescribeLayoutError(Element element) => element switch
    {
        Label { Text.Length: > 0 } label when DescribeLayoutError(label) is { } error => $"the text \"{label.Text}\" ({label}) {error}",
        Button button when DescribeScreenOverflow(button, button.ScreenBounds) is { } error => $"the button {button} {error}",
        _ => null,
    };

    private static string? DescribeLayoutError(Label label)
    {
        var textBounds = label.VisibleTextBounds;
        // For a label with a single line, check only the width. A line that is taller than its label usually still looks right, because it is centred
        // vertically.
        var labelOverflow = GetOverflow(label.WrapsLines ? textBounds : textBounds with { Top = 0, Bottom = 0 }, label.Size);
        if (labelOverflow > MaxIgnoredOverflow) return $"is {labelOverflow:0} units larger than its label";

        Point from = label.ToScreen((textBounds.Left, textBounds.Top)), to = label.ToScreen((textBounds.Right, textBounds.Bottom));
        if (FindBackground(label, (from + to) / 2) is { } box
            && GetOverflow(RectFromCorners(box.FromScreen(from), box.FromScreen(to)), box.Size) is > MaxIgnoredOverflow and var overflow)
        {
            return $"sticks out of {box.Name} by {overflow:0}";
        }
        return DescribeScreenOverflow(label, RectFromCorners(from, to));
    }

    private static Image? FindBackground(Label label, Point textCentre)
    {
        if (label.Parent is Button button && button.Label == label) return button;
        // Ignore text directly in a clipped area, such as scrolling text: the text may be larger than the area on purpose.
        if (label.Parent is Element { ClipsContent: true } and not Image) return null;
        var background = ScreenInspector.GetParentElements(label).OfType<Image>().FirstOrDefault(
            image => image.Sprite != null && image.ScreenBounds.Contains(textCentre.X, textCentre.Y));
        // Ignore images without borders, such as icons: their captions may be wider than the image.
        return background is { Sprite.Border.IsEmpty: false } ? background : null;
    }

    /// <summary>Describes how far an element sticks out of the app window. Null if it doesn't, or if it is clipped or completely off-screen.</summary>
    private static string? DescribeScreenOverflow(Element element, SKRect area)
    {
        var windowSize = Screen.Current.SizeInPixels;
        if (ScreenInspector.GetParentElements(element).Any(parentElement => parentElement.ClipsContent)
            || !area.IntersectsWith(RectFromCorners(default, windowSize))) return null;
        return GetOverflow(area, windowSize) is > MaxIgnoredOverflow and var overflow ? $"sticks out of the app window by {overflow:0}" : null;
    }

    private static float GetOverflow(SKRect area, Point containerSize) =>
        MathF.Max(MathF.Max(-area.Left, area.Right - containerSize.X), MathF.Max(-area.Top, area.Bottom - containerSize.Y));

    private static SKRect RectFromCorners(Point a, Point b) => new SKRect(a.X, a.Y, b.X, b.Y).Standardized;
}
