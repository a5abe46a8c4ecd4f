namespace Tarnvik.Forge;

/// <summary>
/// Defines what share of games players should win in each level. Levels with a skull on the map are hard, and the first level of each chapter is easy.
/// </summary>
internal static class LevelDifficultyPlan
{
    private static readonly int[] chapterOpeningLevels =
    [
        41, 53, 65, 76, 90, 101, 117, 129, 143, 154, 167, 179, 191, 201, 220, 236, 253, 270, 287, 301, 319, 336, 355, 373, 390, 401, 417, 434, 450, 469, 486,
        501, 517, 532, 550, 567, 587, 601, 616, 632, 649, 666, 684, 701, 716, 727, 744, 761, 781,
    ];

    private static readonly int[] levelsWithPreparedSolution = [136, 172, 210, 250, 289, 327, 366, 406, 443, 483, 523, 561, 598, 635, 673, 712, 750];

    /// <summary>
    /// True for the first level of each chapter, and for the first riddle (a level whose prepared solution the player must find). Both introduce something new,
    /// so they should be easy.
    /// </summary>
    public static bool IsChapterOpeningLevel(int levelNumber) =>
        levelNumber == levelsWithPreparedSolution[0] || Array.IndexOf(chapterOpeningLevels, levelNumber) >= 0;

    /// <summary>Returns the number of the chapter to which a level belongs. 0 for the first forty levels, which aren't in a chapter.</summary>
    public static int GetChapter(int levelNumber) => chapterOpeningLevels.Count(first => first <= levelNumber);

    public static int GetChapterLength(int chapter) =>
        (chapter < chapterOpeningLevels.Length ? chapterOpeningLevels[chapter] : LevelOrderChecker.MapLevelCount + 1) - chapterOpeningLevels[chapter - 1];

    /// <summary>True for riddles: levels with a prepared solution, whose number of moves must not be changed.</summary>
    public static bool HasPreparedSolution(int levelNumber) => Array.IndexOf(levelsWithPreparedSolution, levelNumber) >= 0;

    /// <summary>True if this is one of the levels that players replay with fewer moves after they have won all levels.</summary>
    public static bool HasFewerMovesOnReplay(LevelData levelData) => levelData.levelNum is >= 50 and <= 720 && levelData.limitType == LIMIT.MOVES;

    public static int GetDifficultyCategory(int levelNumber) =>
        LevelManager.darajeLevelMatris.ElementAtOrDefault(levelNumber) is (1 or 2 or 3 or 9) and var mark ? mark : 0;

    /// <summary>The target win rates of levels that are easier than others of their difficulty category.</summary>
    private static readonly Dictionary<int, float> targetWinRateOverrides = new()
    {
        // Players should win half of the games in level 43. This is the first very hard level, so it should be a little easier than later ones.
        [43] = 0.5f,
        // These levels have higher target win rates than similar levels elsewhere, because this part of the map should be relaxing.
        [341] = 0.65f, [342] = 0.75f, [343] = 0.75f, [346] = 0.5f, [352] = 0.75f, [353] = 0.65f, [354] = 0.5f,
        [364] = 0.85f, [371] = 0.85f, [378] = 0.85f, [383] = 0.85f,
        // These are the last levels of large parts of the map. They should be a little easier than ordinary levels, whose target win rate is 0.8.
        [100] = 0.85f, [600] = 0.85f, [700] = 0.85f,
    };

    /// <summary>
    /// True for the first levels. Their number of moves or seconds is calculated from games of a simulated beginner, who makes more mistakes than the usual
    /// simulated player.
    /// </summary>
    public static bool IsBeginnerLevel(int levelNumber) => levelNumber <= 30;

    /// <summary>Returns the share of games that players should win. In most levels, the limit of moves or seconds is chosen to reach this share.</summary>
    public static float GetTargetWinRate(LevelData levelData)
    {
        var levelNumber = levelData.levelNum;
        if (IsBeginnerLevel(levelNumber)) return GetBeginnerTargetWinRate(levelNumber);
        if (IsChapterOpeningLevel(levelNumber)) return 0.95f;
        return targetWinRateOverrides.TryGetValue(levelNumber, out var winRate) ? winRate : GetDifficultyCategory(levelNumber) switch
        {
            9 => 0.85f,
            1 => 0.65f,
            2 => 0.5f,
            3 => 0.38f,
            _ => GetDefaultTargetWinRate(levelNumber, levelData.limitType == LIMIT.TIME),
        };
    }

    /// <summary>Returns the target win rate of a level without a difficulty category.</summary>
    private static float GetDefaultTargetWinRate(int levelNumber, bool isTimeLimited)
    {
        // The level after a very hard one is easy.
        if (GetDifficultyCategory(levelNumber - 1) == 3) return 0.92f;
        // Levels with a time limit may be lost more often in the simulation, because most real players are faster than the simulated one.
        if (isTimeLimited) return 0.7f;
        // The level before a very hard one is a little harder than usual.
        return GetDifficultyCategory(levelNumber + 1) == 3 ? 0.75f : 0.8f;
    }

    /// <summary>
    /// Returns the share of games that a beginner should win. Nobody should lose level 1, and hardly anybody should lose a level before the first hard one.
    /// </summary>
    private static float GetBeginnerTargetWinRate(int levelNumber) => (levelNumber, GetDifficultyCategory(levelNumber)) switch
    {
        (1, _) => 1,
        ( < 10, _) => 0.97f,
        ( <= 20, 9) => 0.9f,
        ( <= 20, 0) => 0.8f,
        ( <= 20, _) => 0.65f,
        (_, 9) => 0.8f,
        (_, 0) => 0.7f,
        _ => 0.6f,
    };

    public static float GetTargetTwoStarRate(int levelNumber) =>
        // In the first levels, every win should earn two stars, even a quick one with few points. Such quick wins are common, because players often start with
        // a gift of special pieces.
        IsBeginnerLevel(levelNumber) ? 1 : 0.5f;

    public static float GetTargetThreeStarRate(int levelNumber) => IsBeginnerLevel(levelNumber) ? 0.75f : 1 / 3f;

    public static string GetDifficultyCategoryName(int levelNumber) =>
        GetDifficultyCategory(levelNumber) switch { 9 => "crown", 1 => "knot", 2 => "climb", 3 => "summit", _ => "quiet" };
}
