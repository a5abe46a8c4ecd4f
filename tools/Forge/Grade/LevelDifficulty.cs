namespace Tarnvik.Forge;

/// <summary>How a level has to feel by the mark that the map shows on it.</summary>
internal static class LevelDifficulty
{
    private static readonly int[] chapterOpeningLevels =
    [
        41, 53, 65, 76, 90, 101, 117, 129, 143, 154, 167, 179, 191, 201, 220, 236, 253, 270, 287, 301, 319, 336, 355, 373, 390, 401, 417, 434, 450, 469, 486,
        501, 517, 532, 550, 567, 587, 601, 616, 632, 649, 666, 684, 701, 716, 727, 744, 761, 781,
    ];

    private static readonly int[] riddleLevels = [136, 172, 210, 250, 289, 327, 366, 406, 443, 483, 523, 561, 598, 635, 673, 712, 750];

    /// <summary>The first level of a chapter shows its new thing, as the first riddle does, and almost everybody wins it.</summary>
    public static bool IsChapterOpeningLevel(int levelNumber) => levelNumber == riddleLevels[0] || Array.IndexOf(chapterOpeningLevels, levelNumber) >= 0;

    /// <summary>Chapters are counted by their openings; the first forty levels belong to none.</summary>
    public static int GetChapter(int levelNumber) => chapterOpeningLevels.Count(first => first <= levelNumber);

    public static int GetChapterLength(int chapter) => (chapter < chapterOpeningLevels.Length ? chapterOpeningLevels[chapter] : LevelOrderReview.MapLevelCount + 1) - chapterOpeningLevels[chapter - 1];

    /// <summary>A riddle is made for its few moves: its limit is part of it.</summary>
    public static bool IsRiddleLevel(int levelNumber) => Array.IndexOf(riddleLevels, levelNumber) >= 0;

    /// <summary>Who has finished the road plays these levels again with fewer moves.</summary>
    public static bool IsReplayedWithFewerMoves(LevelData levelData) => levelData.levelNum is >= 50 and <= 720 && levelData.limitType == LIMIT.MOVES;

    public static int GetDifficultyMark(int levelNumber) => LevelManager.darajeLevelMatris.ElementAtOrDefault(levelNumber) is (1 or 2 or 3 or 9) and var mark ? mark : 0;

    /// <summary>
    /// Those that don't feel as their mark looks: the first cliff comes before a player is ready for it, the balloons float calmly through
    /// the desert, and some feasts aren't announced by the map: the landmarks between the vineyard and the tortoises, and the ends of three lands.
    /// </summary>
    private static readonly Dictionary<int, float> targetWinRateOverrides = new()
    {
        [43] = 0.5f,
        [341] = 0.65f, [342] = 0.75f, [343] = 0.75f, [346] = 0.5f, [352] = 0.75f, [353] = 0.65f, [354] = 0.5f,
        [364] = 0.85f, [371] = 0.85f, [378] = 0.85f, [383] = 0.85f,
        [100] = 0.85f, [600] = 0.85f, [700] = 0.85f,
    };

    /// <summary>Who has just begun sees less than the player of the forge. These levels are for them: a beginner sets their limits.</summary>
    public static bool IsBeginnerLevel(int levelNumber) => levelNumber <= 30;

    /// <summary>The share of games that are won by the player who sets the limit.</summary>
    public static float GetTargetWinRate(LevelData levelData)
    {
        var levelNumber = levelData.levelNum;
        if (IsBeginnerLevel(levelNumber)) return GetBeginnerTargetWinRate(levelNumber);
        if (IsChapterOpeningLevel(levelNumber)) return 0.95f;
        return targetWinRateOverrides.TryGetValue(levelNumber, out var winRate) ? winRate : GetDifficultyMark(levelNumber) switch
        {
            9 => 0.85f,
            1 => 0.65f,
            2 => 0.5f,
            3 => 0.38f,
            _ => GetTargetWinRateWithoutMark(levelNumber, levelData.limitType == LIMIT.TIME),
        };
    }

    /// <summary>The road breathes in before a summit, and out after it. Against the clock slow hands are measured: others win more.</summary>
    private static float GetTargetWinRateWithoutMark(int levelNumber, bool isTimeLimited)
    {
        if (GetDifficultyMark(levelNumber - 1) == 3) return 0.92f;
        if (isTimeLimited) return 0.7f;
        return GetDifficultyMark(levelNumber + 1) == 3 ? 0.75f : 0.8f;
    }

    /// <summary>Nobody loses the first level, and hardly anybody one before the first skull.</summary>
    private static float GetBeginnerTargetWinRate(int levelNumber) => (levelNumber, GetDifficultyMark(levelNumber)) switch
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

    /// <summary>
    /// The share of wins that bring the second star. Who wins soon has had few moves to make points in: in the first levels, where a gift
    /// often decides, that must not cost anybody a star.
    /// </summary>
    public static float GetTargetTwoStarRate(int levelNumber) => IsBeginnerLevel(levelNumber) ? 1 : 0.5f;

    public static float GetTargetThreeStarRate(int levelNumber) => IsBeginnerLevel(levelNumber) ? 0.75f : 1 / 3f;

    public static string GetDifficultyMarkName(int levelNumber) => GetDifficultyMark(levelNumber) switch { 9 => "crown", 1 => "knot", 2 => "climb", 3 => "summit", _ => "quiet" };
}
