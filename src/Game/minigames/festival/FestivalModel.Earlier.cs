namespace Tarnvik.Minigames;

/// <summary>This part of the class switches back to the right festival if the device's clock was ahead and the next festival started too early.</summary>
public sealed partial class FestivalModel
{
    private const int MaxEarlierFestivals = 3;

    /// <summary>Returns true if the saved progress shows that the device's clock was ahead. For example, the saved festival starts in the future.</summary>
    /// <param name="clockUtc">The current time. It may be earlier than the latest saved time.</param>
    public bool IsInconsistentWithClock(long clockUtc) => State.pending == null && (State.definition is not { } festival
        ? clockUtc < State.lastObservedUtc
        : clockUtc < festival.startsUtc || clockUtc < festival.ClaimPeriodEndsUtc && festival.ClaimPeriodEndsUtc <= State.lastObservedUtc);

    /// <summary>
    /// If the device's clock was ahead, corrects the saved time and, if necessary, switches back to the festival for the current time. Returns true if
    /// anything was changed.
    /// </summary>
    /// <param name="clockUtc">The current time. It may be earlier than the latest saved time.</param>
    /// <param name="scheduledFestival">The festival that is scheduled for this time, or null if there is none.</param>
    public bool RestoreFestivalForClock(long clockUtc, FestivalDefinition? scheduledFestival)
    {
        if (!IsInconsistentWithClock(clockUtc)) return false;
        if (clockUtc < State.definition?.startsUtc)
        {
            var earlierProgress = FindEarlierFestival(clockUtc);
            // Change nothing if there is no festival for the current time. A retired (already ended) festival can only start again if the player's progress was
            // kept.
            if ((earlierProgress?.definition ?? scheduledFestival) is not { } matchingFestival
                || earlierProgress == null && State.retiredEvents.Contains(matchingFestival.eventId)) return false;
            SwitchToFestival(matchingFestival);
        }
        State.lastObservedUtc = clockUtc;
        return true;
    }

    /// <summary>Returns the player's progress in a previous festival whose gifts can still be collected. Null if there is none.</summary>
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
