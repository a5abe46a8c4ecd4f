using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>What is wrong with the layout of a picture: texts that leave their boxes, texts and buttons that leave the window.</summary>
internal static class ShotCheck
{
    /// <summary>So many pixels may stick out before anybody notices.</summary>
    private const float Slack = 3;

    public static IEnumerable<string> Faults() => World.Current.Scenes.Everything()
        .OfType<Element>()
        .Where(element => element.Canvas != null && ScriptEyes.WhyUndrawn(element) == null)
        .Select(FaultOf)
        .OfType<string>();

    private static string? FaultOf(Element element) => element switch
    {
        Label { Text.Length: > 0 } label when FaultOf(label) is { } fault => $"the text \"{label.Text}\" ({label}) {fault}",
        Button button when OutOfWindow(button, button.ScreenArea) is { } fault => $"the button {button} {fault}",
        _ => null,
    };

    private static string? FaultOf(Label label)
    {
        var ink = label.Ink;
        // A single line is often higher than the label that centres it.
        var own = Excess(label.Wraps ? ink : ink with { Top = 0, Bottom = 0 }, label.Size);
        if (own > Slack) return $"is {own:0} too large for its label";

        Point from = label.ToScreen((ink.Left, ink.Top)), to = label.ToScreen((ink.Right, ink.Bottom));
        if (BoxOf(label, (from + to) / 2) is { } box && Excess(Between(box.FromScreen(from), box.FromScreen(to)), box.Size) is > Slack and var over)
        {
            return $"leaves {box.Name} by {over:0}";
        }
        return OutOfWindow(label, Between(from, to));
    }

    /// <summary>The picture that a text stands on, if it is made to hold texts: a caption may well be wider than its icon.</summary>
    private static Image? BoxOf(Label label, Point middle)
    {
        if (label.Parent is Button button && button.Label == label) return button;
        // A text that runs through a slit is longer than it on purpose.
        if (label.Parent is Element { Clips: true } and not Image) return null;
        var ground = ScriptEyes.Above(label).OfType<Image>().FirstOrDefault(
            image => image.Sprite != null && image.ScreenArea.Contains(middle.X, middle.Y));
        return ground is { Sprite.Border.IsEmpty: false } ? ground : null;
    }

    /// <summary>What is cut off on purpose, or waits wholly outside, is no fault.</summary>
    private static string? OutOfWindow(Element element, SKRect area)
    {
        var window = Screen.Current.Pixels;
        if (ScriptEyes.Above(element).Any(outer => outer.Clips) || !area.IntersectsWith(Between(default, window))) return null;
        return Excess(area, window) is > Slack and var over ? $"leaves the window by {over:0}" : null;
    }

    private static float Excess(SKRect area, Point room) =>
        MathF.Max(MathF.Max(-area.Left, area.Right - room.X), MathF.Max(-area.Top, area.Bottom - room.Y));

    private static SKRect Between(Point a, Point b) => new SKRect(a.X, a.Y, b.X, b.Y).Standardized;
}
