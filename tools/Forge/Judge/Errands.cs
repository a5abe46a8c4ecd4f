namespace Tarnvik.Forge;

/// <summary>
/// What levels hold for those who collect from level to level. Any thirty in a row have to hold enough, or a daily task or a step
/// of the great challenge can't be done in its time. Riddles count as levels that hold nothing.
/// </summary>
internal static class Errands
{
    public const int InARow = 30;

    private enum Errand { Sugar, Jelly, Pistachios, Bites, Jars, Stars, Guests }

    /// <summary>How much so many levels hold, from which level on, and for which step of the challenge if the objects decide.</summary>
    private static readonly (Errand Errand, int Enough, int From, int Step)[] promises =
    [
        (Errand.Sugar, 220, 41, 0), (Errand.Jelly, 160, 41, 0), (Errand.Pistachios, 6, 41, 0),
        (Errand.Bites, 12, 60, 3), (Errand.Guests, 14, 80, 8), (Errand.Jars, 10, 101, 4), (Errand.Stars, 10, 101, 6),
    ];

    /// <summary>Tells all levels in a row that hold too little of something.</summary>
    public static IEnumerable<string> Shortages(IReadOnlyList<LevelData> levels)
    {
        foreach (var (errand, enough, from, step) in promises)
        {
            int[] held = [.. levels.Select(level => Held(level, errand, step))];
            for (var first = 0; first + InARow <= levels.Count; first++)
            {
                var (start, end) = (levels[first].levelNum, levels[first + InARow - 1].levelNum);
                if (start < from || end - start != InARow - 1) continue;
                var sum = held.Skip(first).Take(InARow).Sum();
                if (sum < enough) yield return $"{start}-{end}: {errand} {sum} of {enough}";
            }
        }
    }

    private static int Held(LevelData level, Errand errand, int step) => errand switch
    {
        _ when Marks.IsRiddle(level.levelNum) => 0,
        Errand.Sugar => CellsOf(level).Sum(static cell => cell.blocks.Count(static layer => layer.squareType == SquareTypes.SugarSquare)),
        Errand.Jelly when !level.targets.Exists(static goal => goal.targetType == "JellyBlock") => 0,
        Errand.Jelly => level.fields.Sum(QuickGoals.BareCells),
        Errand.Pistachios => level.targets.Where(static goal => goal.targetType == "Pistachios").Sum(static goal => goal.count),
        _ => level.fields.SelectMany(static board => board.mechanics)
            .Where(one => one.definition is { } kind && CashChallengeRules.StepFor(kind.targetId) == step).Sum(UnitsOf),
    };

    private static IEnumerable<SquareBlocks> CellsOf(LevelData level) => level.fields.SelectMany(static board => board.levelSquares);

    private static int UnitsOf(MechanicPlacement placement)
    {
        var rules = placement.definition!.BuildRules(placement, MechanicDefinition.MostColors);
        return CashChallengeRules.Units(placement.definition.targetId, true, rules.ContentCount, rules.CellCount, rules.TotalSteps);
    }
}
