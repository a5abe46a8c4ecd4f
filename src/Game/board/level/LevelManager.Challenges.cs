namespace Tarnvik.Board;

/// <summary>What a level collects for the daily task and for the big challenge.</summary>
public sealed partial class LevelManager
{
    public int chaleshRuzane_Ingredient_1, chaleshRuzane_Ingredient_2, chaleshRuzane_jelly, chaleshRuzane_SugarSquare;
    public int chaleshRuzane_multicolor, chaleshRuzane_khersi;
    public int chaleshBig_multicolor, chaleshBig_khersi, chaleshBig_Ingredient_2, chaleshBig_jelly;

    /// <summary>Striped pieces.</summary>
    public float chaleshBig_rahrah;

    /// <summary>The newer way of counting the big challenge, and the event that it counts for.</summary>
    public bool cashChallengeV2Enabled;

    public string cashChallengeV2EventId = "";

    public bool CashChallengeV2Open => cashChallenge.Open;
    public uint CashChallengeGeneration => cashChallenge.Generation;
    public int CashChallengeFlagStreak => cashChallenge.FlagStreak;

    public void AddCashChallengeUnits(int step, int amount, uint generation) => cashChallenge.Add(step, amount, generation);

    private void ResetChallengeCounts()
    {
        chaleshRuzane_Ingredient_1 = chaleshRuzane_Ingredient_2 = chaleshRuzane_jelly = chaleshRuzane_SugarSquare = 0;
        chaleshRuzane_multicolor = chaleshRuzane_khersi = 0;
        chaleshBig_multicolor = chaleshBig_khersi = chaleshBig_Ingredient_2 = chaleshBig_jelly = 0;
        chaleshBig_rahrah = 0;
    }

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
