namespace Tarnvik.Progression;

/// <summary>
/// Which cards lie in a chest, as numbers: below 1000 a booster by its place in the table of rewards, 2500 coins, 3500 hearts.
/// </summary>
public static class RewardCardCodes
{
    public const int CoinsCode = 2500, HeartsCode = 3500;

    /// <summary>Levels won before a chest may hold hearts.</summary>
    public const int MinLevelForHearts = 22;

    public static readonly int[] BoosterCodes = [1, 3, 4, 5, 6, 7, 8];

    /// <summary>A booster, coins, and one more of the two or, later in the game, hearts.</summary>
    public static int[] DrawCardCodes(RandomStream random, int wonLevelCount)
    {
        int[] codes = [random.PickItem(BoosterCodes), CoinsCode, random.NextInRange(0, 2) == 0 ? random.PickItem(BoosterCodes) : wonLevelCount >= MinLevelForHearts ? HeartsCode : CoinsCode];
        random.Shuffle(codes);
        return codes;
    }
}
