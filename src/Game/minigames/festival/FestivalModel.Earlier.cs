namespace Tarnvik.Minigames;

/// <summary>
/// This part of the festival's rules repairs the player's progress after the device's clock was wrong. While the clock was ahead, a later festival may have
/// replaced the current one.
/// </summary>
public sealed partial class FestivalModel
{
    private const int MaxEarlierFestivals = 3;

    /// <summary>
    /// True if the saved progress doesn't fit the current time, because the device's clock was ahead for a while. Either the saved festival hasn't begun yet,
    /// or it isn't over although a time after its end was saved.
    /// </summary>
    /// <param name="clockUtc">The current time. It may be earlier than the latest saved time.</param>
    public bool IsInconsistentWithClock(long clockUtc) => State.pending == null && (State.definition is not { } festival
        ? clockUtc < State.lastObservedUtc
        : clockUtc < festival.startsUtc || clockUtc < festival.ClaimPeriodEndsUtc && festival.ClaimPeriodEndsUtc <= State.lastObservedUtc);

    /// <summary>
    /// Switches back to the festival that really takes place at the current time, and restores the player's progress in it. Returns false if the saved progress
    /// already fits the time, or if there is no festival at this time.
    /// </summary>
    /// <param name="clockUtc">The current time. It may be earlier than the latest saved time.</param>
    /// <param name="scheduledFestival">The festival that is scheduled for this time, or null if there is none.</param>
    public bool RestoreFestivalForClock(long clockUtc, FestivalDefinition? scheduledFestival)
    {
        if (!IsInconsistentWithClock(clockUtc)) return false;
        if (clockUtc < State.definition?.startsUtc)
        {
            var earlierProgress = FindEarlierFestival(clockUtc);
            // If the clock is far behind, there may be no festival at its time. In this case, keep the current festival.
            if ((earlierProgress?.definition ?? scheduledFestival) is not { } matchingFestival
                || earlierProgress == null && State.retiredEvents.Contains(matchingFestival.eventId)) return false;
            SwitchToFestival(matchingFestival);
        }
        State.lastObservedUtc = clockUtc;
        return true;
    }

    /// <summary>
    /// Returns the player's saved progress in an earlier festival that takes place at this time. Null if no such festival was replaced by a later one.
    /// </summary>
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
