namespace Tarnvik.Board;

/// <summary>Remembers the board on which a coroutine began, so that the coroutine stops when the player leaves that board.</summary>
public readonly record struct BoardHandle(LevelManager Manager, FieldBoard? Board, LevelData? Level, uint AttemptNumber)
{
    public bool IsBoardStillPlayed => Manager.SameBoard67(Board, Level, AttemptNumber);

    /// <summary>True if the player hasn't restarted or left the level since this handle was created. The level may have continued on its next board.</summary>
    public bool IsLevelAttemptRunning => LevelManager.THIS == Manager && Manager.BoardAttempt67 == AttemptNumber;
}
