using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Carried by each converted booster: tells whether the run that made it still counts.</summary>
public sealed class RainbowBoosterAttempt(LevelManager manager, FieldBoard board, GameState startState, long sequenceId)
{
    public LevelManager Manager => manager;
    public FieldBoard Board => board;
    public GameState StartState => startState;
    public long SequenceId => sequenceId;
    public bool Aborted { get; set; }

    /// <summary>The board is still played, in the state in which the run began or in a pause.</summary>
    public bool IsBoardStillPlayed =>
        manager.Exists() && LevelManager.THIS == manager
        && board.Exists() && board.Object.IsActiveInHierarchy && manager.field == board
        && (manager.GameStatus == startState || manager.GameStatus == GameState.Pause);

    /// <summary>Once false, false for good.</summary>
    public bool Current
    {
        get
        {
            Aborted |= !IsBoardStillPlayed;
            return !Aborted;
        }
    }
}
