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
    public bool cashChallengeV2Enabled { get; private set; }

    public string cashChallengeV2EventId { get; private set; } = "";

    /// <param name="getCurrentStep">Tells for which step a level counts: the one that the page shows may be reached already.</param>
    public void ConfigureCashChallenge(bool enabled, string eventId, Func<int>? getCurrentStep = null)
    {
        cashChallengeV2Enabled = enabled;
        cashChallengeV2EventId = eventId;
        if (getCurrentStep != null) cashChallenge.GetCurrentChallengeStep = getCurrentStep;
    }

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
}
