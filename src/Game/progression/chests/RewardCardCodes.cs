namespace Tarnvik.Progression;

/// <summary>
/// Which cards lie in a chest, as numbers: below 1000 a booster by its place in the table of rewards, 2500 coins, 3500 hearts.
/// </summary>
public static class RewardCardCodes
{
    public const int Coins = 2500, Hearts = 3500;

    /// <summary>Levels won before a chest may hold hearts.</summary>
    public const int HeartsFromLevel = 22;

    public static readonly int[] Boosters = [1, 3, 4, 5, 6, 7, 8];

    /// <summary>A booster, coins, and one more of the two or, later in the game, hearts.</summary>
    public static int[] DrawCodes(RandomStream random, int won)
    {
        int[] codes = [random.Pick(Boosters), Coins, random.Range(0, 2) == 0 ? random.Pick(Boosters) : won >= HeartsFromLevel ? Hearts : Coins];
        random.Shuffle(codes);
        return codes;
    }
}
