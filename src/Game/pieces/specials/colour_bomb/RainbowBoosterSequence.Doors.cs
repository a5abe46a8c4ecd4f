using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Tells pieces and the board whether a sequence of explosions is running, and cancels sequences when the game state changes.</summary>
public sealed partial class RainbowBoosterSequence
{
    public static bool BlocksResult(FieldBoard? board)
    {
        foreach (var sequence in sequenceRegistry.Value.SequencesByStartingColorBomb.Values)
        {
            if (sequence.Alive && sequence.attempt.Board == board) return true;
        }
        return false;
    }

    /// <summary>False if the piece belongs to a sequence of explosions that was cancelled. The piece must not explode then.</summary>
    public static bool MayContinue(Item? item) => item.Exists() && (item.RainbowSequenceAttempt?.Current ?? true);

    /// <summary>True if the piece can't explode yet, because its sequence of explosions is paused together with the game.</summary>
    public static bool IsBoosterHeldByPause(Item item) =>
        item.RainbowSequenceAttempt != null && MayContinue(item) && LevelManager.THIS.GameStatus == GameState.Pause;

    /// <summary>
    /// True if the sound of the piece's explosion must always be played, even among many others. This applies to pieces that explode in a sequence.
    /// </summary>
    public static bool HasSequencedSound(Item? item) => item.Exists() && item.RainbowSequenceAttempt is { Current: true };

    /// <summary>True if the piece is part of a sequence of explosions, which will destroy the piece. Flying bears then choose another target.</summary>
    public static bool IsFiredBySequence(Item item) =>
        item.RainbowSequenceDispatched
            || (sequenceRegistry.Value.SequencesByPieceToExplode.TryGetValue(item, out var sequence) && sequence.Exists() && !sequence.closed);

    /// <summary>
    /// Call this when something hits the piece. Returns true if the piece must ignore the hit, because a running sequence makes its pieces explode one after
    /// another.
    /// </summary>
    public static bool DeferActivation(Item? item)
    {
        if (!item.Exists()) return false;
        if (item.RainbowSequenceDispatched) return true;
        var sequencesByBooster = sequenceRegistry.Value.SequencesByPieceToExplode;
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

    /// <summary>
    /// Called when a pooled piece is removed or reused. Cancels the sequence of explosions that the piece started, and removes the piece from other sequences.
    /// </summary>
    public static void ItemReset(Item item)
    {
        item.RainbowSequenceAttempt = null;
        item.RainbowSequenceDispatched = false;
        var sequencesBySource = sequenceRegistry.Value.SequencesByStartingColorBomb;
        var sequencesByBooster = sequenceRegistry.Value.SequencesByPieceToExplode;
        if (sequencesBySource.Count == 0 && sequencesByBooster.Count == 0) return;
        if (sequencesBySource.TryGetValue(item, out var ownSequence))
        {
            ownSequence.sourceInvalidated = true;
            ownSequence.Cancel();
        }
        if (sequencesByBooster.Remove(item, out var sequence) && sequence.members.Remove(item, out var member)) sequence.schedule.Invalidate(member);
    }

    /// <summary>Cancels the running sequences of explosions when the game state changes. Pausing and resuming the game doesn't cancel them.</summary>
    public static void GameStateChanging(LevelManager? manager, GameState newState)
    {
        if (sequenceRegistry.Value.SequencesByStartingColorBomb.Count == 0 || newState == GameState.Pause) return;
        foreach (var sequence in sequenceRegistry.Value.SequencesByStartingColorBomb.Values.ToArray())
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
