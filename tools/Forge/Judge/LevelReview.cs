namespace Tarnvik.Forge;

/// <summary>What keeps one level from being worth playing, as far as numbers can tell.</summary>
internal static class LevelReview
{
    private const int MaxGoals = 3;

    /// <summary>
    /// Shorter levels are over before they begin, longer ones drag on. The first levels, and those that only show a new thing, may be brief.
    /// </summary>
    private const int MinMoves = 12, MinMovesOfIntroduction = 8, MaxMoves = 38, MinSeconds = 40, MaxSeconds = 120;

    /// <summary>How far the share of wins may be off in the games that set the limit.</summary>
    private const float MaxWinShareError = 0.05f;

    private const float MaxAverageShuffles = 0.4f, MaxIdleMoveShare = 0.8f, MaxEndlessShare = 0.02f;

    public static IEnumerable<string> FindFaults(GradedLevel graded) =>
    [
        .. CheckDesign(graded.Level), .. CheckLimit(graded), .. CheckGames(graded), .. UnreachableCells.FindFaults(graded.Level),
        .. PacingReview.CheckDesign(graded.Level), .. PacingReview.CheckMeasurements(graded.Level, LevelMeasurements.FromGraded(graded)),
    ];

    /// <summary>What can be seen without playing.</summary>
    public static IEnumerable<string> CheckDesign(LevelData level)
    {
        var goals = LevelContents.GoalNamesOf(level).Count;
        if (goals is 0 or > MaxGoals) yield return $"{goals} goals";
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind) && !level.fields.Exists(board => HasLayer(board, kind)))
            {
                yield return $"no {kind} for its goal";
            }
            if (Array.IndexOf(SimulatedGoals.ColourGoalNames, goal.targetType) >= level.colorLimit)
            {
                yield return $"{goal.targetType} are not among its colours";
            }
        }
        foreach (var (index, ground) in SimulatedLevel.CreateLayouts(level).Index())
        {
            if (FindPresetMatch(level, ground) is { } cell) yield return $"board {index + 1}: laid sweets match at {cell}";
        }
    }

    private static bool HasLayer(FieldData board, SquareTypes kind) =>
        Array.Exists(board.levelSquares, square => square.blocks.Exists(layer => layer.squareType == kind));

    /// <summary>The game would give such sweets other colours before the first move.</summary>
    private static GridPos? FindPresetMatch(LevelData level, BoardLayout ground)
    {
        var board = new SimulatedBoard(ground, level, new RandomStream(1), new SimulatedGoals(level), filled: false);
        foreach (var cell in ground.Cells)
        {
            board.UpdateCellAccess(cell);
            if (ground.DataOf(cell).item is { Color: >= 0 } laid) board.PutPiece(cell, SimulatedBoard.ToPieceKind(laid.ItemType), laid.Color);
        }
        return board.FindMatches() is [var match, ..] ? ground.PositionOf(match.Cells[0]) : null;
    }

    private static IEnumerable<string> CheckLimit(GradedLevel graded)
    {
        var (level, number) = (graded.Level, graded.Level.levelNum);
        var fewestMoves = LevelDifficulty.IsChapterOpening(number) || LevelDifficulty.IsForBeginners(number) ? MinMovesOfIntroduction : MinMoves;
        var (least, most) = level.limitType == LIMIT.TIME ? (MinSeconds, MaxSeconds) : (fewestMoves, MaxMoves);
        if (level.limit < least && !LevelDifficulty.IsRiddle(number)) yield return "too short";
        if (level.limit > most) yield return "too long";
        if (LevelDifficulty.IsReplayedWithFewerMoves(level) && graded.ReplayWinShare < 0.5f) yield return "too hard when it comes again";
        if (LevelDifficulty.IsForBeginners(number)) yield break;
        var share = LevelDifficulty.TargetWinShareOf(level);
        if (MathF.Abs(graded.WinShare - share) > MaxWinShareError) yield return $"no limit gives {share:0.00}";
    }

    private static IEnumerable<string> CheckGames(GradedLevel graded)
    {
        var report = graded.Statistics;
        // A riddle that is missed drags on, and one that is solved spends its moves on preparing the last.
        var riddle = LevelDifficulty.IsRiddle(graded.Level.levelNum);
        if (report.DependsOnLuck && !riddle) yield return "luck rules";
        if (report.AverageShuffles > MaxAverageShuffles) yield return "too many shuffles";
        if (report.IdleMoveShare > MaxIdleMoveShare && !riddle && graded.Level.targets is not [{ targetType: "Stars" }]) yield return "too many idle moves";
        if (report.EndlessShare > MaxEndlessShare) yield return "games without an end";
        foreach (var fault in report.Games.Concat(graded.CheckStatistics.Games).SelectMany(static game => game.Faults).Distinct().Take(3)) yield return fault;
        if (Array.Exists(report.Games, static game => game.MoveCount == 0)) yield return "games without a single move";
        if (report.SkipsBoard) yield return "a board is left after one move";
    }
}
