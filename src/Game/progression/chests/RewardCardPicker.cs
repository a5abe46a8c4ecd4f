namespace Tarnvik.Progression;

/// <summary>Chooses the cards in a chest. Each card has a code: 2500 for coins, 3500 for hearts, and any other number for a booster.</summary>
public static class RewardCardPicker
{
    public const int CoinsCardCode = 2500, HeartsCardCode = 3500;

    /// <summary>Chests can contain hearts once the player has won this number of levels.</summary>
    public const int MinWonLevelsForHeartCards = 22;

    public static readonly int[] BoosterCardCodes = [1, 3, 4, 5, 6, 7, 8];

    public static int[] DrawCardCodes(RandomStream random, int wonLevelCount)
    {
        int[] codes = [random.PickItem(BoosterCardCodes), CoinsCardCode,
            random.NextInRange(0, 2) == 0 ? random.PickItem(BoosterCardCodes) : wonLevelCount >= MinWonLevelsForHeartCards ? HeartsCardCode : CoinsCardCode];
        random.Shuffle(codes);
        return codes;
    }
}
