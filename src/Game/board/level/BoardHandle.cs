namespace Tarnvik.Board;

/// <summary>The board, the level and the try at it on which some work began. Work that spans frames keeps one, and ends when it is stale.</summary>
public readonly record struct BoardHandle(LevelManager Manager, FieldBoard? Board, LevelData? Level, uint AttemptNumber)
{
    /// <summary>That very board is still played.</summary>
    public bool IsCurrent => Manager.SameBoard67(Board, Level, AttemptNumber);

    /// <summary>The level has not begun anew, whichever of its boards is played by now.</summary>
    public bool IsSameAttempt => LevelManager.THIS == Manager && Manager.BoardAttempt67 == AttemptNumber;
}
