/*
 * Adds up, for each kind of object in a table, what the levels offer, and reports each run of
 * thirty levels whose total is below the minimum. FindRangesWithTooFewCollectables counts every
 * level once per kind, then slides a window over these counts. CountCollectables picks the way of
 * counting, and for kinds that exist as mechanics it passes each placement to
 * CountCollectablesInObject.
 */
namespace Tarnvik.Forge;

/// <summary>Checks that any thirty levels in a row contain enough objects for the game's timed collection tasks.</summary>
internal static class CollectableShortageChecker
{
    public const int LevelsPerRange = 30;

    private enum Collectable { Sugar, Jelly, Pistachios, Bites, Jars, Stars, Guests }

    /// <summary>The minimum number of objects of each kind in any thirty consecutive levels, from FirstLevel on.</summary>
    private static readonly (Collectable Collectable, int MinimumAmount, int FirstLevel, int ChallengeStep)[] minimumAmounts =
    [
        // The last number is the step of the ten-step challenge for which CashChallengeRules counts these objects. 0 if CashChallengeRules doesn't count them.
        (Collectable.Sugar, 220, 41, 0), (Collectable.Jelly, 160, 41, 0), (Collectable.Pistachios, 6, 41, 0),
        (Collectable.Bites, 12, 60, 3), (Collectable.Guests, 14, 80, 8), (Collectable.Jars, 10, 101, 4), (Collectable.Stars, 10, 101, 6),
    ];

    public static IEnumerable<string> FindRangesWithTooFewCollectables(IReadOnlyList<LevelData> levels)
    {
        foreach (var (collectable, minimumAmount, firstLevel, challengeStep) in minimumAmounts)
        {
            int[] amountsByLevel = [.. levels.Select(level => CountCollectables(level, collectable, challengeStep))];
            // Windows overlap, so one shortage can be reported several times, such as for 41-70
            // and 42-71. Fewer than thirty levels give no window.
            for (var first = 0; first + LevelsPerRange <= levels.Count; first++)
            {
                var (start, end) = (levels[first].levelNum, levels[first + LevelsPerRange - 1].levelNum);
                // Levels must be in ascending order without duplicates. Then a difference of 29,
                // as in 41-70, proves that no level is missing; if level 50 is missing, the window
                // is 41-71 and is skipped.
                if (start < firstLevel || end - start != LevelsPerRange - 1) continue;
                var totalAmount = amountsByLevel.Skip(first).Take(LevelsPerRange).Sum();
                if (totalAmount < minimumAmount) yield return $"{start}-{end}: {collectable} {totalAmount} of {minimumAmount}";
            }
        }
    }

    /// <summary>
    /// The order of the cases matters: a level with a prepared solution counts as 0 for every kind.
    /// The last case tells its kinds apart only by challengeStep.
    /// </summary>
    private static int CountCollectables(LevelData level, Collectable collectable, int challengeStep) => collectable switch
    {
        _ when LevelDifficultyPlan.HasPreparedSolution(level.levelNum) => 0,
        Collectable.Sugar => GetAllCells(level).Sum(static cell => cell.blocks.Count(static layer => layer.squareType == SquareTypes.SugarSquare)),
        Collectable.Jelly when !level.targets.Exists(static goal => goal.targetType == "JellyBlock") => 0,
        Collectable.Jelly => level.fields.Sum(SimulatedGoals.CountJellyToAdd),
        Collectable.Pistachios => level.targets.Where(static goal => goal.targetType == "Pistachios").Sum(static goal => goal.count),
        _ => level.fields.SelectMany(static board => board.mechanics)
            .Where(placement => placement.definition is { } kind && CashChallengeRules.StepFor(kind.targetId) == challengeStep).Sum(CountCollectablesInObject),
    };

    private static IEnumerable<SquareBlocks> GetAllCells(LevelData level) => level.fields.SelectMany(static board => board.levelSquares);

    /// <summary>
    /// The definition must not be null; CountCollectables filters out placements without one.
    /// </summary>
    private static int CountCollectablesInObject(MechanicPlacement placement)
    {
        var rules = placement.definition!.BuildRules(placement, MechanicDefinition.MaxColors);
        return CashChallengeRules.Units(placement.definition.targetId, true, rules.ContentCount, rules.CellCount, rules.TotalSteps);
    }
}
