namespace Tarnvik.Minigames;

/// <summary>What a clock that was ahead for a while has done to the festivals, and how it is undone.</summary>
public sealed partial class FestivalModel
{
    private const int MaxEarlierFestivals = 3;

    /// <summary>By this clock the festival has not begun, or it runs although its end was seen: an earlier look at the clock was wrong.</summary>
    /// <param name="clockUtc">May show less than was seen before.</param>
    public bool IsInconsistentWithClock(long clockUtc) => State.pending == null && (State.definition is not { } festival
        ? clockUtc < State.lastObservedUtc
        : clockUtc < festival.startsUtc || clockUtc < festival.ClaimPeriodEndsUtc && festival.ClaimPeriodEndsUtc <= State.lastObservedUtc);

    /// <summary>The festival that runs by this clock comes back as the player has left it, or begins. False when there is none.</summary>
    /// <param name="clockUtc">May show less than was seen before.</param>
    /// <param name="scheduledFestival">By the schedule.</param>
    public bool RestoreFestivalForClock(long clockUtc, FestivalDefinition? scheduledFestival)
    {
        if (!IsInconsistentWithClock(clockUtc)) return false;
        if (clockUtc < State.definition?.startsUtc)
        {
            var earlierProgress = FindEarlierFestival(clockUtc);
            // A clock that is far behind has no better festival to offer.
            if ((earlierProgress?.definition ?? scheduledFestival) is not { } matchingFestival || earlierProgress == null && State.retiredEvents.Contains(matchingFestival.eventId)) return false;
            SwitchToFestival(matchingFestival);
        }
        State.lastObservedUtc = clockUtc;
        return true;
    }

    /// <summary>What the player has of the festival that runs at this moment, if another has taken its place meanwhile.</summary>
    private FestivalProgress? FindEarlierFestival(long now) =>
        State.earlier?.FindLast(earlierProgress => earlierProgress.definition.startsUtc <= now && now < earlierProgress.definition.ClaimPeriodEndsUtc);

    private void SwitchToFestival(FestivalDefinition newFestival)
    {
        var earlierFestivals = State.earlier ?? [];
        var earlierProgress = earlierFestivals.Find(festival => festival.definition.eventId == newFestival.eventId);
        if (earlierProgress != null) earlierFestivals.Remove(earlierProgress);
        State.retiredEvents.Remove(newFestival.eventId);
        if (State.definition is { } currentFestival) earlierFestivals.Add(new(currentFestival, State.wins, State.claimed, State.winsSeen));
        if (earlierFestivals.Count > MaxEarlierFestivals) earlierFestivals.RemoveAt(0);
        State.earlier = earlierFestivals.Count > 0 ? earlierFestivals : null;

        ResetProgress(newFestival.Copy());
        if (earlierProgress != null) (State.definition, State.wins, State.claimed, State.winsSeen) = earlierProgress;
    }
}
