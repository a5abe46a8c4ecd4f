namespace Tarnvik.Forge;

/// <summary>Finds problems in a single level, such as too few moves or too many shuffles.</summary>
internal static class LevelQualityChecker
{
    private const int MaxGoalCount = 3;

    /// <summary>
    /// The lowest and highest number of moves or seconds that a level may allow. Shorter levels feel unfinished, and longer ones become boring.
    /// </summary>
    private const int MinMoves = 12, MinMovesOfIntroductionLevel = 8, MaxMoves = 38, MinSeconds = 40, MaxSeconds = 120;

    /// <summary>
    /// The largest allowed difference between a level's win rate and its target. If no move or time limit achieves this, the level itself must be changed.
    /// </summary>
    private const float MaxWinRateDeviation = 0.05f;

    private const float MaxAverageShuffleCount = 0.4f, MaxNoProgressMoveRate = 0.8f, MaxUnfinishedGameRate = 0.02f;

    public static IEnumerable<string> FindProblems(DifficultyGradedLevel gradedLevel) =>
    [
        .. FindDesignProblems(gradedLevel.Level), .. FindMoveOrTimeLimitProblems(gradedLevel), .. FindProblemsInPlayedGames(gradedLevel),
        .. UnreachableCellChecker.FindUnreachableCells(gradedLevel.Level),
        .. LevelPacingChecker.FindDesignProblems(gradedLevel.Level),
        .. LevelPacingChecker.FindProblemsShownByMeasurements(gradedLevel.Level, LevelMeasurements.FromGradedLevel(gradedLevel)),
    ];

    /// <summary>Finds problems that are visible without playing the level.</summary>
    public static IEnumerable<string> FindDesignProblems(LevelData level)
    {
        var goals = LevelContentInspector.GetGoalNames(level).Count;
        if (goals is 0 or > MaxGoalCount) yield return $"{goals} goals";
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind) && !level.fields.Exists(board => HasLayerOfKind(board, kind)))
            {
                yield return $"no {kind}, although it is a goal";
            }
            if (Array.IndexOf(SimulatedGoals.ColourGoalNames, goal.targetType) >= level.colorLimit)
            {
                yield return $"{goal.targetType} are a goal, but the level doesn't have this colour";
            }
        }
        foreach (var (index, layout) in SimulatedLevel.CreateLayouts(level).Index())
        {
            if (FindMatchBeforeFirstMove(level, layout) is { } cell) yield return $"board {index + 1}: prepared sweets already match at {cell}";
        }
    }

    private static bool HasLayerOfKind(FieldData board, SquareTypes kind) =>
        Array.Exists(board.levelSquares, square => square.blocks.Exists(layer => layer.squareType == kind));

    /// <summary>
    /// Finds a mistake in a level file: sweets that already form a match before the first move. Returns one cell of the match, or null if there is none.
    /// </summary>
    private static GridPos? FindMatchBeforeFirstMove(LevelData level, SimulatedBoardLayout layout)
    {
        var board = new SimulatedBoard(layout, level, new RandomStream(1), new SimulatedGoals(level), shouldFill: false);
        foreach (var cell in layout.ExistingCellIndexes)
        {
            board.UpdateWhetherPiecesCanEnterOrLeave(cell);
            if (layout.GetInitialCellContent(cell).item is { Color: >= 0 } presetPiece)
                board.PutPiece(cell, SimulatedBoard.ToPieceKind(presetPiece.ItemType), presetPiece.Color);
        }
        return board.FindMatches() is [var match, ..] ? layout.GetGridPosition(match.Cells[0]) : null;
    }

    private static IEnumerable<string> FindMoveOrTimeLimitProblems(DifficultyGradedLevel gradedLevel)
    {
        var (level, number) = (gradedLevel.Level, gradedLevel.Level.levelNum);
        var fewestMoves = LevelDifficultyPlan.IsChapterOpeningLevel(number) || LevelDifficultyPlan.IsBeginnerLevel(number)
            ? MinMovesOfIntroductionLevel
            : MinMoves;
        var (minLimit, maxLimit) = level.limitType == LIMIT.TIME ? (MinSeconds, MaxSeconds) : (fewestMoves, MaxMoves);
        if (level.limit < minLimit && !LevelDifficultyPlan.HasPreparedSolution(number)) yield return "too short";
        if (level.limit > maxLimit) yield return "too long";
        if (LevelDifficultyPlan.HasFewerMovesOnReplay(level) && gradedLevel.ShareOfWinsWithinReplayMoveLimit < 0.5f)
            yield return "too hard when it is repeated in the cup";
        if (LevelDifficultyPlan.IsBeginnerLevel(number)) yield break;
        var targetWinRate = LevelDifficultyPlan.GetTargetWinRate(level);
        if (MathF.Abs(gradedLevel.WinRate - targetWinRate) > MaxWinRateDeviation)
            yield return $"no limit leads to the intended win rate of {targetWinRate:0.00}";
    }

    private static IEnumerable<string> FindProblemsInPlayedGames(DifficultyGradedLevel gradedLevel)
    {
        var statistics = gradedLevel.Statistics;
        var isRiddle = LevelDifficultyPlan.HasPreparedSolution(gradedLevel.Level.levelNum);
        // Riddles are exempt: a mistake in a riddle can cost very many moves, but this isn't a matter of luck.
        if (statistics.DoesWinDependOnLuck && !isRiddle) yield return "depends too much on luck";
        if (statistics.AverageShuffleCount > MaxAverageShuffleCount) yield return "too many shuffles";
        // Riddles are exempt, because most of their moves only prepare the last one.
        if (statistics.NoProgressMoveRate > MaxNoProgressMoveRate && !isRiddle && gradedLevel.Level.targets is not [{ targetType: "Stars" }])
            yield return "too many moves without progress";
        if (statistics.UnfinishedGameRate > MaxUnfinishedGameRate) yield return "too many endless games";
        foreach (var problem in statistics.Games.Concat(gradedLevel.VerificationStatistics.Games).SelectMany(static game => game.GameErrors).Distinct().Take(3))
            yield return problem;
        if (Array.Exists(statistics.Games, static game => game.MoveCount == 0)) yield return "games without a single move";
        if (statistics.IsBoardOftenWonInOneMove) yield return "a board is often finished after one move";
    }
}
