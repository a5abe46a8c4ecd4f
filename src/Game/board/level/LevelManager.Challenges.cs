namespace Tarnvik.Board;

/// <summary>This part of the class counts what the player collects for the daily challenge and the ten-step challenge.</summary>
public sealed partial class LevelManager
{
    public int chaleshRuzane_Ingredient_1, chaleshRuzane_Ingredient_2, chaleshRuzane_jelly, chaleshRuzane_SugarSquare;
    public int chaleshRuzane_multicolor, chaleshRuzane_khersi;
    public int chaleshBig_multicolor, chaleshBig_khersi, chaleshBig_Ingredient_2, chaleshBig_jelly;

    /// <summary>The number of destroyed striped pieces that count for the ten-step challenge.</summary>
    public float chaleshBig_rahrah;

    /// <summary>
    /// True if the ten-step challenge belongs to an event. <see cref="cashChallenge"/> then counts the collected pieces separately for each event.
    /// </summary>
    public bool cashChallengeV2Enabled { get; private set; }

    public string cashChallengeV2EventId { get; private set; } = "";

    /// <param name="getCurrentStep">Returns the step of the ten-step challenge for which the next win counts.</param>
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
