namespace Tarnvik.Engine;

/// <summary>
/// Tells the presses that were meant for what they hit from the rest of a double click, or of many quick taps.
/// After a pause each press counts. Without one, it was meant for what lay there before, and neither switches nor pays again.
/// </summary>
internal sealed class Attention
{
    /// <summary>From one press, or Escape, to the next. The longer one is for all that may cost something.</summary>
    private const double Pause = 0.34, LongPause = 0.48;

    /// <summary>A usual click is over by then. Who holds for longer also comes later with the other half.</summary>
    private const double Click = 0.1;

    /// <summary>By then what has come up is seen even by those who never pause.</summary>
    private const double Sight = 1;

    private double pausesSince = double.NegativeInfinity, escapesFrom = double.NegativeInfinity, uncoveredSince = double.NegativeInfinity;

    /// <summary>The last press, and the last that has done something.</summary>
    private Hit? press, last;

    /// <summary>The last press has only repeated the one before.</summary>
    private bool repeats;

    /// <summary>The last press was meant for what it has touched, or has become a swipe.</summary>
    public bool WasMeant { get; private set; } = true;

    /// <summary>An Escape that comes now is not the second half of one that has gone a step back, nor meant for what a window has just covered.</summary>
    public bool TakesEscape => Now >= escapesFrom;

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Notes an Escape that counts, and each window that opens: it may do so by itself.</summary>
    public void HoldEscape(bool mayCost = false) => escapesFrom = Math.Max(escapesFrom, Now + (mayCost ? LongPause : Pause));

    /// <summary>A window has gone from what it has covered.</summary>
    public void Uncover() => uncoveredSince = Now;

    public void Press(SceneObject? touched, Point at)
    {
        var hit = new Hit(touched, at, Now);
        WasMeant = IsMeant(hit);
        // Nobody should wonder why it doesn't answer, and the next press is a choice.
        if (!IsSeen(hit) && hit.Thing is Button button) button.PulseOnce();
        (repeats, press, pausesSince) = (Repeats(hit), hit, Now);
    }

    /// <summary>A swipe is always meant, and no half of a double click.</summary>
    public void Move(Point to)
    {
        if (press != null && !Gesture.IsWithinClickDistance(to - press.Place)) (WasMeant, press, last) = (true, null, null);
    }

    public void Release()
    {
        pausesSince = Math.Max(pausesSince, Now - Click);
        if (WasMeant && press is { CanAct: true }) last = press with { Time = pausesSince };
    }

    /// <summary>What was touched has refused the press: that was no first half.</summary>
    public void Forget() => last = null;

    /// <summary>A press that comes now is meant for what it touches.</summary>
    public bool IsMeant(SceneObject? touched, Point at) => IsMeant(new Hit(touched, at, Now));

    private bool IsMeant(Hit hit)
    {
        if (!IsSeen(hit)) return false;
        if (last == null || Now - pausesSince >= (hit.IsAt(press) && hit.MayCost ? LongPause : Pause)) return true;
        var isAgain = hit.Thing == last.Thing;
        if (isAgain && hit.Costly != null) return false;
        // Who goes on and on is heard again after a while.
        if (Now - last.Time >= Sight) return true;
        if (isAgain && hit.Thing is Toggle or Button { IsSwitch: true }) return false;
        return last.IsStillThere || !hit.IsAt(last);
    }

    /// <summary>
    /// Nobody may pay or give up by chance. Who taps or swipes on and on, or presses again because nothing seems to happen, is the last to see
    /// what has come up.
    /// </summary>
    private bool IsSeen(Hit hit)
    {
        var goesOn = Repeats(hit) || Now - pausesSince < (press == null ? LongPause : Pause);
        return !(Now - CameUp(hit) < (goesOn ? Sight : LongPause));
    }

    /// <summary>
    /// Null for what costs nothing. Where another press was, a switch may choose a booster, a board have one thrown and a map begin a level, and
    /// a window may have covered all of them.
    /// </summary>
    private double? CameUp(Hit hit) => hit switch
    {
        { Touched: not Element } when Repeats(hit) => Uncovered(hit),
        { Thing: Button button } when Repeats(hit) && (button.IsSwitch || hit.Costly != null) => Math.Max(button.ShownSince, Uncovered(hit)),
        { Costly: { } button } => button.ShownSince,
        _ => null,
    };

    /// <summary>Who has only hit a window on its way out means what lies behind.</summary>
    private double Uncovered(Hit hit) => hit.IsAt(last) ? uncoveredSince : double.NegativeInfinity;

    /// <summary>Something else was pressed there, and may still be meant. Who comes from elsewhere and presses twice has seen what it is.</summary>
    private bool Repeats(Hit hit) => hit.IsAt(press) && (repeats || hit.Thing != press!.Thing);

    private sealed record Hit(SceneObject? Touched, Point Place, double Time)
    {
        /// <summary>What hears of the press, wherever it is touched. Null for all that reads the pointer by itself, like a board.</summary>
        public object? Thing { get; } = ThingOf(Touched);

        public Button? Costly => Thing is Button button && (button.TakesMoney || IsInOffer(button)) ? button : null;

        /// <summary>On a board a booster may be thrown, and on the map a level begun.</summary>
        public bool MayCost => Touched is not Element || Costly != null;

        /// <summary>Not so a curtain or a window on its way out: who has hit these means what lies behind, and presses again at once.</summary>
        public bool CanAct { get; } = Touched is null || Gesture.FindHandler<IPressHandler>(Touched) is not (null or Element { IsUsable: false });

        /// <summary>Nothing has come up in its place, nor itself anew.</summary>
        public bool IsStillThere => ThingOf(Screen.Current.TopmostAt(Place)) == Thing && !(Thing is Button button && button.ShownSince > Time);

        public bool IsAt(Hit? other) => other != null && Gesture.IsWithinClickDistance(Place - other.Place);

        private static bool IsInOffer(SceneObject? thing)
        {
            while (thing is not (Window or null)) thing = thing.Parent;
            return thing is Window { IsOffer: true };
        }

        private static object? ThingOf(SceneObject? touched) => Gesture.FindHandler<IPressHandler>(touched) ?? (object?)touched;
    }
}
