namespace Tarnvik.Board;

/// <summary>What ends with a lost level, and with one that is left.</summary>
public sealed partial class LevelManager
{
    /// <summary>Won or lost, or left for good.</summary>
    private bool isDecided;

    /// <summary>The player has begun this level of the road: to leave it now is to give it up.</summary>
    public bool IsAtStake => !isDecided && IsOnMap && (moveID > 0 || GameStatus is GameState.PreFailed or GameState.BombFailed);

    /// <summary>The player goes: to the map, to a new try, or for good.</summary>
    private void Leave()
    {
        if (!IsAtStake) return;
        DropCounts();
        GivenUp.Raise();
    }

    private void cancel_pishnahad_gameOverShod()
    {
        DropCounts();
        if (!chalesh_fararZur_Active) Lost.Raise();
    }

    /// <summary>What the level has collected goes with it.</summary>
    private void DropCounts()
    {
        isDecided = true;
        ResetChallengeCounts();
        cashChallenge.Fail();
    }
}
