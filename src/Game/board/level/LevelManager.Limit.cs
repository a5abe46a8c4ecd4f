namespace Tarnvik.Board;

/// <summary>Changes the number of moves or seconds that are left, and reports used and added ones to the statistics.</summary>
public sealed partial class LevelManager
{
    internal int MovesOrSecondsLeft => levelData?.limit ?? 0;

    /// <summary>True in a level with a prepared solution, which hints would spoil. False if the player got more moves than planned.</summary>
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

    /// <summary>Sets the remaining moves or seconds without changing the statistics, for example for a purchase that may be cancelled.</summary>
    internal void SetMovesOrSecondsLeft(int count)
    {
        if (levelData is { } level) level.limit = count;
    }
}
