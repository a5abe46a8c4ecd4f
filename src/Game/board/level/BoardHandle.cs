namespace Tarnvik.Board;

/// <summary>Remembers the board on which a coroutine began, so that the coroutine stops when the player leaves that board.</summary>
public readonly record struct BoardHandle(LevelManager Manager, FieldBoard? Board, LevelData? Level, uint AttemptNumber)
{
    public bool IsCurrentBoard => Manager.SameBoard67(Board, Level, AttemptNumber);

    /// <summary>
    /// True until the player restarts the level or starts another one. Stays true on the map, and when the level continues on its next board.
    /// </summary>
    public bool IsCurrentLevelAttempt => LevelManager.THIS == Manager && Manager.BoardAttempt67 == AttemptNumber;
}
