/*
 * Turns a designer's text sketch into level data. The options become the limit and the goals, each
 * drawn board is built into a field, and a draft that fails validation ends in a FormatException.
 * A colour goal written without a number keeps count 0 in the draft, which marks it as open;
 * simulated games then find one shared count for the open goals that suits the level's limit. A
 * draft taken directly from CreateDraft is neither validated nor tuned, so it can still hold such
 * zeros.
 */
using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Makes a level from its sketch, and finds by playing it what the sketch leaves open.</summary>
internal sealed class LevelMaker(BoardShapes figures)
{
    private const int DefaultMoves = 21, DefaultSeconds = 75, InitialGoalCount = 40, GoalCountStep = 5, MaxTuningRounds = 5, GamesPerTrial = 150;

    /// <summary>What is counted on the boards.</summary>
    private static readonly Dictionary<string, string> layerGoals = new()
    {
        ["sugar"] = "SugarSquare", ["jelly"] = "JellyBlock", ["wire"] = "WireBlock", ["biscuits"] = "SolidBlock",
        ["chocolate"] = "ThrivingBlock", ["marshmallows"] = "Marshmallow", ["baklava"] = "BigBlock",
    };

    /// <summary>Without a number, as many as take the level's moves.</summary>
    private static readonly Dictionary<string, string> colourGoals = new()
    {
        ["hearts"] = "Hearts", ["stars"] = "StarSweets", ["clovers"] = "Clovers", ["gems"] = "Gems", ["drops"] = "Drops", ["oranges"] = "Oranges",
    };

    /// <summary>
    /// These need a number above 0. Here "points" leads to the target "Stars", while the word
    /// "stars" is a colour goal and leads to "StarSweets".
    /// </summary>
    private static readonly Dictionary<string, string> countedGoals = new()
    {
        ["cherries"] = "Cherries", ["pistachios"] = "Pistachios", ["liquorice"] = "Liquorice", ["points"] = "Stars",
        ["striped"] = "Striped", ["wrapped"] = "Wrapped", ["bears"] = "Bears", ["colourbombs"] = "ColourBombs", ["bombs"] = "TimeBombs",
    };

    public LevelData Make(LevelSketch sketch)
    {
        var level = CreateDraft(sketch);
        // The mechanic checks run only if the first validator finds nothing, and only one fault is
        // reported. This has to come before tuning, which plays the level.
        if ((LevelValidator.FindError(level) ?? MechanicValidation.ValidateLevel(level).FirstOrDefault()) is { } fault) throw new FormatException(fault);
        TuneGoalCounts(level);
        return level;
    }

    /// <summary>The level as it is drawn, with the limit that its designer hopes for.</summary>
    public LevelData CreateDraft(LevelSketch sketch)
    {
        var level = new LevelData { levelNum = sketch.Level, colorLimit = 5, limit = DefaultMoves, star1 = 1000, star2 = 2000, star3 = 3000 };
        // False sorts before true and the sort is stable, so "feast" is applied last and the other
        // words keep their order. It marks the goals already in the list, so "feast cherries=2"
        // would throw if taken as written.
        foreach (var word in sketch.Options.OrderBy(static word => word == "feast")) ApplyOption(level, word);
        level.fields.AddRange(sketch.Boards.Select(board => BoardBuilder.Build(board, figures, sketch.Level)));
        // A single board without a fruit spawner turns both flags off.
        level.generateIngredientOnlyFromSpawner = level.SpawnerExits = level.fields.TrueForAll(LevelContents.HasFruitSpawner);
        return level;
    }

    private static void ApplyOption(LevelData level, string word)
    {
        var parts = word.Split('=');
        // "colours=4" gives ("colours", 4); a bare "sugar" gives 0, which stands for no number.
        var (name, number) = (parts[0], parts is [_, var digits] ? int.Parse(digits, CultureInfo.InvariantCulture) : 0);
        switch (name)
        {
            case "colours":
                level.colorLimit = number;
                break;
            case "moves":
                level.limit = number;
                break;
            case "seconds":
                level.limitType = LIMIT.TIME;
                level.limit = number > 0 ? number : DefaultSeconds;
                break;
            case "den":
                level.enableMarmalade = true;
                break;
            case "feast":
                if (level.targets.Count == 0) throw new FormatException("a feast needs a goal besides its objects");
                level.targets.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
                break;
            default:
                level.targets.Add(CreateGoal(name, number));
                break;
        }
    }

    private static TargetObject CreateGoal(string name, int number)
    {
        if (layerGoals.TryGetValue(name, out var kind)) return new TargetObject { targetType = kind };
        // && binds tighter than ||, so a colour goal passes with 0 but a counted goal does not. In
        // that case kind stays set, which selects the second message below.
        if (colourGoals.TryGetValue(name, out kind) || countedGoals.TryGetValue(name, out kind) && number > 0)
        {
            return new TargetObject { targetType = kind, count = number };
        }
        throw new FormatException(kind == null ? $"\"{name}\" is no goal" : $"\"{name}\" needs its number");
    }

    private static void TuneGoalCounts(LevelData level)
    {
        // Layer goals have count 0 too; the check of the target type keeps them out of the tuning.
        var open = level.targets.FindAll(static goal => goal.count == 0 && colourGoals.ContainsValue(goal.targetType));
        if (open.Count == 0) return;
        var (amount, misses) = (InitialGoalCount, new Dictionary<int, int>());
        // Ends early when the amount returns to one already measured, since each round starts from
        // the same seed.
        for (var round = 0; round < MaxTuningRounds && !misses.ContainsKey(amount); round++)
        {
            open.ForEach(goal => goal.count = amount);
            var needed = LevelGrader.Simulation.PlayGames(level, GamesPerTrial, LevelGrader.FirstMeasuringSeed).LimitForWinShare(LevelDifficulty.TargetWinShareOf(level));
            misses[amount] = Math.Abs(needed - level.limit);
            // Scales the amount by the allowed moves over the needed ones, in steps of 5 and never
            // below 10. With 40 to collect, a limit of 21 and 28 needed, 40 * 21 / 28 makes 30 the
            // next try.
            amount = Math.Max(2, (int)MathF.Round((float)amount * level.limit / needed / GoalCountStep)) * GoalCountStep;
        }
        // The amount computed last may not have been played, so the choice is among the measured
        // ones, by the smallest distance from the limit.
        open.ForEach(goal => goal.count = misses.MinBy(static one => one.Value).Key);
    }
}
