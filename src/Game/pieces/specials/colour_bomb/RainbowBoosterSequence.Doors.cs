using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>What pieces and the board ask all runs, and what they tell them.</summary>
public sealed partial class RainbowBoosterSequence
{
    public static bool BlocksResult(FieldBoard? board)
    {
        foreach (var run in registry.Value.SequencesBySource.Values)
        {
            if (run.Alive && run.attempt.Board == board) return true;
        }
        return false;
    }

    /// <summary>False for a booster whose run was broken off: it must not fire.</summary>
    public static bool MayContinue(Item? item) => item.Exists() && (item.RainbowSequenceAttempt?.Current ?? true);

    /// <summary>A booster of a run doesn't go off during a pause.</summary>
    public static bool IsHeldByPause(Item item) =>
        item.RainbowSequenceAttempt != null && MayContinue(item) && LevelManager.THIS.GameStatus == GameState.Pause;

    /// <summary>A booster that fires in its turn is always heard.</summary>
    public static bool HasSequencedSound(Item? item) => item.Exists() && item.RainbowSequenceAttempt is { Current: true };

    /// <summary>It fires in its own turn, or has done so: nothing else sets it off.</summary>
    public static bool FiresInSequence(Item item) =>
        item.RainbowSequenceDispatched || (registry.Value.SequencesByBooster.TryGetValue(item, out var run) && run.Exists() && !run.closed);

    /// <summary>True when this request to destroy the piece must be ignored: it fires in its own turn.</summary>
    public static bool DeferActivation(Item? item)
    {
        if (!item.Exists()) return false;
        if (item.RainbowSequenceDispatched) return true;
        var reservations = registry.Value.SequencesByBooster;
        if (reservations.Count == 0 || !reservations.TryGetValue(item, out var run)) return false;
        if (!run.Exists() || run.closed)
        {
            reservations.Remove(item);
            return false;
        }
        if (run.dispatchPermit != item) return true;
        item.RainbowSequenceDispatched = true;
        return false;
    }

    /// <summary>The piece begins a new life or ends this one.</summary>
    public static void ItemReset(Item item)
    {
        item.RainbowSequenceAttempt = null;
        item.RainbowSequenceDispatched = false;
        var owners = registry.Value.SequencesBySource;
        var reservations = registry.Value.SequencesByBooster;
        if (owners.Count == 0 && reservations.Count == 0) return;
        if (owners.TryGetValue(item, out var own))
        {
            own.sourceInvalidated = true;
            own.Cancel();
        }
        if (reservations.Remove(item, out var run) && run.members.Remove(item, out var member)) run.schedule.Invalidate(member);
    }

    /// <summary>A run doesn't outlive the state it began in, except for a pause.</summary>
    public static void GameStateChanging(LevelManager? manager, GameState next)
    {
        if (registry.Value.SequencesBySource.Count == 0 || next == GameState.Pause) return;
        foreach (var run in registry.Value.SequencesBySource.Values.ToArray())
        {
            if (run.attempt.Manager != manager || run.attempt.StartState == next) continue;
            run.sourceInvalidated = run.retireOnClose = run.attempt.Aborted = true;
            run.Cancel();
        }
    }

    public static void Trace(Item? item, string phase)
    {
        if (!item.Exists() || item.RainbowSequenceAttempt is not { } attempt || !attempt.Manager.DebugSettings.DestroyLog) return;
        var clock = World.Current.Clock;
        Log.Info(FormattableString.Invariant(
            $"T026 {phase} sequence={attempt.SequenceId} item={item.instanceID} frame={clock.FrameNumber} t={clock.Time:0.000}"));
    }
}
