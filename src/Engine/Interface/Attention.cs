namespace Tarnvik.Engine;

/// <summary>
/// Tells the presses that were meant for what they hit from those that it came up under: the second half of a double click,
/// or one of many quick taps.
/// </summary>
internal sealed class Attention
{
    /// <summary>Nobody sees something new, decides on it and presses it in less.</summary>
    private const double Blink = 0.5;

    /// <summary>
    /// The two halves of a hasty Escape follow each other within it. It hardly holds up who closes one window after the other:
    /// half of it passes until a window has gone.
    /// </summary>
    private const double Stutter = 0.3;

    private static readonly Hit nothing = new(null, default, double.NegativeInfinity);

    private Hit last = nothing;

    /// <summary>The last press that wasn't itself the second half of one that has hit something else.</summary>
    private Hit first = nothing;

    private double lastEscape = double.NegativeInfinity;

    /// <summary>When the first of the presses came that have followed each other within a blink.</summary>
    private double rowBegan;

    /// <summary>The last press was meant for what it has touched, or has become a swipe.</summary>
    public bool WasMeant { get; private set; } = true;

    /// <summary>An Escape that comes now is not the second half of one that has already gone a step back.</summary>
    public bool TakesEscape => Now - lastEscape >= Stutter;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Notes an Escape that counts.</summary>
    public void Escape() => lastEscape = Now;

    /// <summary>Notes a press.</summary>
    public void Press(SceneObject? touched, Point at)
    {
        var isSecondHalf = first.IsFirstHalfOf(at);
        WasMeant = IsMeant(touched, at);
        if (!last.IsFresh) rowBegan = Now;
        last = new Hit(ThingOf(touched), at, Now);
        // What is on its way out has done nothing with it, and whoever presses again means the same.
        if (WasMeant && !isSecondHalf && (last.Thing is Cover || WindowOf(touched) is { IsClosing: true })) first = nothing;
        else if (WasMeant || !isSecondHalf) first = last;
        // Some click three times.
        else first = first with { Latest = Now };
    }

    /// <summary>Notes where a press has gone. A swipe is no half of a double click, however soon it comes.</summary>
    public void Move(Point to)
    {
        if (!Gesture.IsInPlace(to - last.Place)) (WasMeant, first) = (true, nothing);
    }

    /// <summary>A press that comes now is meant for what it touches.</summary>
    public bool IsMeant(SceneObject? touched, Point at)
    {
        var thing = ThingOf(touched);
        // It would pay twice.
        if (thing is Button { TakesMoney: true } button) return !last.IsFirstHalfOf(at) && HasSeen(button.ShownSince);
        if (!first.IsFirstHalfOf(at)) return true;
        // It would take back what the first half did.
        if (thing == first.Thing && thing is (Toggle or Button { IsSwitch: true })) return false;
        // It would count for what the first half has opened, uncovered or moved there. Who has only missed may press beside it.
        var hasMissed = first.Thing is (not IPress or Window or ScrollView) && ThingOf(Screen.Current.ThingAt(first.Place)) == first.Thing;
        return (thing == first.Thing || hasMissed) && (WindowOf(touched) is not { } window || window.OpenedAt < first.Time);
    }

    private bool HasSeen(double since) => Now - since >= Blink && (!last.IsFresh || rowBegan >= since);

    private static object? ThingOf(SceneObject? touched) => Gesture.Handler<IPress>(touched) ?? (object?)touched;

    private static Window? WindowOf(SceneObject? thing)
    {
        while (thing is not (Window or null)) thing = thing.Parent;
        return thing as Window;
    }

    /// <param name="Thing">What hears of the press, wherever it is touched. Null for all that reads the pointer by itself, like a board.</param>
    private sealed record Hit(object? Thing, Point Place, double Time)
    {
        /// <summary>When the last of those came that belong to it.</summary>
        public double Latest { get; init; } = Time;

        /// <summary>Who goes on and on is heard again after a while.</summary>
        public bool IsFresh => Now - Latest < Blink && Now - Time < 2 * Blink;

        public bool IsFirstHalfOf(Point press) => IsFresh && Gesture.IsInPlace(press - Place);
    }
}
