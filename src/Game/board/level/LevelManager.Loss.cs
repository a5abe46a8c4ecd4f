namespace Tarnvik.Board;

/// <summary>What ends with a lost level, and with one that is left.</summary>
public sealed partial class LevelManager
{
    /// <summary>Won or lost, or left for good.</summary>
    private bool isLevelResultDecided;

    /// <summary>Nothing can take the win away any more, though the last pieces may still be falling.</summary>
    public bool IsWon => GameStatus is GameState.PreWinAnimations or GameState.Win || IsWinPending;

    /// <summary>The player has begun this level of the road: to leave it now is to give it up.</summary>
    public bool WouldLeavingCountAsLoss => !isLevelResultDecided && IsMapLevel && !IsWon && (moveID > 0 || GameStatus is GameState.PreFailed or GameState.BombFailed);

    private bool IsWinPending => !isLevelResultDecided && IsMapLevel && GameStatus != GameState.Map && levelData?.IsCompleted() == true;

    /// <summary>The player goes: to the map, to a new try, or for good. What is won stays won, with all that it has brought by now.</summary>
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

    /// <summary>What the level has collected goes with it.</summary>
    private void DiscardChallengeCounts()
    {
        isLevelResultDecided = true;
        ResetChallengeCounts();
        cashChallenge.Fail();
    }
}
