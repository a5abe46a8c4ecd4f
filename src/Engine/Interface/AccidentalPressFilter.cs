namespace Tarnvik.Engine;

/// <summary>Ignores accidental presses, such as the second half of a double click, or a tap on a price that has just appeared.</summary>
internal sealed class AccidentalPressFilter
{
    /// <summary>The maximum time between the two presses of a double click. The longer limit applies where a press may cost something.</summary>
    private const double DoubleClickSeconds = 0.34, LongDoubleClickSeconds = 0.48;

    private const double TypicalClickDurationSeconds = 0.1;

    /// <summary>
    /// A player who taps quickly needs this long to notice a new button. Until then, taps on the button are ignored if they may cost something.
    /// </summary>
    private const double SecondsToNoticeChange = 1;

    private double doubleClickStartTime = double.NegativeInfinity, nextAcceptedEscapeTime = double.NegativeInfinity,
        lastWindowHiddenTime = double.NegativeInfinity;

    /// <summary>Null before the first press and after a swipe.</summary>
    private PointerPress? lastPress;

    /// <summary>The time of the last press on an object that disappeared before the next press, which then hit what was behind it.</summary>
    private double lastPressOnVanishedObjectTime = double.NegativeInfinity;

    /// <summary>The last intentional click on something clickable. Null if the next press can't belong to a double click, for example after a swipe.</summary>
    private PointerPress? lastIntendedClick;

    /// <summary>True if the target (the object under the pointer) has changed while the player pressed repeatedly at one position.</summary>
    private bool hasTargetChangedBetweenPresses;

    /// <summary>False if the last press was probably accidental. Always true for a swipe.</summary>
    public bool WasLastPressIntended { get; private set; } = true;

    /// <summary>
    /// False for a moment after Escape was pressed or a window has opened. Another press of Escape would probably be meant for the previous window.
    /// </summary>
    public bool AcceptsEscape => Now >= nextAcceptedEscapeTime;

    private static double Now => World.Current.Clock.RealTime;

    /// <param name="isMistakeCostly">True if pressing Escape again could reject an offer, for example. The key is then ignored for longer.</param>
    public void IgnoreEscapeBriefly(bool isMistakeCostly = false) =>
        nextAcceptedEscapeTime = Math.Max(nextAcceptedEscapeTime, Now + (isMistakeCostly ? LongDoubleClickSeconds : DoubleClickSeconds));

    /// <summary>
    /// Call this when a window disappears. If the player taps the same place again right away, the tap may be ignored, because it was probably meant for the
    /// window.
    /// </summary>
    public void NotifyWindowHidden() => lastWindowHiddenTime = Now;

    /// <param name="canClick">False if the press only stops a moving list. The next press then can't be the second half of a double click.</param>
    public void RecordPress(SceneObject? touchedObject, Point position, bool canClick)
    {
        var press = new PointerPress(touchedObject, position, Now);
        WasLastPressIntended = canClick && IsIntended(press);
        // If the press was ignored because the player can't have noticed the button yet, let the button pulse, to show that another press will count.
        if (IsTooSoonAfterTargetAppeared(press) && press.Target is Button button) button.PulseOnce();
        hasTargetChangedBetweenPresses = HitsNewTargetAtSamePosition(press);
        lastPressOnVanishedObjectTime = GetLastPressOnVanishedObjectTime(press);
        lastPress = press;
        doubleClickStartTime = Now;
    }

    /// <summary>Treats the last press as a swipe if the pointer has moved too far for a click.</summary>
    public void RecordPointerMove(Point position)
    {
        if (lastPress == null || PressGesture.IsWithinClickDistance(position - lastPress.Position)) return;
        WasLastPressIntended = true;
        lastPress = lastIntendedClick = null;
    }

    public void RecordRelease()
    {
        // The time limit for a double click runs from the first press. After a long press, it might already be over, so count from shortly before the release.
        doubleClickStartTime = Math.Max(doubleClickStartTime, Now - TypicalClickDurationSeconds);
        if (WasLastPressIntended && lastPress is { CanTargetReact: true }) lastIntendedClick = lastPress with { PressTime = doubleClickStartTime };
    }

    /// <summary>Makes sure that the next press doesn't count as the second half of a double click.</summary>
    public void ResetDoubleClick() => lastIntendedClick = null;

    public bool IsIntended(SceneObject? touchedObject, Point position) => IsIntended(new PointerPress(touchedObject, position, Now));

    /// <summary>Checks the numbered rules below in order. The first rule that applies decides.</summary>
    private bool IsIntended(PointerPress press)
    {
        // 1. If the player can't have noticed the target yet, ignore a press that may cost something or hits a toggle button.
        if (IsTooSoonAfterTargetAppeared(press)) return false;

        // 2. Accept the first click, and any press that comes too late to be part of a double click.
        var doubleClickSeconds = press.IsNear(lastPress) && press.CouldSpendResources ? LongDoubleClickSeconds : DoubleClickSeconds;
        if (lastIntendedClick == null || Now - doubleClickStartTime >= doubleClickSeconds) return true;

        // 3. Ignore a second click on a button that costs something. Otherwise, the player would pay twice.
        var isSameTarget = press.Target == lastIntendedClick.Target;
        if (isSameTarget && press.IsOnRiskyButton) return false;

        // 4. Accept the press if the player has had enough time to notice what the last click has changed.
        if (Now - lastIntendedClick.PressTime >= SecondsToNoticeChange) return true;

        // 5. Ignore a second click on a toggle. Otherwise, it would switch back at once.
        if (isSameTarget && press.IsOnToggle) return false;

        // 6. Ignore a press near the last click if the target of that click is gone: the press was probably still meant for that target.
        return !press.IsNear(lastIntendedClick) || lastIntendedClick.IsTargetStillThere;
    }

    /// <summary>
    /// True if the press may cost something or hits a toggle button, but the target appeared too recently for the player to have noticed it.
    /// </summary>
    private bool IsTooSoonAfterTargetAppeared(PointerPress press)
    {
        if (HitsNewTargetAtSamePosition(press))
        {
            // Only check presses that may cost something, or that hit a toggle button. Other presses do no harm.
            if (!press.IsOutsideInterface && !press.IsOnRiskyButton && press.Target is not Button { IsToggleButton: true }) return false;
            // The first half of a double click may have hit a view that was just closing in front of the button.
            if (press.IsOnRiskyButton && Now - GetLastPressOnVanishedObjectTime(press) < LongDoubleClickSeconds) return true;
            // A window that has only just closed may have covered the target until now.
            var uncoveredAt = press.IsNear(lastIntendedClick) ? lastWindowHiddenTime : double.NegativeInfinity;
            return Now - Math.Max(press.TargetVisibleSince, uncoveredAt) < SecondsToNoticeChange;
        }
        // A player who has just clicked or swiped is in a hurry, and needs longer to notice a new button. After a swipe, lastPress is null.
        var isHurried = Now - doubleClickStartTime < (lastPress == null ? LongDoubleClickSeconds : DoubleClickSeconds);
        return press.IsOnRiskyButton && Now - press.TargetVisibleSince < (isHurried ? SecondsToNoticeChange : LongDoubleClickSeconds);
    }

    /// <summary>True if the target has changed while the player pressed repeatedly at one position. The player may not have noticed the change.</summary>
    private bool HitsNewTargetAtSamePosition(PointerPress press) =>
        press.IsNear(lastPress) && (hasTargetChangedBetweenPresses || press.Target != lastPress!.Target);

    private double GetLastPressOnVanishedObjectTime(PointerPress press) =>
        press.IsNear(lastPress) && !lastPress!.IsTargetStillThere ? doubleClickStartTime : lastPressOnVanishedObjectTime;

    private sealed record PointerPress(SceneObject? TouchedObject, Point Position, double PressTime)
    {
        /// <summary>
        /// The object that handles the press, for example the button around a touched label. Without a handler, this is the touched object. Null if nothing was
        /// touched.
        /// </summary>
        public object? Target { get; } = FindTarget(TouchedObject);

        /// <summary>True if the press can have an effect. Also true if no object was touched, because the press may then be on the board.</summary>
        public bool CanTargetReact { get; } = TouchedObject is null
            || PressGesture.FindHandler<IPressHandler>(TouchedObject) is not (null or Element { IsUsable: false });

        /// <summary>True if the press is on the board or the map, where it may use a booster or start a level.</summary>
        public bool IsOutsideInterface => TouchedObject is not Element;

        public bool IsOnRiskyButton => Target is Button button && (button.HasCost || IsInOfferWindow(button));

        /// <summary>True if a second press on the target would undo the first or do something different.</summary>
        public bool IsOnToggle => Target is Toggle or Button { IsToggleButton: true };

        public bool CouldSpendResources => IsOutsideInterface || IsOnRiskyButton;

        public double TargetVisibleSince => Target is Button button ? button.LastShownTime : double.NegativeInfinity;

        /// <summary>False if something else is at the position of the press now, or if the button was hidden and shown again since the press.</summary>
        public bool IsTargetStillThere => FindTarget(Screen.Current.FindTopmostObjectAt(Position)) == Target && TargetVisibleSince <= PressTime;

        public bool IsNear(PointerPress? other) => other != null && PressGesture.IsWithinClickDistance(Position - other.Position);

        private static bool IsInOfferWindow(SceneObject? element)
        {
            while (element is not (Window or null)) element = element.Parent;
            return element is Window { IsUnrequestedOffer: true };
        }

        private static object? FindTarget(SceneObject? touchedObject) => PressGesture.FindHandler<IPressHandler>(touchedObject) ?? (object?)touchedObject;
    }
}
