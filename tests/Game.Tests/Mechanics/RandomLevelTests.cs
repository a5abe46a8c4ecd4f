using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Plays random levels with all kinds of objects and obstacles, and with cells that let pieces fall sideways.</summary>
public class RandomLevelTests
{
    private static readonly Assets content = Assets.Open(AssetLoadingMode.NoImages);

    /// <summary>The random levels contain these objects only with the listed options, such as the direction in which a blind opens.</summary>
    private static readonly Dictionary<string, string[]> customVariantsByObjectName = new()
    {
        ["strawblind"] = ["strawblind opens=0", "strawblind opens=1"],
        ["leatherblind"] = ["leatherblind opens=2", "leatherblind opens=3"],
        ["cover_1"] = ["cover_1 layer=1"],
        ["cover_2"] = ["cover_2 layer=2 width=2"],
        ["cover_3"] = ["cover_3 layer=3 width=4 height=1"],
    };

    private static readonly string[] objectsToPlace =
        [.. BoardObjectRegistry.BuiltInObjectNames.SelectMany(static name => customVariantsByObjectName.GetValueOrDefault(name) ?? [name])];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Levels_with_any_random_mix_of_objects_end_in_a_win_or_a_loss(int seedGroup)
    {
        for (var seed = 50 * seedGroup; seed < 50 * seedGroup + 50; seed++)
        {
            var text = CreateRandomLevelText(new RandomStream((ulong)seed));
            using var game = new TestLevel(text, seed).Start();
            var finalState = game.PlayRandomlyUntilLevelEnds(seed);
            Assert.True(finalState != GameState.Playing && !game.LoggedErrors.Any(), $"seed {seed}\n{text}\n{game.StateDescription}");
            // After a loss, the remaining goals must match the objects left on the board. After a win, they can differ, because the celebration destroys
            // objects.
            if (finalState != GameState.Win)
                Assert.True(game.RunInWorld(() => CountRemainingGoals(game) == CountGoalsStillOnBoard(game)), $"seed {seed}\n{text}\n{game.StateDescription}");
        }
    }

    private static int CountRemainingGoals(TestLevel game) => game.LevelData.TargetCounters.Sum(static goal => goal.MechanicGoal?.Remaining ?? 0);

    /// <summary>
    /// Adds up what remains of the goals on the board. Some objects count as 1, and others count once for each remaining hit, cell or item inside.
    /// </summary>
    private static int CountGoalsStillOnBoard(TestLevel game)
    {
        var mechanics = MechanicBoard.Ensure(game.Manager.field!);
        return mechanics.Instances.Sum(static instance => instance.Placement.definition! switch
        {
            { mode: MechanicMode.CoverGrid } or { goalUnit: MechanicGoalUnit.AcceptedStep } => instance.State.Remaining,
            { goalUnit: MechanicGoalUnit.CollectedContent } => instance.State.ContentTotal - instance.State.CollectedContents,
            { goalUnit: MechanicGoalUnit.ClearedCell } => instance.Placement.Cells.Where((_, cell) => instance.State.CellRemaining(cell) > 0).Count(),
            _ => !instance.IsComplete || instance.NeedsBottomExit ? 1 : 0,
        }) + mechanics.Birds.Count(static bird => bird.IsRequired);
    }

    private static string CreateRandomLevelText(RandomStream random)
    {
        var (cols, rows) = (random.NextInRange(6, 10), random.NextInRange(6, 10));
        string[] CreateRandomGrid(string symbols, float chance) =>
            [
                .. Enumerable.Range(0, rows).Select(_ =>
                    string.Concat(Enumerable.Range(0, cols).Select(_ => random.NextBool(chance) ? symbols[random.NextInRange(0, symbols.Length)] : '.'))),
            ];
        while (true)
        {
            var (cells, layer, pieces) = (CreateRandomGrid("<>", 0.03f), CreateRandomGrid("sSwbBjmil", 0.1f), CreateRandomGrid("01234*wb|-t", 0.1f));
            var board = $"moves 30\ncolours 5\n\nboard\ncells layer pieces\n{string.Join('\n', Enumerable.Range(0, rows).Select(row => $"{cells[row]} {layer[row]} {pieces[row]}"))}\n\n";
            if (!IsValidLevel(board)) continue;
            for (var tries = 0; tries < 60; tries++)
            {
                var extendedBoard = $"{board}mechanic {random.NextInRange(0, cols)},{random.NextInRange(0, rows)} {random.PickItem(objectsToPlace)}\n";
                if (IsValidLevel(extendedBoard)) board = extendedBoard;
                if (board.Count(static sign => sign == 'h') > 5) break;
            }
            if (board.Contains("mechanic")) return board;
        }
    }

    private static bool IsValidLevel(string levelText)
    {
        using var world = new World(new WorldOptions { Assets = content });
        using var _ = world.Enter();
        var level = LevelFileFormat.Parse(levelText, 1);
        return LevelValidator.FindError(level) == null && MechanicValidation.ValidateLevel(level).Count == 0;
    }
}
