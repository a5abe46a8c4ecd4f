namespace Tarnvik.Forge;

/// <summary>Finds levels that can be won, but bore, tire or discourage players.</summary>
internal static class LevelPacingChecker
{
    /// <summary>
    /// MaxBoredPlayerRate limits the share of games in which several moves in a row achieve nothing. MaxShareOfLossesFarFromWin limits the share of lost games
    /// in which the player was far from a win.
    /// </summary>
    private const float MaxBoredPlayerRate = 0.25f, MaxShareOfLossesFarFromWin = 0.5f;

    /// <summary>The highest share of games that may be lost to a time bomb, in levels without a difficulty mark on the map.</summary>
    private const float MaxShareOfGamesLostToBombs = 0.05f;

    /// <summary>
    /// The largest allowed difference between the actual and the intended win rate. The actual rate is measured in games that weren't used to calculate the
    /// level's move or time limit.
    /// </summary>
    private const float MaxWinRateDeviation = 0.1f;

    /// <summary>The highest allowed ratio between the actual and the intended loss rate of beginners in the first levels.</summary>
    private const float MaxRatioOfActualToTargetBeginnerLosses = 1.5f;

    /// <summary>
    /// In the first levels, at least this share of the wins must earn two stars. The value is below 1, because a very quick win may not earn enough points.
    /// </summary>
    private const float MinShareOfTwoStarWins = 0.99f;

    /// <summary>The minimum average number of possible moves on a new board, measured on RandomBoardsToTest random boards.</summary>
    private const int MinAveragePossibleMoves = 4, RandomBoardsToTest = 40;

    /// <summary>
    /// The highest number of sweets that a level's goals may require: of one colour, and of all colours together. Collecting more would be boring.
    /// </summary>
    private const int MaxRequiredPiecesOfOneColour = 100, MaxRequiredPiecesOfAllColours = 150;

    /// <summary>Riddles (levels with a prepared solution) must be spread evenly, because they are very different from normal levels.</summary>
    private const int FirstLevelWithRiddles = 100, MinLevelsBetweenRiddles = 35, MaxLevelsBetweenRiddles = 40;

    /// <summary>
    /// The checker looks at groups of levels. At least a tenth of each group must have no obstacles. The first levels are skipped, because most of them teach
    /// something new.
    /// </summary>
    private const int LevelsCheckedTogetherForObstacles = 50, FirstLevelOfObstacleCheck = 41;

    /// <summary>
    /// A board is small if it has at most this many rows and columns. Sweets are larger on small boards and therefore easier on the eyes, so each chapter needs
    /// a small board.
    /// </summary>
    private const int MaxRowsAndColumnsOfSmallBoard = 7;

    public static IEnumerable<string> FindProblems(IReadOnlyList<LevelData> levels, IReadOnlyDictionary<int, LevelMeasurements> measurementsByLevel)
    {
        var levelsToGradeAgain = new List<int>();
        foreach (var level in levels)
        {
            var problems = FindDesignProblems(level);
            if (measurementsByLevel.GetValueOrDefault(level.levelNum) is not { HasAllColumns: true } measurements) levelsToGradeAgain.Add(level.levelNum);
            else problems = problems.Concat(FindProblemsShownByMeasurements(level, measurements));
            foreach (var problem in problems) yield return $"{level.levelNum}: {problem}";
        }
        foreach (var problem in FindBadlySpacedRiddleLevels([.. levels.Select(static level => level.levelNum)])) yield return problem;
        foreach (var problem in FindRangesWithTooManyObstacles(levels).Concat(FindChaptersWithoutSmallBoard(levels))) yield return problem;
        if (levelsToGradeAgain.Count > 0)
            yield return $"{levelsToGradeAgain.Count} levels must be graded again, from {levelsToGradeAgain[0]} to {levelsToGradeAgain[^1]}";
    }

    // ---- problems that can be found without playing

    public static IEnumerable<string> FindDesignProblems(LevelData level)
    {
        var colourGoalCounts = level.targets.Where(static goal => SimulatedGoals.ColourGoalNames.Contains(goal.targetType)).Select(static goal => goal.count)
            .ToArray();
        if (colourGoalCounts.Any(static count => count > MaxRequiredPiecesOfOneColour) || colourGoalCounts.Sum() > MaxRequiredPiecesOfAllColours)
            yield return $"{string.Join(" and ", colourGoalCounts)} sweets to collect";

        // Two kinds of levels need no bomb check. Riddles end before a bomb can explode, and in the first level of a chapter, bombs should only look dangerous.
        var isBombCheckSkipped = LevelDifficultyPlan.HasPreparedSolution(level.levelNum) || LevelDifficultyPlan.IsChapterOpeningLevel(level.levelNum);
        var moves = level.limitType == LIMIT.TIME ? level.limit / LevelDifficultyGrader.SlowPlayerSecondsPerMove : level.limit;
        foreach (var (index, layout) in SimulatedLevel.CreateLayouts(level).Index())
        {
            var board = level.fields[index];
            if (!isBombCheckSkipped && LevelContentInspector.HasTimeBombs(board)
                && Math.Max(board.bombTimer, SimulatedBoard.MinTurnsUntilBombExplodes) >= moves)
            {
                yield return $"board {index + 1}: the moves end before a bomb can explode";
            }
            if (LevelContentInspector.HasNoRefill(board) || LevelDifficultyPlan.HasPreparedSolution(level.levelNum)) continue;
            var averageMoves = GetAveragePossibleMoveCount(level, layout, index);
            if (averageMoves < MinAveragePossibleMoves)
                yield return FormattableString.Invariant($"board {index + 1}: it starts with only {averageMoves:0.0} possible moves");
        }
    }

    private static double GetAveragePossibleMoveCount(LevelData level, SimulatedBoardLayout layout, int boardIndex) =>
        Enumerable.Range(1, RandomBoardsToTest).Average(seed =>
    {
        var goals = new SimulatedGoals(level);
        goals.SetCurrentBoard(boardIndex);
        return new SimulatedBoard(layout, level, new RandomStream((ulong)seed), goals).CountPossibleMoves();
    });

    // ---- problems that the measurements show

    public static IEnumerable<string> FindProblemsShownByMeasurements(LevelData level, LevelMeasurements measurements)
    {
        var (number, targetWinRate) = (level.levelNum, LevelDifficultyPlan.GetTargetWinRate(level));
        if (measurements.BeginnerWinRate is { } beginnerWinRate)
        {
            if (1 - beginnerWinRate > MaxRatioOfActualToTargetBeginnerLosses * (1 - targetWinRate))
                yield return FormattableString.Invariant($"{beginnerWinRate:0.00} of the beginners win instead of {targetWinRate:0.00}");
        }
        else if (MathF.Abs(measurements.VerificationWinRate - targetWinRate) > MaxWinRateDeviation)
        {
            yield return FormattableString.Invariant($"{measurements.VerificationWinRate:0.00} of the games are won instead of {targetWinRate:0.00}");
        }
        if (measurements.TwoStarRate is < MinShareOfTwoStarWins and var twoStarRate)
            yield return FormattableString.Invariant($"{twoStarRate:0.00} of the wins earn at least two stars");
        if (LevelDifficultyPlan.HasPreparedSolution(number)) yield break;
        if (measurements.BoredPlayerRate > MaxBoredPlayerRate)
            yield return FormattableString.Invariant($"{measurements.BoredPlayerRate:0.00} of the games have a long series of useless moves");
        // Almost nobody loses the first level of a chapter, so there are too few lost games to judge.
        if (!LevelDifficultyPlan.IsChapterOpeningLevel(number) && measurements.ShareOfLossesFarFromWin > MaxShareOfLossesFarFromWin)
            yield return FormattableString.Invariant($"{measurements.ShareOfLossesFarFromWin:0.00} of the lost games were far from won");
        if (LevelDifficultyPlan.GetDifficultyCategory(number) == 0 && measurements.ShareOfGamesLostToBombs > MaxShareOfGamesLostToBombs)
            yield return FormattableString.Invariant($"bombs decide {measurements.ShareOfGamesLostToBombs:0.00} of the games");
    }

    private static IEnumerable<string> FindRangesWithTooManyObstacles(IReadOnlyList<LevelData> levels)
    {
        foreach (var levelRange in levels.Where(static level => level.levelNum >= FirstLevelOfObstacleCheck)
            .GroupBy(static level => (level.levelNum - FirstLevelOfObstacleCheck) / LevelsCheckedTogetherForObstacles))
        {
            var obstacleFreeCount = levelRange.Count(
                static level => !LevelDifficultyPlan.HasPreparedSolution(level.levelNum) && !LevelContentInspector.HasObstacles(level));
            if (levelRange.Count() == LevelsCheckedTogetherForObstacles && obstacleFreeCount < LevelsCheckedTogetherForObstacles / 10)
                yield return $"{levelRange.First().levelNum}-{levelRange.Last().levelNum}: {obstacleFreeCount} levels have no obstacles";
        }
    }

    private static IEnumerable<string> FindChaptersWithoutSmallBoard(IReadOnlyList<LevelData> levels) =>
        from chapter in levels.GroupBy(static level => LevelDifficultyPlan.GetChapter(level.levelNum))
        where chapter.Key > 0 && chapter.Count() == LevelDifficultyPlan.GetChapterLength(chapter.Key)
        where !chapter.Any(static level => !LevelDifficultyPlan.HasPreparedSolution(level.levelNum) && level.fields.TrueForAll(IsSmallBoard))
        select $"{chapter.First().levelNum}-{chapter.Last().levelNum}: no small board";

    private static bool IsSmallBoard(FieldData board) => board.maxCols <= MaxRowsAndColumnsOfSmallBoard && board.maxRows <= MaxRowsAndColumnsOfSmallBoard;

    private static IEnumerable<string> FindBadlySpacedRiddleLevels(HashSet<int> existingLevels)
    {
        var previousRiddle = FirstLevelWithRiddles;
        foreach (var riddle in Enumerable.Range(FirstLevelWithRiddles, LevelOrderChecker.MapLevelCount - FirstLevelWithRiddles)
            .Where(LevelDifficultyPlan.HasPreparedSolution))
        {
            var isBadlySpaced = riddle - previousRiddle is < MinLevelsBetweenRiddles or > MaxLevelsBetweenRiddles;
            if (isBadlySpaced && existingLevels.Contains(riddle)) yield return $"{riddle}: a riddle {riddle - previousRiddle} levels after {previousRiddle}";
            previousRiddle = riddle;
        }
    }
}
