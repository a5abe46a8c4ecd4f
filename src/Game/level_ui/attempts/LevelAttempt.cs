using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>One attempt at a level. Lets code that runs over several frames notice that the player has restarted or left the level.</summary>
public readonly record struct LevelAttempt(LevelManager Manager, FieldBoard Board, LevelData Data, uint AttemptNumber)
{
    public static LevelAttempt? Current =>
        LevelManager.THIS.NullIfDestroyed() is { field: { } board, levelData: { } data } manager && board.Exists()
            ? new LevelAttempt(manager, board, data, manager.BoardAttempt67)
            : null;

    public bool IsStillCurrent => Current == this;

    public bool CanPayToContinue => IsStillCurrent && Board.Object.IsActiveInHierarchy && Manager.GameStatus is GameState.PreFailed or GameState.BombFailed;

    public bool IsPlaying => IsStillCurrent && Manager.GameStatus == GameState.Playing;

    public List<itemTimeBomb> TimeBombsOnBoard => [.. Board.GetItems().OfType<itemTimeBomb>()];
}
