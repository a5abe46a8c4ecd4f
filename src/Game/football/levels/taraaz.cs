namespace Tarnvik.Football;

/// <summary>The first twenty levels, and the rule for all later ones.</summary>
public static class taraaz
{
    private const int F = FootballLevelPlan.FreeKickPattern, raand_numberZarbeAzad = 1;

    private static readonly FootballLevelPlan[] firstLevels =
    [
        new(1, 90, 1, 9), new(2, 63, 3, F, 4), new(3, 62, 5, F, F, 6), new(4, 46, 7, F, 8), new(5, 53, 9, F, F, 10),
        new(6, 67, 6, 3, 4), new(7, 48, 7, F, 5, F, 3), new(8, 39, 8, F, F, 4), new(9, 38, 9, F, F, 6), new(10, 29, 10, F, 7),
        new(11, 46, 11, 5, F, F, 8), new(12, 34, 12, F, F, 4), new(13, 35, 13, F, F, 6), new(14, 30, 14, F, 9), new(15, 46, 15, F, 11, F, 10),
        new(16, 36, 16, F, F, 12), new(17, 29, 17, F, 10), new(18, 37, 18, F, F, 8), new(19, 36, 19, F, F, 13), new(20, 48, 20, 12, F, F, 17),
    ];

    private static readonly int[] marhaleBazi_forMinTarkib = [20, 30, 40, 60, 80, 100, 120, 140, 180, 220, 300, 400, 500];
    private static readonly int[] tarkibHa_GN = [0, 110, 120, 130, 140, 210, 220, 230, 240, 310, 320, 330, 340, 410, 420, 430, 440];

    /// <param name="lastLevel">From this level on the patterns stop growing harder and vary instead.</param>
    public static FootballLevelPlan CreatePlan(int level, int lastLevel, RandomStream random)
    {
        if (level <= firstLevels.Length) return generat_1to20(level);
        // Two to four: with a single goal a level would be over before its defenders have shown what they can.
        var goals = 1 + marahel_mgr.minGoal_marhale(level);
        return new(level, 8 + 9 * goals, generat_tarkibHA(level, goals, level >= lastLevel, random));
    }

    public static FootballLevelPlan generat_1to20(int level) => firstLevels[Math.Max(level, 1) - 1];

    public static int[] generat_tarkibHA(int level, int goals, bool varies, RandomStream random)
    {
        var step = 1 + marhaleBazi_forMinTarkib.Count(boundary => level >= boundary);
        if (varies) step = Math.Max(1, random.Range(step - 3, step + 1));
        List<int> patterns = [];
        while (patterns.Count < goals)
        {
            var pattern = tarkibHa_GN[step + random.Range(0, 3)] + random.Range(1, 5);
            if (!patterns.Contains(pattern)) patterns.Add(pattern);
        }
        // Never the first goal nor the last.
        int[] between = [.. Enumerable.Range(1, Math.Max(0, goals - 2))];
        random.Shuffle(between);
        foreach (var goal in between.Take(raand_numberZarbeAzad)) patterns[goal] = F;
        return [.. patterns];
    }
}
