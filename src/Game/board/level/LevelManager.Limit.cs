namespace Tarnvik.Board;

/// <summary>Manages the moves or seconds that are left in a level, and records their use for statistics.</summary>
public sealed partial class LevelManager
{
    internal int MovesOrSecondsLeft => levelData?.limit ?? 0;

    /// <summary>
    /// True if the player must find the level's prepared solution, so hints are hidden. With extra moves, the player no longer needs this solution.
    /// </summary>
    public bool IsSolvingRiddle => levelData is { IsRiddle: true } level && moveID + level.limit <= level.brenmarConfiguredLimit;

    /// <summary>Subtracts a used move or second from the level's limit, and records it for statistics. In a timed level, moves are only recorded.</summary>
    public void UseMoveOrSecond(LIMIT limitType)
    {
        if (levelData is { } level && level.limitType == limitType) level.limit--;
        if (limitType == LIMIT.MOVES) AttemptRecorder?.MoveUsed();
        else AttemptRecorder?.SecondUsed();
    }

    public void AddMovesOrSeconds(int count)
    {
        if (levelData is not { } level) return;
        level.limit += count;
        AttemptRecorder?.ExtraGranted(count);
    }

    /// <summary>
    /// Sets the remaining moves or seconds without recording the change in the statistics. To record extra moves or seconds, use
    /// <see cref="AddMovesOrSeconds"/>.
    /// </summary>
    internal void SetMovesOrSecondsLeft(int count)
    {
        if (levelData is { } level) level.limit = count;
    }
}
