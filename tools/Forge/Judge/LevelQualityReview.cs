namespace Tarnvik.Forge;

/// <summary>Finds problems of a single level, such as a wrong length or too many shuffles.</summary>
internal static class LevelQualityReview
{
    private const int MaxGoalCount = 3;

    /// <summary>
    /// The lowest and highest limits that a level may have. Shorter levels feel unfinished, and longer ones become boring. The first levels, and those that
    /// introduce something new, may be shorter.
    /// </summary>
    private const int MinMoves = 12, MinMovesOfIntroductionLevel = 8, MaxMoves = 38, MinSeconds = 40, MaxSeconds = 120;

    /// <summary>How far the share of won games may differ from the intended one, in the games that were used to determine the limit.</summary>
    private const float MaxWinRateDeviation = 0.05f;

    private const float MaxAverageShuffleCount = 0.4f, MaxNoProgressMoveRate = 0.8f, MaxUndecidedGameRate = 0.02f;

    public static IEnumerable<string> FindProblems(GradedLevel gradedLevel) =>
    [
        .. FindDesignProblems(gradedLevel.Level), .. FindLimitProblems(gradedLevel), .. FindGameProblems(gradedLevel), .. UnreachableCellReview.FindUnreachableCells(gradedLevel.Level),
        .. LevelPacingReview.FindDesignProblems(gradedLevel.Level), .. LevelPacingReview.FindMeasurementProblems(gradedLevel.Level, LevelMeasurements.FromGradedLevel(gradedLevel)),
    ];

    /// <summary>Finds problems that are visible without playing the level.</summary>
    public static IEnumerable<string> FindDesignProblems(LevelData level)
    {
        var goals = LevelContents.GetGoalNames(level).Count;
        if (goals is 0 or > MaxGoalCount) yield return $"{goals} goals";
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind) && !level.fields.Exists(board => HasLayerOfKind(board, kind)))
            {
                yield return $"no {kind} for its goal";
            }
            if (Array.IndexOf(SimulatedGoals.GoalNamesByColour, goal.targetType) >= level.colorLimit)
            {
                yield return $"{goal.targetType} are not among its colours";
            }
        }
        foreach (var (index, layout) in SimulatedLevel.CreateLayouts(level).Index())
        {
            if (FindPresetMatch(level, layout) is { } cell) yield return $"board {index + 1}: laid sweets match at {cell}";
        }
    }

    private static bool HasLayerOfKind(FieldData board, SquareTypes kind) =>
        Array.Exists(board.levelSquares, square => square.blocks.Exists(layer => layer.squareType == kind));

    /// <summary>
    /// Returns the position of prepared sweets that already match at the start, or null. The game would give them other colours before the first move.
    /// </summary>
    private static GridPos? FindPresetMatch(LevelData level, SimulatedBoardLayout layout)
    {
        var board = new SimulatedBoard(layout, level, new RandomStream(1), new SimulatedGoals(level), shouldFill: false);
        foreach (var cell in layout.CellIndexes)
        {
            board.UpdateCellAccess(cell);
            if (layout.GetCellData(cell).item is { Color: >= 0 } presetPiece) board.PutPiece(cell, SimulatedBoard.ToPieceKind(presetPiece.ItemType), presetPiece.Color);
        }
        return board.FindMatches() is [var match, ..] ? layout.GetGridPosition(match.Cells[0]) : null;
    }

    private static IEnumerable<string> FindLimitProblems(GradedLevel gradedLevel)
    {
        var (level, number) = (gradedLevel.Level, gradedLevel.Level.levelNum);
        var fewestMoves = LevelDifficulty.IsChapterOpeningLevel(number) || LevelDifficulty.IsBeginnerLevel(number) ? MinMovesOfIntroductionLevel : MinMoves;
        var (minLimit, maxLimit) = level.limitType == LIMIT.TIME ? (MinSeconds, MaxSeconds) : (fewestMoves, MaxMoves);
        if (level.limit < minLimit && !LevelDifficulty.IsRiddleLevel(number)) yield return "too short";
        if (level.limit > maxLimit) yield return "too long";
        if (LevelDifficulty.IsReplayedWithFewerMoves(level) && gradedLevel.ReplayWinRate < 0.5f) yield return "too hard when it comes again";
        if (LevelDifficulty.IsBeginnerLevel(number)) yield break;
        var targetWinRate = LevelDifficulty.GetTargetWinRate(level);
        if (MathF.Abs(gradedLevel.WinRate - targetWinRate) > MaxWinRateDeviation) yield return $"no limit gives {targetWinRate:0.00}";
    }

    private static IEnumerable<string> FindGameProblems(GradedLevel gradedLevel)
    {
        var statistics = gradedLevel.Statistics;
        // Riddles (levels with a prepared solution) are an exception. After a mistake they can take very long, and in the solution, most moves only prepare the
        // last one.
        var isRiddle = LevelDifficulty.IsRiddleLevel(gradedLevel.Level.levelNum);
        if (statistics.DoesWinDependOnLuck && !isRiddle) yield return "luck rules";
        if (statistics.AverageShuffleCount > MaxAverageShuffleCount) yield return "too many shuffles";
        if (statistics.NoProgressMoveRate > MaxNoProgressMoveRate && !isRiddle && gradedLevel.Level.targets is not [{ targetType: "Stars" }]) yield return "too many idle moves";
        if (statistics.UndecidedGameRate > MaxUndecidedGameRate) yield return "games without an end";
        foreach (var problem in statistics.Games.Concat(gradedLevel.VerificationStatistics.Games).SelectMany(static game => game.GameErrors).Distinct().Take(3)) yield return problem;
        if (Array.Exists(statistics.Games, static game => game.MoveCount == 0)) yield return "games without a single move";
        if (statistics.IsBoardOftenSkipped) yield return "a board is left after one move";
    }
}
