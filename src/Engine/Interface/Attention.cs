namespace Tarnvik.Engine;

/// <summary>
/// Tells the presses that were meant for what they hit from those that it came up under: the second half of a double click,
/// or one of many quick taps.
/// </summary>
internal sealed class Attention
{
    /// <summary>Nobody sees something new, decides on it and presses it in less.</summary>
    private const double Blink = 0.5;

    private double last = double.NegativeInfinity;
    private Point place;

    /// <summary>When the first of the presses came that have followed each other within a blink.</summary>
    private double rowBegan;

    /// <summary>When the first half of the double click came that the last press has ended, if it has.</summary>
    private double? firstHalf;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Notes a press.</summary>
    public void Press(Point at)
    {
        var isQuick = Now - last < Blink;
        if (!isQuick) rowBegan = Now;
        firstHalf = isQuick && Gesture.IsInPlace(at - place) ? last : null;
        (last, place) = (Now, at);
    }

    /// <summary>The last press was meant for what it has touched.</summary>
    public bool IsMeant(SceneObject touched, IPress press)
    {
        if (press is Button { TakesMoney: true } button) return HasSeen(button.ShownSince);
        return firstHalf is not { } first || WindowOf(touched) is not { } window || window.OpenedAt < first;
    }

    /// <summary>A press counts for something that costs money and has been shown for so long.</summary>
    public bool HasSeen(double since) => Now - since >= Blink && (Now - last >= Blink || rowBegan >= since);

    private static Window? WindowOf(SceneObject? thing)
    {
        while (thing is not (Window or null)) thing = thing.Parent;
        return thing as Window;
    }
}
