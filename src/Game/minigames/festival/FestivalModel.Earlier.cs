namespace Tarnvik.Minigames;

/// <summary>What a clock that was ahead for a while has done to the festivals, and how it is undone.</summary>
public sealed partial class FestivalModel
{
    private const int MaxEarlierFestivals = 3;

    /// <summary>By this clock the festival has not begun, or it runs although its end was seen: an earlier look at the clock was wrong.</summary>
    /// <param name="clock">May show less than was seen before.</param>
    public bool ContradictsClock(long clock) => State.pending == null && (State.definition is not { } festival
        ? clock < State.lastObservedUtc
        : clock < festival.startsUtc || clock < festival.GraceEndsUtc && festival.GraceEndsUtc <= State.lastObservedUtc);

    /// <summary>The festival that runs by this clock comes back as the player has left it, or begins. False when there is none.</summary>
    /// <param name="clock">May show less than was seen before.</param>
    /// <param name="due">By the schedule.</param>
    public bool RestoreForClock(long clock, FestivalDefinition? due)
    {
        if (!ContradictsClock(clock)) return false;
        if (clock < State.definition?.startsUtc)
        {
            var left = EarlierFestivalAt(clock);
            // A clock that is far behind has no better festival to offer.
            if ((left?.definition ?? due) is not { } right || left == null && State.retiredEvents.Contains(right.eventId)) return false;
            SwitchTo(right);
        }
        State.lastObservedUtc = clock;
        return true;
    }

    /// <summary>What the player has of the festival that runs at this moment, if another has taken its place meanwhile.</summary>
    private FestivalProgress? EarlierFestivalAt(long now) =>
        State.earlier?.FindLast(one => one.definition.startsUtc <= now && now < one.definition.GraceEndsUtc);

    private void SwitchTo(FestivalDefinition next)
    {
        var earlier = State.earlier ?? [];
        var left = earlier.Find(one => one.definition.eventId == next.eventId);
        if (left != null) earlier.Remove(left);
        State.retiredEvents.Remove(next.eventId);
        if (State.definition is { } old) earlier.Add(new(old, State.wins, State.claimed, State.winsSeen));
        if (earlier.Count > MaxEarlierFestivals) earlier.RemoveAt(0);
        State.earlier = earlier.Count > 0 ? earlier : null;

        ResetProgress(next.Copy());
        if (left != null) (State.definition, State.wins, State.claimed, State.winsSeen) = left;
    }
}
