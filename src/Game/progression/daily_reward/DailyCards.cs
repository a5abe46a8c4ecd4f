namespace Tarnvik.Progression;

/// <summary>Which cards lie on the table of a day. Their numbers are those of <see cref="RewardCardCodes"/>.</summary>
public static class DailyCards
{
    public const int CardCount = 9;

    /// <summary>The window has no chest.</summary>
    public static readonly ChestKind Kind = new("daily_Reward", "Panel_daily_Reward", "جایزهٔ روزانه", SpritePrefix: "") { HeartsPerCard = 1 };

    private static readonly int[] hamlei_new_arr = [17, 27, 49];
    private static readonly int[] defaei_new_arr = [18, 21, 30, 37, 39, 40, 42, 48, 50];
    private static readonly int[] shodi_new_arr = [15, 28, 38, 46, 47];

    /// <summary>One more than is shown, shuffled.</summary>
    public static int[] DrawCodes(RandomStream random, int won)
    {
        const int Coins = RewardCardCodes.Coins, Hearts = RewardCardCodes.Hearts;
        int[] codes =
        [
            .. hamlei_new_arr, Coins, Coins, won >= RewardCardCodes.HeartsFromLevel ? Hearts : Coins,
            random.Pick(defaei_new_arr), random.Pick(shodi_new_arr), Coins, Hearts,
        ];
        random.Shuffle(codes);
        return codes;
    }

    public static Reward[] Draw(RandomStream random, int won) => [.. DrawCodes(random, won).Take(CardCount).Select(code => CreateReward(code, random, won))];

    /// <summary>A booster that the player can't choose yet gives way to the first of all.</summary>
    private static Reward CreateReward(int code, RandomStream random, int won)
    {
        var card = Reward.FromCode(code, Kind);
        if (code == RewardCardCodes.Coins)
        {
            return random.Range(0, 3) == 0
                ? card with { Amount = 25, SpriteName = "coins_pile_1" }
                : card with { Amount = 50, SpriteName = "coins_pile_2" };
        }
        return card.Booster is { } booster && won < Boosters.Of(booster).OpensAfterLevel ? Reward.FromCode(RewardCardCodes.Boosters[0], Kind) : card;
    }
}
