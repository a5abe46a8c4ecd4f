namespace Tarnvik.Forge;

/// <summary>Makes a level from its recipe: tries several ways to lay it out and keeps the one that plays best.</summary>
internal sealed class Maker(Figures figures)
{
    private const int Attempts = 8, RiddleAttempts = 40, Games = 60, RiddleGames = 200;

    /// <summary>Shorter levels are over before they begin, longer ones drag on.</summary>
    private const int Shortest = 14, Longest = 30;

    /// <summary>Of the wins, so many have to remain when a level comes again with fewer moves; a little more than the promised half, for these are few games.</summary>
    private const float LeastAgain = 0.55f;

    private static readonly string[] fillers = ["hearts", "stars", "clovers", "gems"];

    private readonly record struct Draft(LevelData Level, Report Report, float Fault);

    public (LevelData Level, Report Report, float Fault) Make(Recipe recipe)
    {
        Draft? best = null;
        var (amount, riddle) = (1f, Marks.IsRiddle(recipe.Level));
        for (var attempt = 0; attempt < (riddle ? RiddleAttempts : Attempts); attempt++)
        {
            var composer = new Composer(figures, recipe, attempt) { Amount = amount };
            var level = composer.Compose();
            var report = Fitter.Fit(level, riddle ? RiddleGames : Games, 7, Marks.ShareOf(recipe.Level));
            var fault = FaultOf(level, report) + Shade.Find(level).Count();
            if (best == null || fault < best.Value.Fault) best = new Draft(level, report, fault);
            if (fault < (riddle ? 0.01f : 0.1f)) break;
            if (riddle) amount *= report.WonWithin(level.limit) < Marks.ShareOf(recipe.Level) ? 0.93f : 1.05f;
            else if (level.limitType == LIMIT.MOVES && level.limit is < Shortest or > Longest)
            {
                if (!composer.Scales && level.limit < Shortest) recipe = WithColour(recipe);
                amount = Math.Clamp(amount * (level.limit < Shortest ? 20f / Math.Max(5, level.limit) : 24f / level.limit), 0.3f, 4);
            }
            else if (Marks.ComesAgain(level) && Fitter.ShareAgain(report, level.limit) < LeastAgain) amount = Math.Clamp(amount * KindestLimit(level.limit) / level.limit, 0.3f, 4);
        }
        return (best!.Value.Level, best.Value.Report, best.Value.Fault);
    }

    /// <summary>A level that is over too soon also asks for a colour.</summary>
    private static Recipe WithColour(Recipe recipe)
    {
        var last = recipe.Boards[^1];
        var colour = new Ingredient(fillers[recipe.Level % fillers.Length], 0, "", [], true);
        return recipe with { Boards = [.. recipe.Boards.SkipLast(1), last with { Things = [.. last.Things, colour] }] };
    }

    /// <summary>The next limit below that loses the smallest share of its moves when the level comes again.</summary>
    private static float KindestLimit(int moves) => moves switch { > 27 => 27, > 21 => 21, > 15 => 15, _ => moves };

    /// <summary>0 for a level that plays as it should.</summary>
    private static float FaultOf(LevelData level, Report report)
    {
        var share = Marks.ShareOf(level.levelNum);
        var unmet = report.Games.Count(static game => game.Needed == Grader.Never && game.Moves >= Grader.MostMoves) / (float)report.Games.Length;
        var fault = 2 * Math.Clamp(report.Luck - 3.3f, 0, 3) + Math.Max(0, report.Shuffles - 0.6f) + Math.Max(0, report.Idle - 0.75f) + 10 * unmet;
        fault += 5 * MathF.Max(0, MathF.Abs(report.WonWithin(level.limit) - share) - (Marks.IsRiddle(level.levelNum) ? 0.02f : 0.08f));
        if (Marks.IsRiddle(level.levelNum)) return fault;
        if (Marks.ComesAgain(level)) fault += 3 * MathF.Max(0, LeastAgain - Fitter.ShareAgain(report, level.limit));
        var moves = level.limitType == LIMIT.TIME ? (int)(level.limit / Grader.SecondsForMove) : level.limit;
        return fault + 0.15f * (Math.Max(0, Shortest - moves) + Math.Max(0, moves - Longest));
    }
}
