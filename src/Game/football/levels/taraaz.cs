/*
 * Builds a level's plan: its time figure and one defence pattern per goal. CreateLevelPlan takes
 * levels up to 20 from the table. For later ones it gets the goal count from marahel_mgr and lets
 * generat_tarkibHA draw the patterns, which get harder with the level.
 */
namespace Tarnvik.Football;

/// <summary>Creates the plans of the football levels. The first 20 come from a table, and all others are generated.</summary>
public static class taraaz
{
    private const int FreeKick = FootballLevelPlan.FreeKickDefencePattern, raand_numberZarbeAzad = 1;

    /// <summary>
    /// Entry n - 1 holds level n, so the order matters. After the first two numbers come the
    /// defence patterns in the order of the goals.
    /// </summary>
    private static readonly FootballLevelPlan[] firstLevels =
    [
        new(1, 90, 1, 9), new(2, 63, 3, FreeKick, 4), new(3, 62, 5, FreeKick, FreeKick, 6), new(4, 46, 7, FreeKick, 8), new(5, 53, 9, FreeKick, FreeKick, 10),
        new(6, 67, 6, 3, 4), new(7, 48, 7, FreeKick, 5, FreeKick, 3), new(8, 39, 8, FreeKick, FreeKick, 4), new(9, 38, 9, FreeKick, FreeKick, 6),
        new(10, 29, 10, FreeKick, 7),
        new(11, 46, 11, 5, FreeKick, FreeKick, 8), new(12, 34, 12, FreeKick, FreeKick, 4), new(13, 35, 13, FreeKick, FreeKick, 6), new(14, 30, 14, FreeKick, 9),
        new(15, 46, 15, FreeKick, 11, FreeKick, 10),
        new(16, 36, 16, FreeKick, FreeKick, 12), new(17, 29, 17, FreeKick, 10), new(18, 37, 18, FreeKick, FreeKick, 8), new(19, 36, 19, FreeKick, FreeKick, 13),
        new(20, 48, 20, 12, FreeKick, FreeKick, 17),
    ];

    private static readonly int[] marhaleBazi_forMinTarkib = [20, 30, 40, 60, 80, 100, 120, 140, 180, 220, 300, 400, 500];
    /// <summary>
    /// Indexed by difficulty step plus 0 to 2. The highest step is 1 + 13 boundaries = 14, so the
    /// last index used is 16, the end of this array. A new boundary needs a new entry here.
    /// </summary>
    private static readonly int[] tarkibHa_GN = [0, 110, 120, 130, 140, 210, 220, 230, 240, 310, 320, 330, 340, 410, 420, 430, 440];

    /// <param name="firstLevelWithRandomDifficulty">The first level in which the defence is sometimes easier, at random.</param>
    public static FootballLevelPlan CreateLevelPlan(int level, int firstLevelWithRandomDifficulty, RandomStream random)
    {
        if (level <= firstLevels.Length) return generat_1to20(level);
        // Add one goal to the base number, because a level with a single goal would be over too soon.
        var goalCount = 1 + marahel_mgr.minGoal_marhale(level);
        // Level 23 has base 2, so goalCount is 3 and the second argument is 8 + 27 = 35.
        return new(level, 8 + 9 * goalCount, generat_tarkibHA(level, goalCount, level >= firstLevelWithRandomDifficulty, random));
    }

    /// <summary>
    /// Levels below 1 get the plan of level 1. Levels above 20 are outside the table, so callers
    /// must check first.
    /// </summary>
    public static FootballLevelPlan generat_1to20(int level) => firstLevels[Math.Max(level, 1) - 1];

    public static int[] generat_tarkibHA(int level, int goalCount, bool isVaried, RandomStream random)
    {
        var difficultyStep = 1 + marhaleBazi_forMinTarkib.Count(boundary => level >= boundary);
        // The upper bound is exclusive: step 5 becomes 2, 3, 4 or 5. Max keeps low steps from
        // falling under 1.
        if (isVaried) difficultyStep = Math.Max(1, random.NextInRange(difficultyStep - 3, difficultyStep + 1));
        List<int> patterns = [];
        // Draws until all patterns differ. Three bases with four endings give 12 patterns, so
        // goalCount must not exceed 12.
        while (patterns.Count < goalCount)
        {
            var pattern = tarkibHa_GN[difficultyStep + random.NextInRange(0, 3)] + random.NextInRange(1, 5);
            if (!patterns.Contains(pattern)) patterns.Add(pattern);
        }
        // Leaves out the first and last goal. Four goals give indexes 1 and 2, of which one
        // becomes a free kick, while two goals give none.
        int[] middleGoals = [.. Enumerable.Range(1, Math.Max(0, goalCount - 2))];
        random.Shuffle(middleGoals);
        foreach (var goal in middleGoals.Take(raand_numberZarbeAzad)) patterns[goal] = FreeKick;
        return [.. patterns];
    }
}
