using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What pieces and the board ask all runs, and what they tell them.</summary>
public sealed partial class RainbowBoosterSequence
{
    public static bool BlocksResult(FieldBoard? board)
    {
        foreach (var sequence in sequenceRegistry.Value.SequencesBySource.Values)
        {
            if (sequence.Alive && sequence.attempt.Board == board) return true;
        }
        return false;
    }

    /// <summary>False for a booster whose run was broken off: it must not fire.</summary>
    public static bool MayContinue(Item? item) => item.Exists() && (item.RainbowSequenceAttempt?.Current ?? true);

    /// <summary>A booster of a run doesn't go off during a pause.</summary>
    public static bool IsBoosterHeldByPause(Item item) =>
        item.RainbowSequenceAttempt != null && MayContinue(item) && LevelManager.THIS.GameStatus == GameState.Pause;

    /// <summary>A booster that fires in its turn is always heard.</summary>
    public static bool HasSequencedSound(Item? item) => item.Exists() && item.RainbowSequenceAttempt is { Current: true };

    /// <summary>It fires in its own turn, or has done so: nothing else sets it off.</summary>
    public static bool IsFiredBySequence(Item item) =>
        item.RainbowSequenceDispatched || (sequenceRegistry.Value.SequencesByBooster.TryGetValue(item, out var sequence) && sequence.Exists() && !sequence.closed);

    /// <summary>True when this request to destroy the piece must be ignored: it fires in its own turn.</summary>
    public static bool DeferActivation(Item? item)
    {
        if (!item.Exists()) return false;
        if (item.RainbowSequenceDispatched) return true;
        var sequencesByBooster = sequenceRegistry.Value.SequencesByBooster;
        if (sequencesByBooster.Count == 0 || !sequencesByBooster.TryGetValue(item, out var sequence)) return false;
        if (!sequence.Exists() || sequence.closed)
        {
            sequencesByBooster.Remove(item);
            return false;
        }
        if (sequence.dispatchPermit != item) return true;
        item.RainbowSequenceDispatched = true;
        return false;
    }

    /// <summary>The piece begins a new life or ends this one.</summary>
    public static void ItemReset(Item item)
    {
        item.RainbowSequenceAttempt = null;
        item.RainbowSequenceDispatched = false;
        var sequencesBySource = sequenceRegistry.Value.SequencesBySource;
        var sequencesByBooster = sequenceRegistry.Value.SequencesByBooster;
        if (sequencesBySource.Count == 0 && sequencesByBooster.Count == 0) return;
        if (sequencesBySource.TryGetValue(item, out var ownSequence))
        {
            ownSequence.sourceInvalidated = true;
            ownSequence.Cancel();
        }
        if (sequencesByBooster.Remove(item, out var sequence) && sequence.members.Remove(item, out var member)) sequence.schedule.Invalidate(member);
    }

    /// <summary>A run doesn't outlive the state it began in, except for a pause.</summary>
    public static void GameStateChanging(LevelManager? manager, GameState newState)
    {
        if (sequenceRegistry.Value.SequencesBySource.Count == 0 || newState == GameState.Pause) return;
        foreach (var sequence in sequenceRegistry.Value.SequencesBySource.Values.ToArray())
        {
            if (sequence.attempt.Manager != manager || sequence.attempt.StartState == newState) continue;
            sequence.sourceInvalidated = sequence.retireOnClose = sequence.attempt.Aborted = true;
            sequence.Cancel();
        }
    }

    public static void Trace(Item? item, string phase)
    {
        if (!item.Exists() || item.RainbowSequenceAttempt is not { } attempt || !attempt.Manager.DebugSettings.DestroyLog) return;
        var clock = World.Current.Clock;
        Log.Info(FormattableString.Invariant(
            $"T026 {phase} sequence={attempt.SequenceId} item={item.instanceID} frame={clock.FrameNumber} t={clock.GameTime:0.000}"));
    }
}
