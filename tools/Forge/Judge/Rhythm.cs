namespace Tarnvik.Forge;

/// <summary>What wears a player out or stops them, though each level by itself can be won.</summary>
internal static class Rhythm
{
    /// <summary>In so many games, at most, there may be a dead stretch; of the lost ones, so many may have been far from won.</summary>
    private const float MostDead = 0.25f, MostFar = 0.5f;

    /// <summary>The most quiet games that time bombs may end.</summary>
    private const float MostExploded = 0.05f;

    /// <summary>How far the share of wins may be off in games that didn't set the limit.</summary>
    private const float MostOff = 0.1f;

    /// <summary>A beginner may lose so many times the games that they are expected to: where that is none, none.</summary>
    private const float MostLost = 1.5f;

    /// <summary>Of the first levels' wins, so many earn two stars at least. The others are freaks.</summary>
    private const float FewestWithTwoStars = 0.99f;

    /// <summary>So many moves are open when a board is first seen, on average of some fillings.</summary>
    private const int FewestOpen = 4, Fillings = 40;

    /// <summary>Nobody looks forward to more sweets of one colour, or of all that are asked for.</summary>
    private const int MostOfColour = 100, MostOfColours = 150;

    /// <summary>Riddles are another game: they come singly, from this level on, so many levels apart.</summary>
    private const int FirstRiddles = 100, FewestBetween = 35, MostBetween = 40;

    /// <summary>Of so many levels, one in ten has nothing in the way. The first ones teach something almost each time.</summary>
    private const int Stretch = 50, FirstRests = 41;

    /// <summary>A board of no more cells either way is seen from close by: its large sweets rest the eyes, once in each chapter.</summary>
    private const int LargeSweets = 7;

    public static IEnumerable<string> Faults(IReadOnlyList<LevelData> levels, IReadOnlyDictionary<int, Measured> table)
    {
        var old = new List<int>();
        foreach (var level in levels)
        {
            var faults = OfDrawing(level);
            if (table.GetValueOrDefault(level.levelNum) is not { IsWhole: true } games) old.Add(level.levelNum);
            else faults = faults.Concat(OfGames(level, games));
            foreach (var fault in faults) yield return $"{level.levelNum}: {fault}";
        }
        foreach (var fault in Riddles([.. levels.Select(static level => level.levelNum)])) yield return fault;
        foreach (var fault in Rests(levels).Concat(FarChapters(levels))) yield return fault;
        if (old.Count > 0) yield return $"{old.Count} levels have to be graded again, from {old[0]} to {old[^1]}";
    }

    // ---- what can be seen without playing

    public static IEnumerable<string> OfDrawing(LevelData level)
    {
        var colours = level.targets.Where(static goal => QuickGoals.Colours.Contains(goal.targetType)).Select(static goal => goal.count).ToArray();
        if (colours.Any(static count => count > MostOfColour) || colours.Sum() > MostOfColours) yield return $"{string.Join(" and ", colours)} sweets to collect";

        // A riddle is over before any bomb is, and where bombs are first met they only look dangerous.
        var isHarmless = Marks.IsRiddle(level.levelNum) || Marks.IsOpening(level.levelNum);
        var moves = level.limitType == LIMIT.TIME ? level.limit / Grader.SlowSecondsForMove : level.limit;
        foreach (var (index, ground) in QuickGame.Prepare(level).Index())
        {
            var board = level.fields[index];
            if (!isHarmless && Contents.HasBombs(board) && Math.Max(board.bombTimer, QuickBoard.ShortestFuse) >= moves)
            {
                yield return $"board {index + 1}: the moves run out before its bombs do";
            }
            if (Contents.IsDry(board) || Marks.IsRiddle(level.levelNum)) continue;
            var open = OpenMoves(level, ground, index);
            if (open < FewestOpen) yield return FormattableString.Invariant($"board {index + 1}: it begins with {open:0.0} open moves");
        }
    }

    private static double OpenMoves(LevelData level, Ground ground, int index) => Enumerable.Range(1, Fillings).Average(seed =>
    {
        var goals = new QuickGoals(level);
        goals.GoTo(index);
        return new QuickBoard(ground, level, new RandomStream((ulong)seed), goals).CountMoves();
    });

    // ---- what games tell

    public static IEnumerable<string> OfGames(LevelData level, Measured games)
    {
        var (number, share) = (level.levelNum, Marks.ShareOf(level));
        if (games.WonByBeginners is { } won)
        {
            if (1 - won > MostLost * (1 - share)) yield return FormattableString.Invariant($"{won:0.00} of the beginners win, not {share:0.00}");
        }
        else if (MathF.Abs(games.WonInOthers - share) > MostOff)
        {
            yield return FormattableString.Invariant($"{games.WonInOthers:0.00} of the games are won, not {share:0.00}");
        }
        if (games.WithTwoStars is < FewestWithTwoStars and var stars) yield return FormattableString.Invariant($"{stars:0.00} of the wins earn two stars");
        if (Marks.IsRiddle(number)) yield break;
        if (games.Dead > MostDead) yield return FormattableString.Invariant($"{games.Dead:0.00} of the games hold a dead stretch");
        // Hardly anybody loses an opening.
        if (!Marks.IsOpening(number) && games.Far > MostFar) yield return FormattableString.Invariant($"{games.Far:0.00} of the lost games were far from won");
        if (Marks.Of(number) == 0 && games.Exploded > MostExploded) yield return FormattableString.Invariant($"bombs end {games.Exploded:0.00} of the games");
    }

    private static IEnumerable<string> Rests(IReadOnlyList<LevelData> levels)
    {
        foreach (var stretch in levels.Where(static level => level.levelNum >= FirstRests).GroupBy(static level => (level.levelNum - FirstRests) / Stretch))
        {
            var free = stretch.Count(static level => !Marks.IsRiddle(level.levelNum) && !Contents.IsObstructed(level));
            if (stretch.Count() == Stretch && free < Stretch / 10)
                yield return $"{stretch.First().levelNum}-{stretch.Last().levelNum}: {free} levels have nothing in the way";
        }
    }

    private static IEnumerable<string> FarChapters(IReadOnlyList<LevelData> levels) =>
        from chapter in levels.GroupBy(static level => Marks.ChapterOf(level.levelNum))
        where chapter.Key > 0 && chapter.Count() == Marks.LengthOf(chapter.Key)
        where !chapter.Any(static level => !Marks.IsRiddle(level.levelNum) && level.fields.TrueForAll(HasLargeSweets))
        select $"{chapter.First().levelNum}-{chapter.Last().levelNum}: no board of large sweets";

    private static bool HasLargeSweets(FieldData board) => board.maxCols <= LargeSweets && board.maxRows <= LargeSweets;

    private static IEnumerable<string> Riddles(HashSet<int> present)
    {
        var last = FirstRiddles;
        foreach (var riddle in Enumerable.Range(FirstRiddles, Road.Length - FirstRiddles).Where(Marks.IsRiddle))
        {
            var isOff = riddle - last is < FewestBetween or > MostBetween;
            if (isOff && present.Contains(riddle)) yield return $"{riddle}: a riddle {riddle - last} levels after {last}";
            last = riddle;
        }
    }
}
