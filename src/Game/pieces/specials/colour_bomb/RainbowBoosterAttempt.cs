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

    /// <summary>True if the same board is still being played. The game state must be the one in which the sequence started, or a pause.</summary>
    public bool IsBoardStillPlayed =>
        manager.Exists() && LevelManager.THIS == manager
        && board.Exists() && board.Object.IsActiveInHierarchy && manager.field == board
        && (manager.GameStatus == startState || manager.GameStatus == GameState.Pause);

    /// <summary>True while the sequence of explosions is valid. Once this is false, it stays false.</summary>
    public bool Current
    {
        get
        {
            Aborted |= !IsBoardStillPlayed;
            return !Aborted;
        }
    }
}
