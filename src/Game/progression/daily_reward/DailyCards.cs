namespace Tarnvik.Progression;

/// <summary>Chooses the nine cards of the daily reward. The card codes have the same meaning as in <see cref="RewardCardPicker"/>.</summary>
public static class DailyCards
{
    public const int CardCount = 9;

    /// <summary>The daily reward is treated as a kind of chest, because it contains the same cards as the chests.</summary>
    public static readonly ChestKind Kind = new("daily_Reward", "Panel_daily_Reward", "جایزهٔ روزانه", SpriteNamePrefix: "") { HeartsPerCard = 1 };

    private static readonly int[] hamlei_new_arr = [17, 27, 49];
    private static readonly int[] defaei_new_arr = [18, 21, 30, 37, 39, 40, 42, 48, 50];
    private static readonly int[] shodi_new_arr = [15, 28, 38, 46, 47];

    /// <summary>Returns ten card codes in random order. The daily reward uses only the first nine, because its window has space for nine cards.</summary>
    public static int[] PickRandomCardCodes(RandomStream random, int wonLevelCount)
    {
        const int Coins = RewardCardPicker.CoinsCardCode, Hearts = RewardCardPicker.HeartsCardCode;
        int[] codes =
        [
            .. hamlei_new_arr, Coins, Coins, wonLevelCount >= RewardCardPicker.MinWonLevelsForHeartCards ? Hearts : Coins,
            random.PickItem(defaei_new_arr), random.PickItem(shodi_new_arr), Coins, Hearts,
        ];
        random.Shuffle(codes);
        return codes;
    }

    public static Reward[] PickRandomRewards(
        RandomStream random, int wonLevelCount) => [
            .. PickRandomCardCodes(random, wonLevelCount).Take(CardCount).Select(cardCode => CreateReward(cardCode, random, wonLevelCount))];

    /// <summary>Creates the reward for a card. A booster that the player can't use yet is replaced by one that is always available.</summary>
    private static Reward CreateReward(int cardCode, RandomStream random, int wonLevelCount)
    {
        var card = Reward.FromCardCode(cardCode, Kind);
        if (cardCode == RewardCardPicker.CoinsCardCode)
        {
            return random.NextInRange(0, 3) == 0
                ? card with { Amount = 25, SpriteName = "coins_pile_1" }
                : card with { Amount = 50, SpriteName = "coins_pile_2" };
        }
        return card.Booster is { } booster && wonLevelCount < Boosters.GetBooster(booster).RequiredLevel
            ? Reward.FromCardCode(RewardCardPicker.BoosterCardCodes[0], Kind)
            : card;
    }
}
