using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Identifies a sequence of explosions that a colour bomb has started. The exploding pieces check here whether the sequence is still valid.</summary>
public sealed class RainbowBoosterAttempt(LevelManager manager, FieldBoard board, GameState startState, long sequenceId)
{
    public LevelManager Manager => manager;
    public FieldBoard Board => board;
    public GameState StartState => startState;
    public long SequenceId => sequenceId;
    public bool Aborted { get; set; }

    /// <summary>
    /// True if the player is still on the board where the explosions started. The game may be paused, but its state must not have changed otherwise.
    /// </summary>
    public bool HasSameBoardAndState =>
        manager.Exists() && LevelManager.THIS == manager
        && board.Exists() && board.Object.IsActiveInHierarchy && manager.field == board
        && (manager.GameStatus == startState || manager.GameStatus == GameState.Pause);

    /// <summary>True until the sequence of explosions is aborted or its board is no longer played. After that, always false.</summary>
    public bool Current
    {
        get
        {
            Aborted |= !HasSameBoardAndState;
            return !Aborted;
        }
    }
}
