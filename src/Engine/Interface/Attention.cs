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

    private static double Now => World.Current.Clock.RealTime;

    private bool IsQuick => Now - last < Blink;

    /// <summary>Notes a press.</summary>
    public void Press(Point at)
    {
        if (!IsQuick) rowBegan = Now;
        (last, place) = (Now, at);
    }

    /// <summary>A press that comes now is meant for what it touches.</summary>
    public bool IsMeant(SceneObject touched, IPress press, Point at)
    {
        var isSecondHalf = IsQuick && Gesture.IsInPlace(at - place);
        // It would pay twice, or for what the first half has uncovered.
        if (press is Button { TakesMoney: true } button) return !isSecondHalf && HasSeen(button.ShownSince);
        return !isSecondHalf || WindowOf(touched) is not { } window || window.OpenedAt < last;
    }

    private bool HasSeen(double since) => Now - since >= Blink && (!IsQuick || rowBegan >= since);

    private static Window? WindowOf(SceneObject? thing)
    {
        while (thing is not (Window or null)) thing = thing.Parent;
        return thing as Window;
    }
}
