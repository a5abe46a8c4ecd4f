/*
 * Checks the level files on disk from three sides. Some tests read the level data and review it or
 * compare it with sketches and measurements, some replay fixed moves in a headless game, and one
 * plays many games and compares the share of wins with a target. Tests that work on level data run
 * their body inside a world from ForgeTestWorld, while the replays create a HeadlessLevel for each
 * seed. They share only the level files, which they read afresh.
 */
using System.Globalization;
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>The levels that the game ships with.</summary>
public class LevelsWorthPlayingTests
{
    private static readonly LevelFiles levelFiles = ForgeTestWorld.LevelFiles;

    /// <summary>
    /// Reads from level 1 upwards without gaps, so index 0 holds level 1. The comparison with the
    /// measurements relies on this order.
    /// </summary>
    private static LevelData[] ReadAllLevels() => [.. Enumerable.Range(1, RoadReview.LevelCount).Select(levelFiles.ReadLevel)];

    [Fact]
    public void All_levels_can_be_played_and_keep_to_the_road() => ForgeTestWorld.RunInWorld(static () =>
    {
        var levels = ReadAllLevels();
        // Faults are collected over the whole set and asserted once at the end, so a failing run
        // names every level that needs work.
        List<string> faults = [.. RoadReview.FindFaults(levels), .. PacingReview.FindFaults(levels, MeasurementTable.Read(levelFiles.MeasurementsPath))];
        foreach (var level in levels)
        {
            // A check may yield null for no fault. OfType drops the nulls before the level number
            // is put in front.
            string?[] own = [LevelValidator.FindError(level), .. MechanicValidation.ValidateLevel(level), .. LevelReview.CheckDesign(level)];
            faults.AddRange(own.OfType<string>().Select(fault => $"{level.levelNum}: {fault}"));
            // Equal stars count as a fault too: 100, 100, 300 fails at the first comparison.
            if (!(level.star1 < level.star2 && level.star2 < level.star3)) faults.Add($"{level.levelNum}: its stars don't rise");
        }
        Assert.Empty(faults);
    });

    [Fact]
    public void Each_file_has_the_boards_of_its_sketch_and_the_limit_that_was_measured() => ForgeTestWorld.RunInWorld(static () =>
    {
        // Cuts at the first board only and keeps all that follows, later boards included. The
        // lines before it, such as the limit, stay out of the comparison.
        static string BoardsOf(LevelData level) => LevelText.Write(level).Split("\nboard", 2)[1];
        var maker = new LevelMaker(levelFiles.ReadBoardShapes());
        var sketches = levelFiles.ReadSketches().OrderBy(static sketch => sketch.Level).ToList();
        // Sketches must cover level 41 up to the last one, each exactly once. A missing or doubled
        // sketch shifts the sequence and fails here.
        Assert.Equal(Enumerable.Range(41, RoadReview.LevelCount - 40), sketches.Select(static sketch => sketch.Level));
        Assert.Empty(sketches.Where(sketch => BoardsOf(maker.CreateDraft(sketch)) != BoardsOf(levelFiles.ReadLevel(sketch.Level)))
            .Select(static sketch => sketch.Level).ToList());

        // Skips the heading and takes the third column of each row, so 35s becomes 35. Rows carry
        // no level number into the comparison: they have to stand in level order.
        var limits = File.ReadLines(levelFiles.MeasurementsPath).Skip(1).Take(RoadReview.LevelCount)
            .Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[2].TrimEnd('s'));
        Assert.Equal(ReadAllLevels().Select(static level => level.limit.ToString(CultureInfo.InvariantCulture)), limits);
    });

    /// <summary>Whoever begins meets the new special sweet with one swap.</summary>
    [Theory]
    [InlineData(2, ItemsTypes.HORIZONTAL_STRIPED)]
    [InlineData(2, ItemsTypes.VERTICAL_STRIPED)]
    [InlineData(4, ItemsTypes.PACKAGE)]
    [InlineData(5, ItemsTypes.MULTICOLOR)]
    [InlineData(6, ItemsTypes.MARMALADE)]
    public void What_a_level_teaches_is_one_swap_away(int number, ItemsTypes taught) => ForgeTestWorld.RunInWorld(() =>
    {
        var level = levelFiles.ReadLevel(number);
        // The lesson must be there on each of 30 starting boards, not just on a lucky one.
        for (var seed = 1ul; seed <= 30; seed++)
        {
            var board = new SimulatedLevel(level, SimulatedLevel.CreateLayouts(level), seed).Board;
            var ground = board.Layout;
            Assert.Contains(ground.Cells.SelectMany(cell => ground.Neighbours[cell].Select(beside => (cell, beside))), pair =>
            {
                // Swaps on the board itself, looks for the match, and swaps back before returning.
                // Without the second swap the next pair would be tried on a changed board.
                board.ExchangePieces(pair.cell, pair.beside);
                var earns = board.FindMatchesAt(pair.cell, pair.beside).Exists(match => match.EarnedSpecial == taught);
                board.ExchangePieces(pair.cell, pair.beside);
                return earns;
            });
        }
    });

    /// <summary>Its sweets are laid for eight bursts in a row, which bring 30 points each. New sweets seldom spoil them.</summary>
    [Fact]
    public void One_push_makes_the_staircase_tumble() => Assert.InRange(Enumerable.Range(1, 10).Count(static seed =>
    {
        using var game = new HeadlessLevel(levelFiles.ReadLevelText(69), seed);
        game.WaitForMove();
        game.Swap((1, 1), (2, 1));
        game.WaitForMove();
        // 240 is eight bursts of 30 points. At least 8 of the 10 seeds have to reach it, so two
        // may be spoilt by new sweets.
        return game.Score >= 240;
    }), 8, 10);

    /// <summary>Each move is two cells, each cell its column and row. Whoever knows them wins each time, however long each move is thought over.</summary>
    [Theory]
    [InlineData(136, "43-53 48-58")]
    [InlineData(172, "44-45 56-57 47-48")]
    [InlineData(210, "56-57 67-68 57-67")]
    [InlineData(250, "26-36 26-27 26-27 26-27")]
    [InlineData(289, "22-23 44-45 23-24")]
    [InlineData(327, "35-45 36-46 73-74 74-84")]
    [InlineData(366, "75-76 26-36 23-33 54-55 35-45")]
    [InlineData(406, "14-24 27-28 43-53 72-82 77-78")]
    [InlineData(443, "32-42 43-53 45-55")]
    [InlineData(483, "37-47 42-43 36-37 36-37")]
    [InlineData(523, "21-22 21-22 46-47 57-67")]
    [InlineData(561, "54-55 34-35 35-36 44-45")]
    [InlineData(598, "26-27 13-14 26-27 35-45")]
    [InlineData(635, "55-56 25-26 26-27 25-26")]
    [InlineData(673, "35-36 26-36 36-37")]
    [InlineData(712, "30-31 03-13 84-85 74-84 37-47 37-38")]
    [InlineData(750, "65-75 34-44 47-57 15-16 16-26")]
    public void A_riddle_has_a_solution_that_needs_no_luck(int number, string solution)
    {
        // In 43-53 the first cell starts at character 0 and the second at 3, giving (4, 3) and (5,
        // 3). Columns and rows must therefore be single digits.
        static GridPos Cell(string move, int at) => (move[at] - '0', move[at + 1] - '0');
        // The seed changes both the random course of the game and the delay before a move, from
        // 0.07 to 0.84 seconds.
        Assert.All(Enumerable.Range(1, 12), seed =>
        {
            using var game = new HeadlessLevel(levelFiles.ReadLevelText(number), seed);
            // TakeWhile is lazy, so the wait happens before each single move. When no further move
            // is awaited, the rest is left out and the checks below decide.
            foreach (var move in solution.Split(' ').TakeWhile(_ => game.WaitForMove()))
            {
                // Sweets look for room ten times a second: each game hits another moment.
                game.World.Run(0.07f * seed);
                game.Swap(Cell(move, 0), Cell(move, 3));
            }
            Assert.True(game.World.RunUntil(() => game.Manager.GameStatus == GameState.Win, 60));
            Assert.Equal(3, game.World.Do(() => game.Manager.stars));
        });
    }

    /// <summary>When this fails, a rule has changed and all levels have to be graded again. One of each mark, a clock, several boards, a shaft.</summary>
    [Theory]
    [InlineData(43)]
    [InlineData(57)]
    [InlineData(63)]
    [InlineData(84)]
    [InlineData(193)]
    [InlineData(249)]
    [InlineData(455)]
    [InlineData(653)]
    public void A_level_is_won_as_often_as_its_mark_promises_and_the_quick_rules_play_like_the_game(int number) => ForgeTestWorld.RunInWorld(() =>
    {
        var level = levelFiles.ReadLevel(number);
        var (real, quick) = (LevelGrader.RealGame.PlayGames(level, 100, 777_000), LevelGrader.Simulation.PlayGames(level, 300, 777_000));
        Assert.Empty(real.Games.SelectMany(static game => game.Faults));
        // With a target of 0.5, a measured share from 0.35 to 0.65 passes.
        Assert.InRange(real.WinShareWithin(level.limit) - LevelDifficulty.TargetWinShareOf(level), -0.15f, 0.15f);
        // If the real game takes 20 moves on average, the simulation may take 16.4 to 24.4.
        Assert.InRange(quick.Games.Average(static game => game.MoveCount) / real.Games.Average(static game => game.MoveCount), 0.82, 1.22);
    });
}
