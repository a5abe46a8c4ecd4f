/*
 * Checks the level files that ship with the game, from their text up to whole games played with
 * them. Validators, the design sketches and the difficulty table are compared with the files
 * first. The later tests play: some on a simulated board with simplified rules, which is fast
 * enough for many seeds, others in the real game without a window. Results that depend on random
 * pieces are tested over several seeds, with a tolerance where chance may spoil a single game. A
 * change to a level file, a sketch, the table or a game rule can therefore fail a test here.
 */
using System.Globalization;
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

public class ShippedLevelTests
{
    private static readonly LevelFiles levelFiles = LevelToolTestHelper.LevelFiles;

    /// <summary>
    /// The second argument of Range is a count, so the numbers run from 1 to MapLevelCount
    /// inclusive. Each call reads the files again.
    /// </summary>
    private static LevelData[] ReadAllShippedLevels() => [.. Enumerable.Range(1, LevelOrderChecker.MapLevelCount).Select(levelFiles.ReadLevel)];

    [Fact]
    public void All_shipped_levels_are_valid_and_pass_the_reviews_of_their_order_and_pacing() => LevelToolTestHelper.RunInWorld(static () =>
    {
        var levels = ReadAllShippedLevels();
        // Problems are collected instead of asserted one by one, so a single run lists the faults
        // of all levels.
        List<string> problems = [
            .. LevelOrderChecker.FindProblems(levels),
            .. LevelPacingChecker.FindProblems(levels, LevelDifficultyTable.ReadMeasurements(levelFiles.DifficultyTablePath))];
        foreach (var level in levels)
        {
            string?[] levelProblems = [
                LevelValidator.FindError(level), .. MechanicValidation.ValidateLevel(level), .. LevelQualityChecker.FindDesignProblems(level)];
            // OfType drops the null entries, which stand for checks that found nothing.
            problems.AddRange(levelProblems.OfType<string>().Select(problem => $"{level.levelNum}: {problem}"));
            // Equal scores fail too: 100, 200, 200 is rejected because two stars would come with
            // the same score.
            if (!(level.star1 < level.star2 && level.star2 < level.star3)) problems.Add($"{level.levelNum}: its star scores don't increase");
        }
        Assert.Empty(problems);
    });

    [Fact]
    public void Each_level_file_matches_its_design_and_its_measured_move_limit() => LevelToolTestHelper.RunInWorld(static () =>
    {
        // Only the text after the first "\nboard" is compared, so goals and move limits may differ
        // from the draft. The limit of 2 keeps any further boards in the compared part.
        static string GetBoardText(LevelData level) => LevelFileFormat.Write(level).Split("\nboard", 2)[1];
        var levelMaker = new LevelBuilder(levelFiles.ReadBoardShapes());
        var sketches = levelFiles.ReadLevelSketches().OrderBy(static sketch => sketch.Level).ToList();
        // The range ends at 41 + (MapLevelCount - 40) - 1 = MapLevelCount. Each level from 41 on
        // needs exactly one sketch; a gap or a duplicate fails here. Levels 1 to 40 aren't
        // compared with a design.
        Assert.Equal(Enumerable.Range(41, LevelOrderChecker.MapLevelCount - 40), sketches.Select(static sketch => sketch.Level));
        Assert.Empty(sketches.Where(sketch => GetBoardText(levelMaker.CreateDraftLevel(sketch)) != GetBoardText(levelFiles.ReadLevel(sketch.Level)))
            .Select(static sketch => sketch.Level).ToList());

        // The first line is skipped, and the third column holds the limit. A trailing "s" is cut
        // off, so "60s" is compared as "60".
        var limits = File.ReadLines(levelFiles.DifficultyTablePath).Skip(1).Take(LevelOrderChecker.MapLevelCount)
            .Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[2].TrimEnd('s'));
        // Limits are matched by position, so the lines of the table must be in level order.
        Assert.Equal(ReadAllShippedLevels().Select(static level => level.limit.ToString(CultureInfo.InvariantCulture)), limits);
    });

    [Theory]
    [InlineData(2, ItemsTypes.HORIZONTAL_STRIPED)]
    [InlineData(2, ItemsTypes.VERTICAL_STRIPED)]
    [InlineData(4, ItemsTypes.PACKAGE)]
    [InlineData(5, ItemsTypes.MULTICOLOR)]
    [InlineData(6, ItemsTypes.MARMALADE)]
    public void Early_levels_start_with_a_swap_that_creates_the_special_piece_they_teach(int levelNumber, ItemsTypes taughtPiece) =>
        LevelToolTestHelper.RunInWorld(() =>
    {
        var level = levelFiles.ReadLevel(levelNumber);
        for (var seed = 1ul; seed <= 30; seed++)
        {
            var board = new SimulatedLevel(level, SimulatedLevel.CreateLayouts(level), seed).Board;
            var layout = board.Layout;
            // One suitable swap between neighbours is enough for each seed.
            Assert.Contains(layout.ExistingCellIndexes.SelectMany(cell => layout.NeighbourCells[cell].Select(neighbour => (cell, neighbour))), pair =>
            {
                board.ExchangePieces(pair.cell, pair.neighbour);
                var createsTaughtPiece = board.FindMatchesAt(pair.cell, pair.neighbour).Exists(match => match.EarnedSpecialType == taughtPiece);
                // Swaps the pieces back, or the next pair would be tried on a changed board. The
                // matches must be searched before this, while the pieces are still exchanged.
                board.ExchangePieces(pair.cell, pair.neighbour);
                return createsTaughtPiece;
            });
        }
    });

    /// <summary>In level 69, one swap starts a chain of eight matches for 240 points. In a few games, random new pieces prevent this chain.</summary>
    [Fact]
    public void One_swap_in_level_69_starts_a_long_chain_of_matches() => Assert.InRange(Enumerable.Range(1, 10).Count(static seed =>
    {
        // Ten seeds are played and at least eight must reach 240 points, so new pieces may break
        // the chain twice.
        using var game = new HeadlessGame(levelFiles.ReadLevelFileText(69), seed);
        game.WaitUntilPlayerCanMove();
        game.Swap((1, 1), (2, 1));
        // Waits for the chain to finish, because the score still grows while matches follow each
        // other.
        game.WaitUntilPlayerCanMove();
        return game.Score >= 240;
    }), 8, 10);

    /// <summary>"43-53" swaps the pieces in column 4, row 3 and column 5, row 3. The solution must win however long the player waits between moves.</summary>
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
    public void The_known_solution_of_a_riddle_level_always_wins_it_with_three_stars(int levelNumber, string solution)
    {
        // Index 0 of "43-53" gives (4, 3) and index 3 gives (5, 3). Each coordinate is one digit,
        // so columns and rows above 9 can't be written.
        static GridPos ParseCell(string move, int index) => (move[index] - '0', move[index + 1] - '0');
        // The seed also sets the pause before each swap. Seeds 1 to 10 wait 0.07 to 0.70 seconds,
        // and the last digits 7, 4, 1, 8, 5, 2, 9, 6, 3, 0 cover a tenth of a second evenly.
        Assert.All(Enumerable.Range(1, 12), seed =>
        {
            using var game = new HeadlessGame(levelFiles.ReadLevelFileText(levelNumber), seed);
            // TakeWhile runs lazily, so the game comes to rest before each move is made. If the
            // player can't move any more, the remaining moves are dropped and the check for a win
            // decides.
            foreach (var move in solution.Split(' ').TakeWhile(_ => game.WaitUntilPlayerCanMove()))
            {
                // Pieces check ten times a second whether they can fall. For each seed, make the swap at a different moment between two checks.
                game.World.RunForSeconds(0.07f * seed);
                game.Swap(ParseCell(move, 0), ParseCell(move, 3));
            }
            Assert.True(game.World.RunUntil(() => game.Manager.GameStatus == GameState.Win, 60));
            Assert.Equal(3, game.World.RunAsCurrentWorld(() => game.Manager.stars));
        });
    }

    /// <summary>
    /// If this test fails, a rule of the game has changed, and all levels must be graded again.
    /// The test uses levels of each difficulty, including one with a time limit and one with several boards.
    /// </summary>
    [Theory]
    [InlineData(43)]
    [InlineData(57)]
    [InlineData(63)]
    [InlineData(84)]
    [InlineData(193)]
    [InlineData(249)]
    [InlineData(455)]
    [InlineData(653)]
    public void The_real_game_takes_as_many_moves_as_the_simulation_and_has_the_intended_win_rate(int levelNumber) => LevelToolTestHelper.RunInWorld(() =>
    {
        var level = levelFiles.ReadLevel(levelNumber);
        var (realGames, simulatedGames) = (LevelDifficultyGrader.GraderUsingHeadlessGame.PlayGames(level, 100, 777_000),
            LevelDifficultyGrader.GraderUsingSimplifiedRules.PlayGames(level, 300, 777_000));
        Assert.Empty(realGames.Games.SelectMany(static game => game.GameErrors));
        // The win rate may differ from the plan by 15 percentage points: a target of 0.50 accepts
        // 0.35 to 0.65.
        Assert.InRange(realGames.GetWinRate(level.limit) - LevelDifficultyPlan.GetTargetWinRate(level), -0.15f, 0.15f);
        // The bounds are nearly reciprocal (1 / 1.22 is about 0.82), so neither side is favoured.
        // Averages of 18 simulated and 20 real moves give 0.9 and pass; 15 and 20 give 0.75 and
        // fail.
        Assert.InRange(simulatedGames.Games.Average(static game => game.MoveCount) / realGames.Games.Average(static game => game.MoveCount), 0.82, 1.22);
    });
}
