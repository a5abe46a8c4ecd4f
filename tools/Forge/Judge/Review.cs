namespace Tarnvik.Forge;

/// <summary>What keeps one level from being worth playing, as far as numbers can tell.</summary>
internal static class Review
{
    private const int MostGoals = 3;

    /// <summary>
    /// Shorter levels are over before they begin, longer ones drag on. The first levels, and those that only show a new thing, may be brief.
    /// </summary>
    private const int FewestMoves = 12, FewestMovesToShow = 8, MostMoves = 38, FewestSeconds = 40, MostSeconds = 120;

    /// <summary>How far the share of wins may be off in the games that set the limit.</summary>
    private const float MostOff = 0.05f;

    private const float MostShuffles = 0.4f, MostIdle = 0.8f, MostEndless = 0.02f;

    public static IEnumerable<string> Faults(Graded graded) =>
    [
        .. OfDrawing(graded.Level), .. OfLimit(graded), .. OfGames(graded), .. Shade.Find(graded.Level),
        .. Rhythm.OfDrawing(graded.Level), .. Rhythm.OfGames(graded.Level, Measured.Of(graded)),
    ];

    /// <summary>What can be seen without playing.</summary>
    public static IEnumerable<string> OfDrawing(LevelData level)
    {
        var goals = Contents.GoalsOf(level).Count;
        if (goals is 0 or > MostGoals) yield return $"{goals} goals";
        foreach (var goal in level.targets)
        {
            if (Enum.TryParse<SquareTypes>(goal.targetType, out var kind) && !level.fields.Exists(board => Holds(board, kind)))
            {
                yield return $"no {kind} for its goal";
            }
            if (Array.IndexOf(QuickGoals.Colours, goal.targetType) >= level.colorLimit)
            {
                yield return $"{goal.targetType} are not among its colours";
            }
        }
        foreach (var (index, ground) in QuickGame.Prepare(level).Index())
        {
            if (LaidMatch(level, ground) is { } cell) yield return $"board {index + 1}: laid sweets match at {cell}";
        }
    }

    private static bool Holds(FieldData board, SquareTypes kind) =>
        Array.Exists(board.levelSquares, square => square.blocks.Exists(layer => layer.squareType == kind));

    /// <summary>The game would give such sweets other colours before the first move.</summary>
    private static GridPos? LaidMatch(LevelData level, Ground ground)
    {
        var board = new QuickBoard(ground, level, new RandomStream(1), new QuickGoals(level), filled: false);
        foreach (var cell in ground.Cells)
        {
            board.Refresh(cell);
            if (ground.Record(cell).item is { Color: >= 0 } laid) board.Put(cell, QuickBoard.Of(laid.ItemType), laid.Color);
        }
        return board.FindMatches() is [var match, ..] ? ground.PlaceOf(match.Cells[0]) : null;
    }

    private static IEnumerable<string> OfLimit(Graded graded)
    {
        var (level, number) = (graded.Level, graded.Level.levelNum);
        var fewestMoves = Marks.IsOpening(number) || Marks.IsForBeginners(number) ? FewestMovesToShow : FewestMoves;
        var (least, most) = level.limitType == LIMIT.TIME ? (FewestSeconds, MostSeconds) : (fewestMoves, MostMoves);
        if (level.limit < least && !Marks.IsRiddle(number)) yield return "too short";
        if (level.limit > most) yield return "too long";
        if (Marks.ComesAgain(level) && graded.Again < 0.5f) yield return "too hard when it comes again";
        if (Marks.IsForBeginners(number)) yield break;
        var share = Marks.ShareOf(level);
        if (MathF.Abs(graded.Won - share) > MostOff) yield return $"no limit gives {share:0.00}";
    }

    private static IEnumerable<string> OfGames(Graded graded)
    {
        var report = graded.Report;
        // A riddle that is missed drags on, and one that is solved spends its moves on preparing the last.
        var riddle = Marks.IsRiddle(graded.Level.levelNum);
        if (report.IsLuck && !riddle) yield return "luck rules";
        if (report.Shuffles > MostShuffles) yield return "too many shuffles";
        if (report.Idle > MostIdle && !riddle && graded.Level.targets is not [{ targetType: "Stars" }]) yield return "too many idle moves";
        if (report.Endless > MostEndless) yield return "games without an end";
        foreach (var fault in report.Games.Concat(graded.Others.Games).SelectMany(static game => game.Faults).Distinct().Take(3)) yield return fault;
        if (Array.Exists(report.Games, static game => game.Moves == 0)) yield return "games without a single move";
        if (report.SkipsBoard) yield return "a board is left after one move";
    }
}
