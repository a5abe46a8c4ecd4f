namespace Tarnvik.Board;

/// <summary>
/// Changes the number of moves or seconds that are left. All changes are made here, so that the statistics of the attempt include each used or added move.
/// </summary>
public sealed partial class LevelManager
{
    internal int MovesOrSecondsLeft => levelData?.limit ?? 0;

    /// <summary>
    /// True while the player solves a riddle: a level with few moves and a prepared solution. No hints are shown then, and no early warning that only a few
    /// moves are left. False if the player has got more moves than planned, because the level is then like any other.
    /// </summary>
    public bool IsSolvingRiddle => levelData is { IsRiddle: true } level && moveID + level.limit <= level.brenmarConfiguredLimit;

    /// <summary>Records a used move or second. In a timed level, only seconds reduce the limit.</summary>
    public void UseMoveOrSecond(LIMIT limitType)
    {
        if (levelData is { } level && level.limitType == limitType) level.limit--;
        if (limitType == LIMIT.MOVES) AttemptRecorder?.MoveUsed();
        else AttemptRecorder?.SecondUsed();
    }

    /// <summary>Adds moves or seconds that the player has won or bought.</summary>
    public void AddMovesOrSeconds(int count)
    {
        if (levelData is not { } level) return;
        level.limit += count;
        AttemptRecorder?.ExtraGranted(count);
    }

    /// <summary>
    /// Sets the number of moves or seconds that are left, without recording them as used or added. Needed when a time bomb or the celebration takes all of
    /// them, and for purchases that may be cancelled.
    /// </summary>
    internal void SetMovesOrSecondsLeft(int count)
    {
        if (levelData is { } level) level.limit = count;
    }
}
