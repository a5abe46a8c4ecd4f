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

    /// <summary>Once false, false for good.</summary>
    public bool Current
    {
        get
        {
            if (Aborted) return false;
            Aborted = !manager.Exists() || LevelManager.THIS != manager
                || !board.Exists() || !board.Object.ActiveInHierarchy || manager.field != board
                || (manager.gameStatus != startState && manager.gameStatus != GameState.Pause);
            return !Aborted;
        }
    }
}
