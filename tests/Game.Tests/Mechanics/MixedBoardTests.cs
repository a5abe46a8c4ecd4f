/*
 * Plays randomly drawn boards to see that any valid mixture of objects ends in a decision without
 * errors. CreateRandomBoard draws cells, layers and pieces, then adds objects one at a time and
 * keeps those that IsValidLevel accepts. Each board is played until decided, and unless it was
 * won, the goals left are compared with what the objects on the board could still give.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Boards drawn by chance, with objects of every kind between blocks, holes and cells that flow aside, played to their end.</summary>
public class MixedBoardTests
{
    private static readonly Assets content = Assets.Open(AssetMode.NoPictures);

    /// <summary>Words that make some of them more various.</summary>
    private static readonly Dictionary<string, string[]> variants = new()
    {
        ["strawblind"] = ["strawblind opens=0", "strawblind opens=1"],
        ["leatherblind"] = ["leatherblind opens=2", "leatherblind opens=3"],
        ["cover_1"] = ["cover_1 layer=1"],
        ["cover_2"] = ["cover_2 layer=2 width=2"],
        ["cover_3"] = ["cover_3 layer=3 width=4 height=1"],
    };

    /// <summary>
    /// A name with variants is replaced by them, and any other stands for itself. Two variants give
    /// an object two chances of being picked.
    /// </summary>
    private static readonly string[] objects =
        [.. MechanicAssets.DefinitionNames.SelectMany(static name => variants.GetValueOrDefault(name) ?? [name])];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_stands_together_the_level_is_decided(int group)
    {
        // Group 1 plays seeds 50 to 99 and group 2 seeds 100 to 149. The seed drives both the
        // drawing and the play, so the one in a failure message is enough to repeat it.
        for (var seed = 50 * group; seed < 50 * group + 50; seed++)
        {
            var text = CreateRandomBoard(new RandomStream((ulong)seed));
            using var game = new TestLevel(text, seed).Start();
            var end = game.PlayUntilDecided(seed);
            Assert.True(end != GameState.Playing && !game.Errors.Any(), $"seed {seed}\n{text}\n{game.StateDescription}");
            // The celebration of a win goes on breaking things.
            if (end != GameState.Win) Assert.True(game.Do(() => CountGoalsLeft(game) == CountGoalsOnBoard(game)), $"seed {seed}\n{text}\n{game.StateDescription}");
        }
    }

    /// <summary>
    /// Goals that do not come from board objects have no MechanicGoal and add nothing.
    /// </summary>
    private static int CountGoalsLeft(TestLevel game) => game.Data.TargetCounters.Sum(static goal => goal.MechanicGoal?.Remaining ?? 0);

    /// <summary>What the objects on the board would still add to their goals.</summary>
    private static int CountGoalsOnBoard(TestLevel game)
    {
        var mechanics = MechanicBoard.Ensure(game.Manager.field!);
        // The order of the arms matters: a cover grid is counted by its remaining layers even if
        // its unit is ClearedCell. In the last arm a giant that is complete but still has to leave
        // the board counts as one. Birds are items rather than instances, so they are added
        // separately.
        return mechanics.Instances.Sum(static one => one.Placement.definition! switch
        {
            { mode: MechanicMode.CoverGrid } or { goalUnit: MechanicGoalUnit.AcceptedStep } => one.State.Remaining,
            { goalUnit: MechanicGoalUnit.CollectedContent } => one.State.ContentTotal - one.State.CollectedContents,
            { goalUnit: MechanicGoalUnit.ClearedCell } => one.Placement.Cells.Where((_, cell) => one.State.CellRemaining(cell) > 0).Count(),
            _ => !one.IsComplete || one.NeedsBottomExit ? 1 : 0,
        }) + mechanics.Birds.Count(static bird => bird.IsRequired);
    }

    private static string CreateRandomBoard(RandomStream random)
    {
        // Sides run from 6 to 9, because Range leaves out its upper bound; the index into signs
        // below relies on that too.
        var (cols, rows) = (random.Range(6, 10), random.Range(6, 10));
        string[] Picture(string signs, float chance) =>
            [
                .. Enumerable.Range(0, rows).Select(_ =>
                    string.Concat(Enumerable.Range(0, cols).Select(_ => random.Chance(chance) ? signs[random.Range(0, signs.Length)] : '.'))),
            ];
        while (true)
        {
            var (cells, layer, pieces) = (Picture("<>", 0.03f), Picture("sSwbBjmil", 0.1f), Picture("01234*wb|-t", 0.1f));
            var board = $"moves 30\ncolours 5\n\nboard\ncells layer pieces\n{string.Join('\n', Enumerable.Range(0, rows).Select(row => $"{cells[row]} {layer[row]} {pieces[row]}"))}\n\n";
            // The bare board must be valid first, so that a later failure can only come from the
            // object just added.
            if (!IsValidLevel(board)) continue;
            for (var tries = 0; tries < 60; tries++)
            {
                // An object that does not fit is simply dropped, and the next try draws a new
                // position and name.
                var more = $"{board}mechanic {random.Range(0, cols)},{random.Range(0, rows)} {random.Pick(objects)}\n";
                if (IsValidLevel(more)) board = more;
                // Each mechanic line has an h in its first word and the board lines have none, so
                // this allows six objects at most. An h in a name or option counts as well:
                // "leatherblind" uses up two.
                if (board.Count(static sign => sign == 'h') > 5) break;
            }
            // A board on which no object found room is thrown away and a new one is drawn.
            if (board.Contains("mechanic")) return board;
        }
    }

    private static bool IsValidLevel(string text)
    {
        // Each check has its own world, which is gone before the level is started for play.
        using var world = new World(new WorldSetup { Assets = content });
        using var _ = world.Enter();
        var level = LevelText.Parse(text, 1);
        return LevelValidator.FindError(level) == null && MechanicValidation.ValidateLevel(level).Count == 0;
    }
}
