namespace Tarnvik.Board;

/// <summary>The one door to the moves or seconds left, so that the record of the attempt misses none that are used or won.</summary>
public sealed partial class LevelManager
{
    /// <summary>Moves or seconds left.</summary>
    internal int MovesOrSecondsLeft => levelData?.limit ?? 0;

    /// <summary>
    /// The player is on the way for which a riddle was laid: no hint, and no worry before the last move. With more moves than it came
    /// with it is a level like any other.
    /// </summary>
    public bool IsSolvingRiddle => levelData is { IsRiddle: true } level && moveID + level.limit <= level.brenmarConfiguredLimit;

    /// <summary>A move or a second is used. Moves are recorded under the clock too, but only the clock ends such a level.</summary>
    public void UseMoveOrSecond(LIMIT limitType)
    {
        if (levelData is { } level && level.limitType == limitType) level.limit--;
        if (limitType == LIMIT.MOVES) AttemptRecorder?.MoveUsed();
        else AttemptRecorder?.SecondUsed();
    }

    /// <summary>The player has won or taken more moves or seconds.</summary>
    public void AddMovesOrSeconds(int count)
    {
        if (levelData is not { } level) return;
        level.limit += count;
        AttemptRecorder?.ExtraGranted(count);
    }

    /// <summary>For what is neither used nor won, and so not recorded: a bomb or the feast takes the rest, a purchase may yet be taken back.</summary>
    internal void SetMovesOrSecondsLeft(int count)
    {
        if (levelData is { } level) level.limit = count;
    }
}
