namespace Tarnvik.Forge;

/// <summary>Checks that objects appear in the right levels and often enough, and that boards and goals aren't repeated too soon.</summary>
internal static class LevelOrderChecker
{
    public const int MapLevelCount = 800;

    public const int MinLevelsBetweenSameBoards = 60;

    private static readonly Dictionary<string, int> firstLevelOfFeature = new()
    {
        ["sugar"] = 3, ["cherry"] = 8, ["jelly"] = 11, ["biscuit"] = 13, ["wire"] = 17, ["iron"] = 21, ["pistachio"] = 23, ["chocolate"] = 25,
        ["liquorice"] = 28, ["clock"] = 31, ["baklava"] = 33, ["marshmallow"] = 35, ["boards"] = 40, ["nougat"] = 41, ["vase"] = 53,
        ["teleports"] = 65, ["rose"] = 76, ["starpost"] = 90, ["jamshelf"] = 101, ["cover_1"] = 117, ["bomb"] = 129, ["bird"] = 143,
        ["cupboard"] = 154, ["walls"] = 167, ["snail"] = 179, ["fruit chute"] = 191, ["strongbox"] = 201, ["generous chute"] = 220,
        ["samovar"] = 236, ["strawblind"] = 253, ["salver"] = 270, ["letterbox"] = 287, ["lantern"] = 301, ["wind"] = 319, ["rising"] = 336,
        ["leaf"] = 355, ["kites"] = 373, ["turtle"] = 390, ["carousel"] = 401, ["loaf"] = 417, ["nest"] = 434, ["cover_2"] = 450,
        ["hourglass"] = 469, ["stubborn chute"] = 486, ["conveyor"] = 517, ["cat"] = 532, ["cage"] = 567, ["leatherblind"] = 587, ["comb"] = 601,
        ["pot"] = 616, ["suntile"] = 632, ["cover_3"] = 666, ["gate"] = 684, ["puffs"] = 701, ["ordertray"] = 716, ["nested cloths"] = 744,
        ["oneway"] = 761, ["feast"] = 781,
    };

    /// <summary>
    /// Returns the largest allowed gap between two levels with the same feature, such as chocolate. Later in the game, more features take turns, so the gap may
    /// be larger.
    /// </summary>
    private static int GetMaxLevelsBetweenSameFeature(int level) => level <= 400 ? 60 : 90;

    /// <param name="levels">The levels in ascending order. Some may be missing.</param>
    public static IEnumerable<string> FindProblems(IReadOnlyList<LevelData> levels) =>
        [.. FindFeatureOrderProblems(levels), .. FindRepeatedBoardShapes(levels), .. FindRepeatedGoals(levels),
            .. CollectableShortageChecker.FindRangesWithTooFewCollectables(levels)];

    private static IEnumerable<string> FindFeatureOrderProblems(IReadOnlyList<LevelData> levels)
    {
        var lastLevelOfFeature = new Dictionary<string, int>();
        foreach (var level in levels)
        {
            var (number, featureNames) = (level.levelNum, LevelContentInspector.GetFeatureNames(level));
            foreach (var (featureName, firstLevel) in firstLevelOfFeature)
            {
                if (number < firstLevel && featureNames.Contains(featureName)) yield return $"{number}: {featureName} appears before level {firstLevel}";
                else if (number == firstLevel && !featureNames.Contains(featureName)) yield return $"{number}: {featureName} should first appear here";
                if (featureNames.Contains(featureName)) lastLevelOfFeature[featureName] = number;
                else if (lastLevelOfFeature.TryGetValue(featureName, out var last) && number - last >= GetMaxLevelsBetweenSameFeature(number)
                    && lastLevelOfFeature.Remove(featureName))
                    yield return $"{number}: no {featureName} since level {last}";
            }
        }
    }

    private static IEnumerable<string> FindRepeatedBoardShapes(IReadOnlyList<LevelData> levels)
    {
        var lastLevelOfShape = new Dictionary<string, int>();
        foreach (var level in levels)
        {
            foreach (var shapeKey in level.fields.Select(LevelContentInspector.GetBoardShapeKey).Distinct())
            {
                if (lastLevelOfShape.TryGetValue(shapeKey, out var previousLevel) && level.levelNum - previousLevel < MinLevelsBetweenSameBoards)
                {
                    yield return $"{level.levelNum}: has the same board as level {previousLevel}";
                }
                lastLevelOfShape[shapeKey] = level.levelNum;
            }
        }
    }

    /// <summary>
    /// Finds levels with the same kinds of goals as the level before. The first 40 levels are exempt. So are riddles (levels with a prepared solution), because
    /// their boards are very different.
    /// </summary>
    private static IEnumerable<string> FindRepeatedGoals(IReadOnlyList<LevelData> levels) =>
        from pair in levels.Zip(levels.Skip(1))
        where pair.Second.levelNum == pair.First.levelNum + 1 && pair.First.levelNum >= 40
        where !LevelDifficultyPlan.HasPreparedSolution(pair.First.levelNum) && !LevelDifficultyPlan.HasPreparedSolution(pair.Second.levelNum)
        where LevelContentInspector.GetGoalNames(pair.First).ToHashSet().SetEquals(LevelContentInspector.GetGoalNames(pair.Second))
        select $"{pair.Second.levelNum}: has the same goals as the level before";
}
