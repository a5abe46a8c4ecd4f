using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>The levels that the game ships with, and the forge that measured them.</summary>
public class LevelsWorthPlayingTests
{
    private const int Levels = 800;

    /// <summary>No board comes back before so many others were played.</summary>
    private const int FewestBetween = 60;

    private static string TextOf(int level) => Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{level}") ?? throw new InvalidOperationException($"there is no level {level}");

    [Fact]
    public void All_levels_can_be_played_and_no_board_returns_soon()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        var seen = new Dictionary<string, int>();
        var faults = new List<string>();
        for (var number = 1; number <= Levels; number++)
        {
            var level = LevelText.Parse(world.Assets.Text($"Levels/Level_{number}") ?? "", number);
            if (LevelCheck.Fault(level) is { } fault) faults.Add($"{number}: {fault}");
            faults.AddRange(MechanicValidation.ValidateLevel(level).Select(message => $"{number}: {message}"));
            if (level.targets.Count == 0 && MechanicGoals.Summarize(level).Count == 0) faults.Add($"{number}: it has no goal");
            if (!(level.star1 < level.star2 && level.star2 < level.star3)) faults.Add($"{number}: its stars don't rise");
            foreach (var board in level.fields.Select(OutlineOf).Distinct())
            {
                if (seen.TryGetValue(board, out var before) && number - before < FewestBetween) faults.Add($"{number}: the board of level {before}");
                seen[board] = number;
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Levels_hold_enough_for_daily_tasks_and_the_challenge()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        Assert.Empty(Errands.Shortages([.. Enumerable.Range(1, Levels).Select(static number => LevelText.Parse(TextOf(number), number))]));
    }

    [Fact]
    public void Cells_in_the_shade_of_an_object_are_found()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        // Under the iron a biscuit; when it is broken nothing falls or slides into its cell.
        const string Shaded = "moves 20\ncolours 4\nstars 100 200 300\ngoal Hearts 60\n\nboard\ncells  layer\n.....  .....\n.#...  i#...\n.....  b....\n.....  .....\n.....  .....\n";
        Assert.Equal(["board 1: no piece reaches (0,2)"], Shade.Find(LevelText.Parse(Shaded, 50)));
        Assert.Empty(Shade.Find(LevelText.Parse(Shaded.Replace('i', '.'), 50)));
    }

    /// <summary>Where cells and walls are and how pieces flow.</summary>
    private static string OutlineOf(FieldData board) =>
        $"{board.maxCols} {string.Concat(board.levelSquares.Select(square => !square.Exists ? "#" : $"{square.direction}{string.Concat(square.separatorIndexes.Select(wall => wall ? 1 : 0))}"))}";

    /// <summary>Whoever begins meets the new special sweet with one swap.</summary>
    [Theory]
    [InlineData(2, ItemsTypes.HORIZONTAL_STRIPED)]
    [InlineData(2, ItemsTypes.VERTICAL_STRIPED)]
    [InlineData(4, ItemsTypes.PACKAGE)]
    [InlineData(5, ItemsTypes.MULTICOLOR)]
    [InlineData(6, ItemsTypes.MARMALADE)]
    public void What_a_level_teaches_is_one_swap_away(int number, ItemsTypes taught)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        var level = LevelText.Parse(TextOf(number), number);
        for (var seed = 1ul; seed <= 30; seed++)
        {
            var board = new QuickGame(level, QuickGame.Prepare(level), seed).Board;
            var ground = board.Ground;
            Assert.Contains(ground.Cells.SelectMany(cell => ground.Around[cell].Select(beside => (cell, beside))), pair =>
            {
                board.Exchange(pair.cell, pair.beside);
                var earns = board.FindMatchesAt(pair.cell, pair.beside).Exists(match => match.Kind == taught);
                board.Exchange(pair.cell, pair.beside);
                return earns;
            });
        }
    }

    /// <summary>The limits are measured on quick rules: these have to play like the game.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(9)]
    [InlineData(12)]
    [InlineData(14)]
    [InlineData(78)]
    [InlineData(115)]
    public void The_quick_rules_play_like_the_game(int number)
    {
        const int Games = 40;
        var text = TextOf(number);
        double quick;
        using (var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) }))
        {
            using var _ = world.Enter();
            var level = LevelText.Parse(text, number);
            level.limit = Grader.MostMoves;
            quick = Grader.Play(level, 200, 1).Games.Average(static game => game.Moves);
        }
        var faults = new List<string>();
        var real = Enumerable.Range(1, Games).Average(seed => RealPlay.Play(text, seed, faults));
        Assert.Empty(faults);
        Assert.InRange(quick / real, 0.82, 1.22);
    }

    [Fact]
    public void Each_mark_is_won_as_often_as_it_promises()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        for (var number = 43; number <= Levels; number += 61)
        {
            if (Marks.IsRiddle(number)) continue;
            var level = LevelText.Parse(TextOf(number), number);
            var share = Grader.Play(level, 200, 777_000).WonWithin(level.limit);
            Assert.True(Math.Abs(share - Marks.ShareOf(number)) <= 0.12f, $"level {number}: {share}");
        }
    }
}
