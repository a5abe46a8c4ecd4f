/*
 * Turns a sketch into a playable level. CreateDraftLevel applies the level options and has
 * BoardBuilder build the boards; BuildLevel then validates the draft and lets
 * FillInMissingGoalCounts play simulated games for colour goals whose count is still 0. A count of
 * 0 is thus the sign that a colour goal awaits tuning. Mistakes in options and errors found by
 * validation surface as FormatException.
 */
using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Creates a level from its designer's sketch. If the sketch doesn't say how many sweets to collect, simulated games determine the number.</summary>
internal sealed class LevelBuilder(BoardShapeCatalogue shapes)
{
    private const int DefaultMoveLimit = 21, DefaultTimeLimitSeconds = 75, InitialGoalCount = 40, GoalCountStep = 5, MaxTuningRounds = 5,
        GamesPerTuningRound = 150;

    /// <summary>Goals that concern the whole board, such as clearing all of its sugar. The designer gives no number for them.</summary>
    private static readonly Dictionary<string, string> wholeBoardGoalTypesByName = new()
    {
        ["sugar"] = "SugarSquare", ["jelly"] = "JellyBlock", ["wire"] = "WireBlock", ["biscuits"] = "SolidBlock",
        ["chocolate"] = "ThrivingBlock", ["marshmallows"] = "Marshmallow", ["baklava"] = "BigBlock",
    };

    /// <summary>Goals to collect sweets of one colour. If the designer doesn't say how many, simulated games determine the number.</summary>
    private static readonly Dictionary<string, string> colourGoalTypesByName = new()
    {
        ["hearts"] = "Hearts", ["stars"] = "StarSweets", ["clovers"] = "Clovers", ["gems"] = "Gems", ["drops"] = "Drops", ["oranges"] = "Oranges",
    };

    /// <summary>
    /// Goals that the games don't tune, so CreateGoal rejects them without a number above 0.
    /// </summary>
    private static readonly Dictionary<string, string> countedGoalTypesByName = new()
    {
        ["cherries"] = "Cherries", ["pistachios"] = "Pistachios", ["liquorice"] = "Liquorice", ["points"] = "Stars",
        ["striped"] = "Striped", ["wrapped"] = "Wrapped", ["bears"] = "Bears", ["colourbombs"] = "ColourBombs", ["bombs"] = "TimeBombs",
    };

    public LevelData BuildLevel(LevelSketch sketch)
    {
        var level = CreateDraftLevel(sketch);
        // Validation comes before tuning, so no games are played on a broken level. Only the first
        // error is reported.
        if ((LevelValidator.FindError(level) ?? MechanicValidation.ValidateLevel(level).FirstOrDefault()) is { } error) throw new FormatException(error);
        FillInMissingGoalCounts(level);
        return level;
    }

    /// <summary>
    /// Creates a level from its designer's sketch. If the sketch doesn't say how many sweets a goal requires, the number is 0 until <see cref="BuildLevel"/>
    /// calculates it.
    /// </summary>
    public LevelData CreateDraftLevel(LevelSketch sketch)
    {
        var level = new LevelData { levelNum = sketch.Level, colorLimit = 5, limit = DefaultMoveLimit, star1 = 1000, star2 = 2000, star3 = 3000 };
        // False sorts before true, so "feast" comes last and finds all goals of the other options.
        // The others keep their order.
        foreach (var option in sketch.LevelOptions.OrderBy(static option => option == "feast")) ApplyLevelOption(level, option);
        level.fields.AddRange(sketch.Boards.Select(board => BoardBuilder.Build(board, shapes, sketch.Level)));
        // One board without a fruit spawner is enough to turn both flags off.
        level.generateIngredientOnlyFromSpawner = level.SpawnerExits = level.fields.TrueForAll(LevelContentInspector.HasFruitSpawner);
        return level;
    }

    private static void ApplyLevelOption(LevelData level, string option)
    {
        var parts = option.Split('=');
        // "moves=25" gives 25, and an option without "=" gives 0, which the cases below treat as
        // no number where they allow that.
        var (name, value) = (parts[0], parts is [_, var digits] ? int.Parse(digits, CultureInfo.InvariantCulture) : 0);
        switch (name)
        {
            case "colours":
                level.colorLimit = value;
                break;
            case "moves":
                level.limit = value;
                break;
            case "seconds":
                level.limitType = LIMIT.TIME;
                level.limit = value > 0 ? value : DefaultTimeLimitSeconds;
                break;
            case "den":
                level.enableMarmalade = true;
                break;
            case "feast":
                if (level.targets.Count == 0) throw new FormatException("a feast needs a goal that isn't an object");
                level.targets.ForEach(static goal => goal.NotFinishUntilMoveOut = true);
                break;
            default:
                // Any other name is taken for a goal, so a misspelt option fails in CreateGoal.
                level.targets.Add(CreateGoal(name, value));
                break;
        }
    }

    private static TargetObject CreateGoal(string name, int count)
    {
        if (wholeBoardGoalTypesByName.TryGetValue(name, out var goalType)) return new TargetObject { targetType = goalType };
        // && binds tighter than ||, so the count is only demanded of counted goals. A colour goal
        // may pass with 0.
        if (colourGoalTypesByName.TryGetValue(name, out goalType) || countedGoalTypesByName.TryGetValue(name, out goalType) && count > 0)
        {
            return new TargetObject { targetType = goalType, count = count };
        }
        // The lookups leave goalType null for an unknown name, but filled for a counted goal that
        // lacks its number. That tells the two messages apart.
        throw new FormatException(goalType == null ? $"\"{name}\" isn't a goal" : $"\"{name}\" needs a number");
    }

    private static void FillInMissingGoalCounts(LevelData level)
    {
        var goalsToTune = level.targets.FindAll(static goal => goal.count == 0 && colourGoalTypesByName.ContainsValue(goal.targetType));
        if (goalsToTune.Count == 0) return;
        var (goalCount, limitErrorsByGoalCount) = (InitialGoalCount, new Dictionary<int, int>());
        // Ends early when a count comes up again, since the same seed and count would teach
        // nothing new.
        for (var round = 0; round < MaxTuningRounds && !limitErrorsByGoalCount.ContainsKey(goalCount); round++)
        {
            goalsToTune.ForEach(goal => goal.count = goalCount);
            var neededLimit = LevelDifficultyGrader.GraderUsingSimplifiedRules.PlayGames(
                level, GamesPerTuningRound, LevelDifficultyGrader.FirstRandomSeedForLevelTuning)
                .GetLimitForWinRate(LevelDifficultyPlan.GetTargetWinRate(level));
            limitErrorsByGoalCount[goalCount] = Math.Abs(neededLimit - level.limit);
            // Scales the count by the ratio of given to needed limit, in steps of 5 and never
            // below 10. If 40 sweets need 28 moves and the level has 21, 40 * 21 / 28 / 5 = 6
            // steps, so 30 is tried next.
            goalCount = Math.Max(2, (int)MathF.Round((float)goalCount * level.limit / neededLimit / GoalCountStep)) * GoalCountStep;
        }
        // Picks among the counts that were played, by the smallest gap to the level's limit. The
        // last one calculated may not have been played and is then ignored. All tuned goals share
        // the number.
        goalsToTune.ForEach(goal => goal.count = limitErrorsByGoalCount.MinBy(static candidate => candidate.Value).Key);
    }
}
