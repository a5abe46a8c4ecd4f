namespace Tarnvik.Board;

/// <summary>What ends with a lost level, and with one that is left.</summary>
public sealed partial class LevelManager
{
    /// <summary>Won or lost, or left when that was as good as lost.</summary>
    private bool isDecided;

    /// <summary>The player has begun this level of the road: to leave it now is to lose it.</summary>
    public bool IsAtStake => !isDecided && IsOnMap && (moveID > 0 || GameStatus is GameState.PreFailed or GameState.BombFailed);

    /// <summary>The player goes: to the map, to a new try, or for good.</summary>
    private void Leave()
    {
        if (IsAtStake) cancel_pishnahad_gameOverShod();
    }

    /// <summary>The level is lost, and with it what it has collected.</summary>
    private void cancel_pishnahad_gameOverShod()
    {
        isDecided = true;
        ResetChallengeCounts();
        cashChallenge.Fail();
        if (!chalesh_fararZur_Active) Lost.Raise();
    }
}
