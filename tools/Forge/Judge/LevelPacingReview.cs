namespace Tarnvik.Forge;

/// <summary>What wears a player out or stops them, though each level by itself can be won.</summary>
internal static class LevelPacingReview
{
    /// <summary>In so many games, at most, there may be a dead stretch; of the lost ones, so many may have been far from won.</summary>
    private const float MaxUselessStreakRate = 0.25f, MaxFarFromWinLossRate = 0.5f;

    /// <summary>The most quiet games that time bombs may end.</summary>
    private const float MaxBombLossRate = 0.05f;

    /// <summary>How far the share of wins may be off in games that didn't set the limit.</summary>
    private const float MaxWinRateDeviation = 0.1f;

    /// <summary>A beginner may lose so many times the games that they are expected to: where that is none, none.</summary>
    private const float MaxBeginnerLossFactor = 1.5f;

    /// <summary>Of the first levels' wins, so many earn two stars at least. The others are freaks.</summary>
    private const float MinTwoStarRate = 0.99f;

    /// <summary>So many moves are open when a board is first seen, on average of some fillings.</summary>
    private const int MinAveragePossibleMoves = 4, BoardFillingsToAverage = 40;

    /// <summary>Nobody looks forward to more sweets of one colour, or of all that are asked for.</summary>
    private const int MaxPiecesOfOneColour = 100, MaxPiecesOfAllColours = 150;

    /// <summary>Riddles are another game: they come singly, from this level on, so many levels apart.</summary>
    private const int FirstLevelWithRiddles = 100, MinLevelsBetweenRiddles = 35, MaxLevelsBetweenRiddles = 40;

    /// <summary>Of so many levels, one in ten has nothing in the way. The first ones teach something almost each time.</summary>
    private const int LevelsPerObstacleCheck = 50, FirstLevelOfObstacleCheck = 41;

    /// <summary>A board of no more cells either way is seen from close by: its large sweets rest the eyes, once in each chapter.</summary>
    private const int MaxSmallBoardSide = 7;

    public static IEnumerable<string> FindProblems(IReadOnlyList<LevelData> levels, IReadOnlyDictionary<int, LevelMeasurements> measurementsByLevel)
    {
        var levelsToGradeAgain = new List<int>();
        foreach (var level in levels)
        {
            var problems = FindDesignProblems(level);
            if (measurementsByLevel.GetValueOrDefault(level.levelNum) is not { HasAllColumns: true } measurements) levelsToGradeAgain.Add(level.levelNum);
            else problems = problems.Concat(FindMeasurementProblems(level, measurements));
            foreach (var problem in problems) yield return $"{level.levelNum}: {problem}";
        }
        foreach (var problem in FindBadlySpacedRiddles([.. levels.Select(static level => level.levelNum)])) yield return problem;
        foreach (var problem in FindRangesWithTooManyObstacles(levels).Concat(FindChaptersWithoutSmallBoard(levels))) yield return problem;
        if (levelsToGradeAgain.Count > 0) yield return $"{levelsToGradeAgain.Count} levels have to be graded again, from {levelsToGradeAgain[0]} to {levelsToGradeAgain[^1]}";
    }

    // ---- what can be seen without playing

    public static IEnumerable<string> FindDesignProblems(LevelData level)
    {
        var colourGoalCounts = level.targets.Where(static goal => SimulatedGoals.GoalNamesByColour.Contains(goal.targetType)).Select(static goal => goal.count).ToArray();
        if (colourGoalCounts.Any(static count => count > MaxPiecesOfOneColour) || colourGoalCounts.Sum() > MaxPiecesOfAllColours) yield return $"{string.Join(" and ", colourGoalCounts)} sweets to collect";

        // A riddle is over before any bomb is, and where bombs are first met they only look dangerous.
        var isBombCheckSkipped = LevelDifficulty.IsRiddleLevel(level.levelNum) || LevelDifficulty.IsChapterOpeningLevel(level.levelNum);
        var moves = level.limitType == LIMIT.TIME ? level.limit / LevelGrader.SlowPlayerSecondsPerMove : level.limit;
        foreach (var (index, layout) in SimulatedLevel.CreateLayouts(level).Index())
        {
            var board = level.fields[index];
            if (!isBombCheckSkipped && LevelContents.HasTimeBombs(board) && Math.Max(board.bombTimer, SimulatedBoard.MinBombTurns) >= moves)
            {
                yield return $"board {index + 1}: the moves run out before its bombs do";
            }
            if (LevelContents.HasNoRefill(board) || LevelDifficulty.IsRiddleLevel(level.levelNum)) continue;
            var averageMoves = GetAveragePossibleMoveCount(level, layout, index);
            if (averageMoves < MinAveragePossibleMoves) yield return FormattableString.Invariant($"board {index + 1}: it begins with {averageMoves:0.0} open moves");
        }
    }

    private static double GetAveragePossibleMoveCount(LevelData level, SimulatedBoardLayout layout, int boardIndex) => Enumerable.Range(1, BoardFillingsToAverage).Average(seed =>
    {
        var goals = new SimulatedGoals(level);
        goals.StartBoard(boardIndex);
        return new SimulatedBoard(layout, level, new RandomStream((ulong)seed), goals).CountPossibleMoves();
    });

    // ---- what games tell

    public static IEnumerable<string> FindMeasurementProblems(LevelData level, LevelMeasurements measurements)
    {
        var (number, targetWinRate) = (level.levelNum, LevelDifficulty.GetTargetWinRate(level));
        if (measurements.BeginnerWinRate is { } beginnerWinRate)
        {
            if (1 - beginnerWinRate > MaxBeginnerLossFactor * (1 - targetWinRate)) yield return FormattableString.Invariant($"{beginnerWinRate:0.00} of the beginners win, not {targetWinRate:0.00}");
        }
        else if (MathF.Abs(measurements.VerificationWinRate - targetWinRate) > MaxWinRateDeviation)
        {
            yield return FormattableString.Invariant($"{measurements.VerificationWinRate:0.00} of the games are won, not {targetWinRate:0.00}");
        }
        if (measurements.TwoStarRate is < MinTwoStarRate and var twoStarRate) yield return FormattableString.Invariant($"{twoStarRate:0.00} of the wins earn two stars");
        if (LevelDifficulty.IsRiddleLevel(number)) yield break;
        if (measurements.UselessStreakRate > MaxUselessStreakRate) yield return FormattableString.Invariant($"{measurements.UselessStreakRate:0.00} of the games hold a dead stretch");
        // Hardly anybody loses an opening.
        if (!LevelDifficulty.IsChapterOpeningLevel(number) && measurements.FarFromWinLossRate > MaxFarFromWinLossRate) yield return FormattableString.Invariant($"{measurements.FarFromWinLossRate:0.00} of the lost games were far from won");
        if (LevelDifficulty.GetDifficultyMark(number) == 0 && measurements.BombLossRate > MaxBombLossRate) yield return FormattableString.Invariant($"bombs end {measurements.BombLossRate:0.00} of the games");
    }

    private static IEnumerable<string> FindRangesWithTooManyObstacles(IReadOnlyList<LevelData> levels)
    {
        foreach (var levelRange in levels.Where(static level => level.levelNum >= FirstLevelOfObstacleCheck).GroupBy(static level => (level.levelNum - FirstLevelOfObstacleCheck) / LevelsPerObstacleCheck))
        {
            var obstacleFreeCount = levelRange.Count(static level => !LevelDifficulty.IsRiddleLevel(level.levelNum) && !LevelContents.HasObstacles(level));
            if (levelRange.Count() == LevelsPerObstacleCheck && obstacleFreeCount < LevelsPerObstacleCheck / 10)
                yield return $"{levelRange.First().levelNum}-{levelRange.Last().levelNum}: {obstacleFreeCount} levels have nothing in the way";
        }
    }

    private static IEnumerable<string> FindChaptersWithoutSmallBoard(IReadOnlyList<LevelData> levels) =>
        from chapter in levels.GroupBy(static level => LevelDifficulty.GetChapter(level.levelNum))
        where chapter.Key > 0 && chapter.Count() == LevelDifficulty.GetChapterLength(chapter.Key)
        where !chapter.Any(static level => !LevelDifficulty.IsRiddleLevel(level.levelNum) && level.fields.TrueForAll(IsSmallBoard))
        select $"{chapter.First().levelNum}-{chapter.Last().levelNum}: no board of large sweets";

    private static bool IsSmallBoard(FieldData board) => board.maxCols <= MaxSmallBoardSide && board.maxRows <= MaxSmallBoardSide;

    private static IEnumerable<string> FindBadlySpacedRiddles(HashSet<int> existingLevels)
    {
        var previousRiddle = FirstLevelWithRiddles;
        foreach (var riddle in Enumerable.Range(FirstLevelWithRiddles, LevelOrderReview.MapLevelCount - FirstLevelWithRiddles).Where(LevelDifficulty.IsRiddleLevel))
        {
            var isBadlySpaced = riddle - previousRiddle is < MinLevelsBetweenRiddles or > MaxLevelsBetweenRiddles;
            if (isBadlySpaced && existingLevels.Contains(riddle)) yield return $"{riddle}: a riddle {riddle - previousRiddle} levels after {previousRiddle}";
            previousRiddle = riddle;
        }
    }
}
