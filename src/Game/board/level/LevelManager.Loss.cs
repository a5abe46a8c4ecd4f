namespace Tarnvik.Board;

/// <summary>Handles the end of a lost level, and of a level that the player leaves.</summary>
public sealed partial class LevelManager
{
    /// <summary>True if the level is won or lost. Leaving a level after the first move counts as a loss.</summary>
    private bool isLevelResultDecided;

    /// <summary>True if the level is won, even if the last pieces are still falling.</summary>
    public bool IsWon => GameStatus is GameState.PreWinAnimations or GameState.Win || IsWinPending;

    public bool WouldLeavingCountAsLoss =>
        IsInUndecidedLevel && !IsWon && (moveID > 0 || GameStatus is GameState.PreFailed or GameState.BombFailed);

    private bool IsWinPending => IsInUndecidedLevel && levelData?.IsCompleted() == true;

    /// <summary>
    /// True during a level that is neither won nor lost yet, except in escapes (special timed levels). False on the map, although <see cref="moveID"/> still
    /// counts the moves of the last level there.
    /// </summary>
    private bool IsInUndecidedLevel => !isLevelResultDecided && IsMapLevel && GameStatus != GameState.Map;

    /// <summary>Called when the player leaves the level or closes the game. Saves the win, or reports that an unfinished level was abandoned.</summary>
    public void LeaveLevel()
    {
        if (WouldLeavingCountAsLoss)
        {
            DiscardChallengeCounts();
            LevelAbandoned.Raise();
        }
        else if (IsWon && !IsScoreFinal)
        {
            if (IsWinPending)
            {
                AttemptRecorder?.Finish("win", "targets_complete", MovesOrSecondsLeft);
                SaveWin();
            }
            else SaveWinProgress();
            cashChallenge.Discard();
        }
    }

    private void cancel_pishnahad_gameOverShod()
    {
        DiscardChallengeCounts();
        if (!chalesh_fararZur_Active) LevelLost.Raise();
    }

    private void DiscardChallengeCounts()
    {
        isLevelResultDecided = true;
        ResetChallengeCounts();
        cashChallenge.Fail();
    }
}
