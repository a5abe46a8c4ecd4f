namespace Tarnvik.Progression;

/// <summary>Which cards lie on the table of a day. Their numbers are those of <see cref="RewardCards"/>.</summary>
public static class DailyCards
{
    public const int Shown = 9;

    /// <summary>The window has no chest.</summary>
    public static readonly ChestKind Kind = new("daily_Reward", "Panel_daily_Reward", "جایزهٔ روزانه", Picture: "") { Hearts = 1 };

    private static readonly int[] hamlei_new_arr = [17, 27, 49];
    private static readonly int[] defaei_new_arr = [18, 21, 30, 37, 39, 40, 42, 48, 50];
    private static readonly int[] shodi_new_arr = [15, 28, 38, 46, 47];

    /// <summary>One more than is shown, shuffled.</summary>
    public static int[] Codes(RandomStream random, int won)
    {
        const int Coins = RewardCards.Coins, Hearts = RewardCards.Hearts;
        int[] codes =
        [
            .. hamlei_new_arr, Coins, Coins, won >= RewardCards.HeartsFrom ? Hearts : Coins,
            random.Pick(defaei_new_arr), random.Pick(shodi_new_arr), Coins, Hearts,
        ];
        random.Shuffle(codes);
        return codes;
    }

    public static Reward[] Draw(RandomStream random, int won) => [.. Codes(random, won).Take(Shown).Select(code => Face(code, random, won))];

    /// <summary>A booster that the player can't choose yet gives way to the first of all.</summary>
    private static Reward Face(int code, RandomStream random, int won)
    {
        var card = Reward.Of(code, Kind);
        if (code == RewardCards.Coins)
        {
            return random.Range(0, 3) == 0
                ? card with { Amount = 25, Picture = "coins_pile_1" }
                : card with { Amount = 50, Picture = "coins_pile_2" };
        }
        return card.Booster is { } booster && won < Boosters.Of(booster).OpensAfter ? Reward.Of(RewardCards.Boosters[0], Kind) : card;
    }
}
