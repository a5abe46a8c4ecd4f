namespace Tarnvik.Forge;

/// <summary>What wears a player out or stops them, though each level by itself can be won.</summary>
internal static class PacingReview
{
    /// <summary>In so many games, at most, there may be a dead stretch; of the lost ones, so many may have been far from won.</summary>
    private const float MaxDeadStretchShare = 0.25f, MaxFarLossShare = 0.5f;

    /// <summary>The most quiet games that time bombs may end.</summary>
    private const float MaxBombLossShare = 0.05f;

    /// <summary>How far the share of wins may be off in games that didn't set the limit.</summary>
    private const float MaxWinShareError = 0.1f;

    /// <summary>A beginner may lose so many times the games that they are expected to: where that is none, none.</summary>
    private const float MaxBeginnerLossFactor = 1.5f;

    /// <summary>Of the first levels' wins, so many earn two stars at least. The others are freaks.</summary>
    private const float MinTwoStarShare = 0.99f;

    /// <summary>So many moves are open when a board is first seen, on average of some fillings.</summary>
    private const int MinOpenMoves = 4, SampleFillings = 40;

    /// <summary>Nobody looks forward to more sweets of one colour, or of all that are asked for.</summary>
    private const int MaxPiecesOfOneColour = 100, MaxPiecesOfAllColours = 150;

    /// <summary>Riddles are another game: they come singly, from this level on, so many levels apart.</summary>
    private const int FirstLevelWithRiddles = 100, MinLevelsBetweenRiddles = 35, MaxLevelsBetweenRiddles = 40;

    /// <summary>Of so many levels, one in ten has nothing in the way. The first ones teach something almost each time.</summary>
    private const int LevelsPerRestCheck = 50, FirstLevelWithRests = 41;

    /// <summary>A board of no more cells either way is seen from close by: its large sweets rest the eyes, once in each chapter.</summary>
    private const int MaxSmallBoardSide = 7;

    public static IEnumerable<string> FindFaults(IReadOnlyList<LevelData> levels, IReadOnlyDictionary<int, LevelMeasurements> table)
    {
        var old = new List<int>();
        foreach (var level in levels)
        {
            var faults = CheckDesign(level);
            if (table.GetValueOrDefault(level.levelNum) is not { IsComplete: true } games) old.Add(level.levelNum);
            else faults = faults.Concat(CheckMeasurements(level, games));
            foreach (var fault in faults) yield return $"{level.levelNum}: {fault}";
        }
        foreach (var fault in CheckRiddleSpacing([.. levels.Select(static level => level.levelNum)])) yield return fault;
        foreach (var fault in CheckUnobstructedLevels(levels).Concat(CheckSmallBoards(levels))) yield return fault;
        if (old.Count > 0) yield return $"{old.Count} levels have to be graded again, from {old[0]} to {old[^1]}";
    }

    // ---- what can be seen without playing

    public static IEnumerable<string> CheckDesign(LevelData level)
    {
        var colours = level.targets.Where(static goal => SimulatedGoals.ColourGoalNames.Contains(goal.targetType)).Select(static goal => goal.count).ToArray();
        if (colours.Any(static count => count > MaxPiecesOfOneColour) || colours.Sum() > MaxPiecesOfAllColours) yield return $"{string.Join(" and ", colours)} sweets to collect";

        // A riddle is over before any bomb is, and where bombs are first met they only look dangerous.
        var isHarmless = LevelDifficulty.IsRiddle(level.levelNum) || LevelDifficulty.IsChapterOpening(level.levelNum);
        var moves = level.limitType == LIMIT.TIME ? level.limit / LevelGrader.SlowSecondsPerMove : level.limit;
        foreach (var (index, ground) in SimulatedLevel.CreateLayouts(level).Index())
        {
            var board = level.fields[index];
            if (!isHarmless && LevelContents.HasBombs(board) && Math.Max(board.bombTimer, SimulatedBoard.MinBombTurns) >= moves)
            {
                yield return $"board {index + 1}: the moves run out before its bombs do";
            }
            if (LevelContents.HasNoRefill(board) || LevelDifficulty.IsRiddle(level.levelNum)) continue;
            var open = AverageOpenMoves(level, ground, index);
            if (open < MinOpenMoves) yield return FormattableString.Invariant($"board {index + 1}: it begins with {open:0.0} open moves");
        }
    }

    private static double AverageOpenMoves(LevelData level, BoardLayout ground, int index) => Enumerable.Range(1, SampleFillings).Average(seed =>
    {
        var goals = new SimulatedGoals(level);
        goals.StartBoard(index);
        return new SimulatedBoard(ground, level, new RandomStream((ulong)seed), goals).CountMoves();
    });

    // ---- what games tell

    public static IEnumerable<string> CheckMeasurements(LevelData level, LevelMeasurements games)
    {
        var (number, share) = (level.levelNum, LevelDifficulty.TargetWinShareOf(level));
        if (games.BeginnerWinShare is { } won)
        {
            if (1 - won > MaxBeginnerLossFactor * (1 - share)) yield return FormattableString.Invariant($"{won:0.00} of the beginners win, not {share:0.00}");
        }
        else if (MathF.Abs(games.CheckWinShare - share) > MaxWinShareError)
        {
            yield return FormattableString.Invariant($"{games.CheckWinShare:0.00} of the games are won, not {share:0.00}");
        }
        if (games.TwoStarShare is < MinTwoStarShare and var stars) yield return FormattableString.Invariant($"{stars:0.00} of the wins earn two stars");
        if (LevelDifficulty.IsRiddle(number)) yield break;
        if (games.DeadStretchShare > MaxDeadStretchShare) yield return FormattableString.Invariant($"{games.DeadStretchShare:0.00} of the games hold a dead stretch");
        // Hardly anybody loses an opening.
        if (!LevelDifficulty.IsChapterOpening(number) && games.FarLossShare > MaxFarLossShare) yield return FormattableString.Invariant($"{games.FarLossShare:0.00} of the lost games were far from won");
        if (LevelDifficulty.MarkOf(number) == 0 && games.BombLossShare > MaxBombLossShare) yield return FormattableString.Invariant($"bombs end {games.BombLossShare:0.00} of the games");
    }

    private static IEnumerable<string> CheckUnobstructedLevels(IReadOnlyList<LevelData> levels)
    {
        foreach (var stretch in levels.Where(static level => level.levelNum >= FirstLevelWithRests).GroupBy(static level => (level.levelNum - FirstLevelWithRests) / LevelsPerRestCheck))
        {
            var free = stretch.Count(static level => !LevelDifficulty.IsRiddle(level.levelNum) && !LevelContents.IsObstructed(level));
            if (stretch.Count() == LevelsPerRestCheck && free < LevelsPerRestCheck / 10)
                yield return $"{stretch.First().levelNum}-{stretch.Last().levelNum}: {free} levels have nothing in the way";
        }
    }

    private static IEnumerable<string> CheckSmallBoards(IReadOnlyList<LevelData> levels) =>
        from chapter in levels.GroupBy(static level => LevelDifficulty.ChapterOf(level.levelNum))
        where chapter.Key > 0 && chapter.Count() == LevelDifficulty.ChapterLengthOf(chapter.Key)
        where !chapter.Any(static level => !LevelDifficulty.IsRiddle(level.levelNum) && level.fields.TrueForAll(IsSmallBoard))
        select $"{chapter.First().levelNum}-{chapter.Last().levelNum}: no board of large sweets";

    private static bool IsSmallBoard(FieldData board) => board.maxCols <= MaxSmallBoardSide && board.maxRows <= MaxSmallBoardSide;

    private static IEnumerable<string> CheckRiddleSpacing(HashSet<int> present)
    {
        var last = FirstLevelWithRiddles;
        foreach (var riddle in Enumerable.Range(FirstLevelWithRiddles, RoadReview.LevelCount - FirstLevelWithRiddles).Where(LevelDifficulty.IsRiddle))
        {
            var isOff = riddle - last is < MinLevelsBetweenRiddles or > MaxLevelsBetweenRiddles;
            if (isOff && present.Contains(riddle)) yield return $"{riddle}: a riddle {riddle - last} levels after {last}";
            last = riddle;
        }
    }
}
