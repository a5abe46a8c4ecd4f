namespace Tarnvik.Board;

/// <summary>
/// Stores which board, level and attempt were being played when some work began. Work that takes several frames keeps this value, and stops when it is out of
/// date.
/// </summary>
public readonly record struct BoardHandle(LevelManager Manager, FieldBoard? Board, LevelData? Level, uint AttemptNumber)
{
    /// <summary>True if this board is still being played.</summary>
    public bool IsCurrent => Manager.SameBoard67(Board, Level, AttemptNumber);

    /// <summary>True if the same attempt at the level is still running, even if the player is on another of its boards.</summary>
    public bool IsSameAttempt => LevelManager.THIS == Manager && Manager.BoardAttempt67 == AttemptNumber;
}
