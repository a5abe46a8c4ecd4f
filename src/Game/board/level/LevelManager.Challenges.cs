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

    private void chek_chalesh_ruzane()
    {
        int? collected = Store.Int("chaleshRuzane_active") switch
        {
            1 => chaleshRuzane_multicolor,
            2 => chaleshRuzane_Ingredient_2,
            3 => chaleshRuzane_khersi,
            4 => chaleshRuzane_SugarSquare,
            5 => chaleshRuzane_jelly,
            6 when stars == 3 => 1,
            7 => 1,
            _ => null,
        };
        if (collected is { } count) Store.Set("ch_tedadBeforLevel", count);
        Add("win_inDay_gerefteShode");
    }

    private void chek_chalesh_Big()
    {
        if (cashChallenge.Enabled)
        {
            cashChallenge.Win(this);
            return;
        }
        const int FullChest = 30;
        var step = Player.ChallengeStep;
        int? collected = step switch
        {
            1 => stars,
            2 => chaleshBig_multicolor,
            3 => chaleshBig_khersi,
            4 => chaleshBig_Ingredient_2,
            5 => chaleshBig_jelly,
            6 or 9 => 1,
            7 => (int)MathF.Floor(chaleshBig_rahrah),
            8 when Store.Int("ejeze_chBig8_star") <= 0 && stars + Store.Int("SandughSetare_Number") >= FullChest => 1,
            _ => null,
        };
        if (collected is not { } count) return;
        Store.Set($"chbig_tedadBeforLevel_{step}", count);
        if (step == 8) Store.Set("ejeze_chBig8_star", 1);
    }

    /// <summary>The level is lost, and with it what it has collected.</summary>
    private void cancel_pishnahad_gameOverShod()
    {
        ResetChallengeCounts();
        if (Store.Int("chaleshRuzane_active") == 7)
        {
            Store.Set("ch_tedadBeforLevel", 0);
            Store.Set("ch_gerefteShodeTotal", 0);
        }
        if (cashChallenge.Enabled)
        {
            cashChallenge.Fail();
            return;
        }
        // These two steps ask for wins without a loss between them.
        foreach (var step in (ReadOnlySpan<int>)[6, 9])
        {
            Store.Set($"chbig_tedadBeforLevel_{step}", 0);
            Store.Set($"user_step_value_chbig_{step}", 0);
        }
        Log.Info("cancel_pishnahad_gameOverShod");
    }
}
