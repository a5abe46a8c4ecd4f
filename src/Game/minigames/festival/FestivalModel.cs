namespace Tarnvik.Minigames;

public enum FestivalStatus { Unconfigured, Upcoming, Locked, Active, ClaimOnly, Complete, Expired }

/// <summary>The rules of the festival. The methods change the progress in memory, and the caller must save it.</summary>
public sealed partial class FestivalModel
{
    private const int LastStageIndex = FestivalDefinition.StageCount - 1;

    /// <exception cref="InvalidOperationException">The saved progress is invalid. For example, a gift was collected without enough wins.</exception>
    public FestivalModel(FestivalState state)
    {
        ArgumentNullException.ThrowIfNull(state);
        if (FindStateError(state) is { } error) throw new InvalidOperationException(error);
        State = state;
    }

    public FestivalState State { get; }

    public bool AllClaimed => !State.claimed.Contains(false);

    public int NextStage => AllClaimed ? LastStageIndex : Array.IndexOf(State.claimed, false);

    public FestivalStatus Status(long now, int level)
    {
        if (State.definition is not { } festival) return FestivalStatus.Unconfigured;
        if (AllClaimed) return FestivalStatus.Complete;
        if (now < festival.startsUtc) return FestivalStatus.Upcoming;
        if (now >= festival.ClaimPeriodEndsUtc) return FestivalStatus.Expired;
        if (now >= festival.endsUtc) return FestivalStatus.ClaimOnly;
        return level >= festival.unlockLevel ? FestivalStatus.Active : FestivalStatus.Locked;
    }

    /// <summary>
    /// Starts a festival, and restores the player's earlier progress in it if there is any. Returns false if the festival can't start, for example while gifts
    /// of the previous one can still be collected.
    /// </summary>
    public bool Start(FestivalDefinition definition, long now)
    {
        ArgumentNullException.ThrowIfNull(definition);
        if (definition.Validate() is { } error) throw new ArgumentException(error);
        var wasPlayedEarlier = FindEarlierFestival(now)?.definition.eventId == definition.eventId;
        if (State.pending != null || !wasPlayedEarlier && State.retiredEvents.Contains(definition.eventId)) return false;
        if (State.definition is { } currentFestival)
        {
            if (currentFestival.eventId == definition.eventId || now < currentFestival.ClaimPeriodEndsUtc && !AllClaimed) return false;
            State.retiredEvents.Add(currentFestival.eventId);
        }
        SwitchToFestival(definition);
        UpdateLastObservedTime(now);
        return true;
    }

    public bool RecordWin(string uniqueWinKey, long now, int level)
    {
        if (Status(now, level) != FestivalStatus.Active || State.pending != null) return false;
        if (State.wins >= State.definition!.goals[LastStageIndex]) return false;
        if (string.IsNullOrWhiteSpace(uniqueWinKey) || uniqueWinKey.Length > 128 || State.winsSeen.Contains(uniqueWinKey)) return false;
        State.winsSeen.Add(uniqueWinKey);
        State.wins++;
        UpdateLastObservedTime(now);
        return true;
    }

    public bool CanClaim(int stage, long now) =>
        State is { definition: { } festival, pending: null } && !AllClaimed && stage == NextStage
        && State.wins >= festival.goals[stage] && now >= festival.startsUtc && now < festival.ClaimPeriodEndsUtc;

    /// <summary>Marks the first <paramref name="giftCount"/> gifts as collected, because saved receipts show that the player already received them.</summary>
    public void MarkGiftsPaid(int giftCount)
    {
        if (giftCount == 0) return;
        // If the progress file was lost or replaced by an old backup, wins are missing. Add enough wins for the gifts that the player already received.
        while (State.wins < State.definition!.goals[giftCount - 1]) State.winsSeen.Add($"paid:{State.wins++}");
        Array.Fill(State.claimed, true, 0, giftCount);
    }

    public void FinishPending()
    {
        if (State.pending is not { stage: var stage }) return;
        if (stage is < 0 or > LastStageIndex || State.definition is not { } festival || State.wins < festival.goals[stage])
        {
            throw new InvalidOperationException("Invalid pending reward.");
        }
        State.claimed[stage] = true;
        State.pending = null;
    }

    public void ResetTestState()
    {
        ResetProgress(null);
        State.pending = null;
        State.lastObservedUtc = 0;
    }

    private void ResetProgress(FestivalDefinition? definition)
    {
        State.definition = definition;
        State.wins = 0;
        State.claimed = new bool[FestivalDefinition.StageCount];
        State.winsSeen = [];
        State.localTest = false;
    }

    private void UpdateLastObservedTime(long now) => State.lastObservedUtc = Math.Max(State.lastObservedUtc, now);

    private static string? FindStateError(FestivalState state)
    {
        if (state is not { schema: 1, claimed.Length: FestivalDefinition.StageCount, winsSeen: not null, retiredEvents: not null }
            || state.wins != state.winsSeen.Count)
        {
            return "Invalid festival save.";
        }
        if (state.definition is { } festival)
        {
            if (festival.Validate() is { } error) return error;
            if (state.wins > festival.goals[LastStageIndex]) return "Invalid progress.";
            for (var i = 0; i <= LastStageIndex; i++)
            {
                if (state.claimed[i] && (state.wins < festival.goals[i] || i > 0 && !state.claimed[i - 1])) return "Invalid claimed stage.";
            }
        }
        return state.winsSeen.Distinct().Count() == state.wins ? null : "Duplicate wins in save.";
    }
}
