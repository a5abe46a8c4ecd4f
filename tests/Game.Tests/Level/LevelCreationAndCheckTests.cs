/*
 * Follows a level through the forge: a short sketch is parsed, built into a level, tuned and
 * graded by simulated games, and checked for problems. Sketches are given as one string and parsed
 * by ParseLevelSketch, and the shared levelBuilder turns them into levels with the two board
 * shapes defined here. Most of these steps run inside LevelToolTestHelper.RunInWorld. Tests of the
 * file handling write to a temporary folder instead, and the tests of statistics and progress
 * build their records directly.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>Tests the forge, a tool that creates levels from sketches and checks them.</summary>
public class LevelCreationAndCheckTests
{
    /// <summary>
    /// The slab is 6 wide and 5 high with a hole at (0,0); the nook is 5 by 5 with a hole at (1,1).
    /// The sketches below refer to these shapes by name and repeat their holes, so changing a shape
    /// here changes many expected results.
    /// </summary>
    private static readonly LevelBuilder levelBuilder = new(new Forge.BoardShapeCatalogue("""
        @ slab 6x5 plain
        #.....
        ......
        ......
        ......
        ......
        @ nook 5x5 plain
        .....
        .#...
        .....
        .....
        .....
        """.Split('\n')));

    /// <summary>
    /// A slash stands for a line break, which keeps a whole sketch in one attribute argument.
    /// Single fails unless the text describes exactly one level.
    /// </summary>
    private static LevelSketch ParseLevelSketch(string sketchText) => LevelSketch.ParseSketches(sketchText.Split('/')).Single();

    /// <summary>
    /// Each row of the sketch holds two drawings side by side, so the cover Q in the second can lie
    /// over cells that the first already uses. The ~ before vase becomes goal=no. The order of the
    /// letters in DE=lantern gives the relay numbers, so D is 1 and E is 2 although E stands
    /// further left. The symbol x joins two things: sugar2 becomes the S in the layer, and the
    /// lying piece becomes a - with a piece line of its own.
    /// </summary>
    [Fact]
    public void A_level_sketch_is_converted_into_a_complete_level_file() => LevelToolTestHelper.RunInWorld(static () => Assert.Equal("""
        moves 21
        colours 4
        stars 1000 2000 3000
        goal Marshmallow until-moves-out
        goal Cherries 3 until-moves-out
        SpawnerExits generateIngredientOnlyFromSpawner

        board bomb-turns=14
        cells   layer   pieces
        #.....  #.....  #.....
        ......  ......  .....t
        .....<  ..ss..  ......
        ......  ..ss.S  .....-
        ......  ......  ......

        spawner 2,0 chance=0.12 cherry drops=Ingredient
        mechanic 0,1 vase goal=no
        mechanic 0,4 lantern relay=2
        mechanic 1,4 jamshelf width=2 height=1
        mechanic 3,4 jamshelf width=2 height=1
        mechanic 5,4 lantern relay=1
        mechanic 1,3 cover_1 width=4 height=2
        big 2,2 Marshmallow 2x2
        piece 5,3 colour=2

        """.ReplaceLineEndings(), LevelFileFormat.Write(levelBuilder.CreateDraftLevel(ParseLevelSketch(
        "@ 790 feast colours=4 marshmallows cherries=3 ; An idea./: slab V=~vase JK=jamshelf DE=lantern Q=cover_1 F=chute:cherry x=sugar2+lying:colour=2"
        + "/#.F... #...../V....t ....../V.mm.< ....../..mm.x .QQQQ./EJJKKD .QQQQ.")))));

    /// <summary>
    /// Positions in the messages are column and row, counted from 0. A drawing must repeat the
    /// holes of its shape, so s in place of # in row 0 is refused. The text hits=2 is read like
    /// DE=lantern: the letters are taken as symbols and 2 is looked up as an object. The rose needs
    /// a full square of 2 by 2, but only three cells are drawn. Parsing and building both run
    /// inside the check, so the mistake may be found in either step.
    /// </summary>
    [Theory]
    [InlineData("@ 50 sugar/: sofa", "unknown board shape sofa")]
    [InlineData("@ 50 sugar/: slab/@51 sugar/: slab", "\"@51 sugar\" must begin like \"@ 53\" or \": napkin\"")]
    [InlineData("@ 50 suggar/: slab", "\"suggar\" isn't a goal")]
    [InlineData("@ 50 cherries/: slab", "\"cherries\" needs a number")]
    [InlineData("@ 50 sugar/: slab/#...../......", "slab has 5 rows, not 2")]
    [InlineData("@ 50 sugar/: slab/s...../....../....../....../......", "row 0 of slab is #....., not s.....")]
    [InlineData("@ 50 sugar/: slab/#...../..Z.../....../....../......", "the symbol Z is unknown")]
    [InlineData("@ 50/: slab V=vase hits=2/#...../...V../...V../....../......", "unknown object 2 in \"hits=2\"")]
    [InlineData("@ 50/: slab R=rose/#...../..RR../..R.../....../......", "R at (2,1) must be 2 wide and 2 high")]
    [InlineData("@ 50 hearts/: slab F=chute:bear/#...../..F.../....../....../......", "the chute at (2,1) is at a cell where no pieces enter the board")]
    [InlineData("@ 50 sugar/: slab x=sugar+snail/#...../..x.../....../....../......", "Use empty playable cells")]
    public void A_level_sketch_with_a_mistake_is_rejected_with_the_reason(string sketchText, string expectedError) => LevelToolTestHelper.RunInWorld(() =>
        Assert.Contains(expectedError, Assert.Throws<FormatException>(() => levelBuilder.BuildLevel(ParseLevelSketch(sketchText))).Message));

    [Fact]
    public void Hidden_files_of_a_text_editor_are_not_read_as_sketches()
    {
        using var folder = new TemporaryFolder();
        Directory.CreateDirectory($"{folder.Path}/design/sketches");
        File.WriteAllText($"{folder.Path}/design/sketches/a.txt", "@ 41 sugar\n");
        // The name begins with a dot. If this file were read, its text would be refused, because a
        // sketch has to begin with @ and a level number.
        File.WriteAllText($"{folder.Path}/design/sketches/.#a.txt", "not a sketch");
        Assert.Equal(41, Assert.Single(new LevelFiles(folder.Path).ReadLevelSketches()).Level);
    }

    [Fact]
    public void Two_sketches_of_the_same_level_are_reported()
    {
        using var folder = new TemporaryFolder();
        Directory.CreateDirectory($"{folder.Path}/design/sketches");
        // Level 42 stands in both files and level 41 in one, so the repetition can only be found
        // by comparing across files.
        File.WriteAllText($"{folder.Path}/design/sketches/a.txt", "@ 41 sugar\n@ 42 sugar\n");
        File.WriteAllText($"{folder.Path}/design/sketches/b.txt", "@ 42 hearts\n");
        Assert.Equal("Level 42 has two sketches.", Assert.Throws<FormatException>(new LevelFiles(folder.Path).ReadLevelSketches).Message);
    }

    /// <summary>
    /// A null means that no problem may be found at all. The row .111.. has three equal sweets,
    /// reported at the first of them, (1,1). In the sketch with two boards the goal is sugar, but
    /// the nook, which comes first, holds none.
    /// </summary>
    [Theory]
    [InlineData("@ 50 colours=4 hearts moves=14/: slab", null)]
    [InlineData("@ 50 hearts=3/: slab", "too short")]
    [InlineData("@ 50 sugar hearts=30/: slab", "no SugarSquare, although it is a goal")]
    [InlineData("@ 50 colours=4 drops=10/: slab", "too many endless games")]
    [InlineData("@ 50 hearts=30/: slab/#...../.111../....../....../......", "board 1: prepared sweets already match at (1,1)")]
    [InlineData("@ 50 sugar/: nook/: slab/#...../....../ssssss/ssssss/ssssss", "a board is often finished after one move")]
    // When the biscuit (b) is broken, its cell stays empty. The iron block (i) and the hole (#) keep pieces from falling or sliding into the cell.
    [InlineData("@ 50 colours=4 hearts=60/: nook/...../i#.../b..../...../.....", "board 1: pieces can't reach (0,2)")]
    public void The_quality_checker_reports_problems_in_a_single_level(string sketchText, string? expectedProblem) =>
        LevelToolTestHelper.RunInWorld(() =>
    {
        // Games that don't end by themselves take long, so play only ten of them.
        var gameCount = expectedProblem == "too many endless games" ? 10 : 200;
        // The sketch becomes a level, the level is played gameCount times under simplified rules,
        // and the checker judges those games. A level may have more problems than the expected
        // one.
        var problems = LevelQualityChecker.FindProblems(
            DifficultyGradedLevel.GradeLevel(
                levelBuilder.BuildLevel(ParseLevelSketch(sketchText)), LevelDifficultyGrader.GraderUsingSimplifiedRules, gameCount));
        if (expectedProblem == null) Assert.Empty(problems);
        else Assert.Contains(expectedProblem, problems);
    });

    [Fact]
    public void A_beginner_level_that_is_never_won_gets_the_highest_allowed_move_limit() => LevelToolTestHelper.RunInWorld(static () =>
    {
        // The slab has 29 cells and six colours, so 900 hearts are far out of reach. One game is
        // enough to show this, and the tuner has to stop at its upper bound instead of searching
        // on.
        var level = levelBuilder.CreateDraftLevel(ParseLevelSketch("@ 25 colours=6 hearts=900/: slab"));
        // TuneLevel writes the limit it has found into the level itself, which is why the level is
        // read afterwards.
        new LevelDifficultyTuner(LevelDifficultyGrader.GraderUsingSimplifiedRules, level, gameCount: 1).TuneLevel();
        Assert.Equal(LevelDifficultyGrader.MaxMovesPerGame, level.limit);
    });

    [Fact]
    public void The_star_scores_of_a_level_with_a_time_limit_can_be_reached_in_this_time() => LevelToolTestHelper.RunInWorld(static () =>
    {
        var level = levelBuilder.CreateDraftLevel(ParseLevelSketch("@ 50 seconds=60 points=2/: slab"));
        var games = new LevelDifficultyTuner(LevelDifficultyGrader.GraderUsingSimplifiedRules, level, gameCount: 200).TuneLevel();
        // The win rate is asked for at the limit that the level has after tuning. At least half of
        // the 200 games must reach the goal in that time.
        Assert.InRange(games.GetWinRate(level.limit), 0.5f, 1);
    });

    /// <summary>
    /// The second level is judged against the first. A different number doesn't make a different
    /// goal, so hearts=9 and hearts=20 count as the same, and the mark in slab:^ doesn't make a
    /// different board. In the last case 60 levels lie between the cherries of level 50 and level
    /// 110, which has none.
    /// </summary>
    [Theory]
    [InlineData("@ 50 hearts=9/: slab", "@ 109 gems=9/: slab:^", "109: has the same board as level 50")]
    [InlineData("@ 50 hearts=9/: slab", "@ 51 hearts=20/: nook", "51: has the same goals as the level before")]
    [InlineData("@ 50 hearts=9/: slab", "@ 52 gems=9/: nook:>", "52: wind appears before level 319")]
    [InlineData("@ 50 cherries=2/: slab", "@ 110 gems=9/: nook", "110: no cherry since level 50")]
    public void The_level_order_checker_reports_levels_that_do_not_fit_the_levels_before_them(
        string firstSketch, string secondSketch, string expectedProblem) =>
        LevelToolTestHelper.RunInWorld(() =>
        Assert.Contains(expectedProblem,
            LevelOrderChecker.FindProblems(
                [levelBuilder.CreateDraftLevel(ParseLevelSketch(firstSketch)), levelBuilder.CreateDraftLevel(ParseLevelSketch(secondSketch))])));

    /// <summary>
    /// The first cup has a size but no group. In the second case the two drawings differ, yet the
    /// name alone decides, because sketches refer to shapes by name.
    /// </summary>
    [Theory]
    [InlineData("@ cup 3x3/.../.../...", "The board shape cup needs a size and a group.")]
    [InlineData("@ cup 3x3 plain/.../.../.../@ cup 3x3 plain/.../.#./...", "Two board shapes are named cup.")]
    public void A_wrong_board_shape_is_rejected_with_the_reason(string shapes, string expectedError) =>
        Assert.Equal(expectedError, Assert.Throws<FormatException>(() => new Forge.BoardShapeCatalogue(shapes.Split('/'))).Message);

    /// <summary>
    /// Two goals are judged together, so 80 and 80 are reported as a pair. A bomb with 21 turns
    /// outlasts the moves of its level and can't do harm. In the last case iron blocks leave a
    /// single free row of six cells on the second board, so there is little to swap.
    /// </summary>
    [Theory]
    [InlineData("@ 50 hearts=30/: slab", null)]
    [InlineData("@ 50 hearts=105/: slab", "105 sweets to collect")]
    [InlineData("@ 50 hearts=80 gems=80/: slab", "80 and 80 sweets to collect")]
    [InlineData("@ 50 hearts=30/: slab turns=21/#...../....t./....../....../......", "board 1: the moves end before a bomb can explode")]
    [InlineData("@ 50 colours=6 hearts=9/: slab/: slab/#iiiii/iiiiii/....../iiiiii/iiiiii", "board 2: it starts with only")]
    public void The_pacing_checker_reports_tedious_goals_harmless_bombs_and_boards_with_few_moves(string sketchText, string? expectedProblem) =>
        LevelToolTestHelper.RunInWorld(() =>
    {
        var problems = LevelPacingChecker.FindDesignProblems(levelBuilder.CreateDraftLevel(ParseLevelSketch(sketchText))).ToList();
        // Single also makes sure that the expected problem is the only one. The start of the text
        // is compared because some messages go on after it.
        if (expectedProblem == null) Assert.Empty(problems);
        else Assert.StartsWith(expectedProblem, Assert.Single(problems));
    });

    /// <summary>
    /// The level's measurements begin with the win rate. The three numbers after "0.80" are the shares of boring games, of defeats that were far from a win,
    /// and of games lost to bombs. The checker ignores the values in between.
    /// </summary>
    [Theory]
    // The difficulty rises before the very hard level 85, and drops after it. Players should win 75% of the games in level 84, and 92% in level 86.
    [InlineData(84, "0.75 10..20 4.0 50s 0.0 0.20 0.80 0.25 0.50  0.05", "")]
    [InlineData(86, "0.75 10..20 4.0 50s 0.0 0.20 0.80 0.26 0.51  0.06",
        "0.75 of the games are won instead of 0.92|0.26 of the games have a long series of useless moves|0.51 of the lost games were far from won|bombs decide 0.06 of the games")]
    // For this beginner level, two numbers are added at the end: the win rate of beginners (0.71), and the share of wins with at least two stars (0.99).
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.71 0.99", "")]
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.69 0.98",
        "0.69 of the beginners win instead of 0.80|0.98 of the wins earn at least two stars")]
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.71", "1 levels must be graded again, from 15 to 15")]
    [InlineData(86, "0.75 10..20 4.0 50s 0.0 0.20 0.80", "1 levels must be graded again, from 86 to 86")]
    public void The_pacing_checker_reports_levels_whose_measurements_miss_the_targets(int levelNumber, string measurements, string expectedProblems) =>
        LevelToolTestHelper.RunInWorld(() =>
    {
        // The draft gives only the number and the goal; the measurements come from the table line
        // below. The values lie close to the limits: shares of 0.25, 0.50 and 0.05 pass in level
        // 84, while 0.26, 0.51 and 0.06 are reported in level 86. A line that ends too early isn't
        // judged by what it has, but leads to the request to grade the level again.
        var level = levelBuilder.CreateDraftLevel(ParseLevelSketch($"@ {levelNumber} hearts=30/: slab"));
        var table = new Dictionary<int, LevelMeasurements>
        {
            [levelNumber] = LevelMeasurements.ParseTableLine(
            $"   {levelNumber} quiet    20  0.80 {measurements}")!
        };
        // The level's number is cut from the start of each message, so that the expected texts can
        // do without it. No problems at all give an empty string.
        Assert.Equal(expectedProblems, string.Join('|', LevelPacingChecker.FindProblems([level], table)).Replace($"{levelNumber}: ", ""));
    });

    [Fact]
    public void Only_the_first_of_several_lines_with_measurements_of_a_level_counts()
    {
        using var folder = new TemporaryFolder();
        var file = $"{folder.Path}/measured.txt";
        // The two lines differ only in the number after 0.80, which is the one read as
        // VerificationWinRate.
        File.WriteAllLines(file, new[] { "0.40", "0.60" }.Select(static won => $"   50 quiet    20  0.80 {won} 10..20 4.0 50s 0.0 0.20 0.80 0.25 0.50 0.05"));
        // The second line neither replaces the first nor fails as a repeated key, so 0.60 is
        // dropped.
        Assert.Equal(0.4f, LevelDifficultyTable.ReadMeasurements(file)[50].VerificationWinRate);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(5, false)]
    public void The_pacing_checker_reports_too_few_levels_without_obstacles(int levelsWithoutObstacles, bool isReported) =>
        LevelToolTestHelper.RunInWorld(() =>
    {
        // The range covers levels 41 to 90. With 4, levels 41 to 44 get a piece of sugar, which is
        // no obstacle, and the others get a biscuit, which is one. Four levels without obstacles
        // are too few, five are enough.
        var levels = Enumerable.Range(41, 50).Select(number =>
            levelBuilder.CreateDraftLevel(
                ParseLevelSketch($"@ {number} hearts=30/: slab/#...../....../...{(number <= 40 + levelsWithoutObstacles ? "s" : "b")}../....../......")))
                .ToList();
        // The table is empty, so other problems can be reported too; the test looks for this one
        // message among them.
        Assert.Equal(isReported,
            LevelPacingChecker.FindProblems(levels, new Dictionary<int, LevelMeasurements>()).Contains("41-90: 4 levels have no obstacles"));
    });

    [Fact]
    public void A_simulated_player_is_bored_only_after_five_useless_moves_in_a_row_within_the_move_limit()
    {
        static Forge.MoveRecord CreateMove(int moveNumber, bool hasNoEffect) => new(moveNumber, true, hasNoEffect, IsFarFromWin: true);
        var game = new SimulatedGameRecord();
        // A b is a useless move and the dot a useful one. Moves 1 to 4 and 6 to 10 are useless,
        // and the index is raised by one because moves are counted from 1.
        game.MoveRecords.AddRange("bbbb.bbbbb".Select(static (sign, index) => CreateMove(index + 1, sign == 'b')));
        var statistics = new SimulatedGameStatistics([game]);
        // With a limit of 9 the longest series is four moves, so the player isn't bored; the tenth
        // move makes it five. There is one game, so each rate is either 0 or 1.
        Assert.Equal((0, 1, 1), (statistics.GetBoredPlayerRate(9), statistics.GetBoredPlayerRate(10), statistics.GetShareOfLossesFarFromWin(10)));
    }

    [Fact]
    public void Overlapping_ranges_of_levels_contain_each_level_once() =>
        Assert.Equal([40, 41, 42, 99], LevelToolCommands.ParseLevelNumbers("99,41-42,40-41"));

    [Fact]
    public void Destroying_chocolate_that_has_just_grown_is_not_progress_toward_a_goal()
    {
        var before = new SimulatedBoardProgress(
            RemainingGoalCount: 9, ObjectStateChecksum: 0, FruitFallDistance: 0, RemainingObstacleCount: 0, RemainingChocolateCount: 9,
            NeededSpecialPieceCount: 0);
        // When chocolate grows, the goal and the chocolate both rise from 9 to 10, and this must
        // not pass for progress.
        Assert.True((before with { RemainingGoalCount = 10, RemainingChocolateCount = 10 }).HasNoProgressSince(before));
        // A fall to 8 is below the 9 from before, so here something was really gained for the
        // goal.
        Assert.False((before with { RemainingGoalCount = 8, RemainingChocolateCount = 8 }).HasNoGoalProgressSince(before));
    }

    /// <summary>
    /// Both files can be read as text but break a rule of the game: seven colours are above the
    /// maximum of six, and Heart lacks the last letter of Hearts. The message names the level so
    /// that its file can be found.
    /// </summary>
    [Theory]
    [InlineData("colours 7\ngoal Hearts 30", "Level 50, 3 to 6 colours are allowed, not 7")]
    [InlineData("colours 4\ngoal Heart 30", "Level 50: unknown goal Heart")]
    public void A_level_that_the_game_cannot_play_is_rejected_when_the_forge_reads_it(string settings, string expectedError)
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText($"{folder.Path}/Level_50.txt", $"moves 9\n{settings}\nboard\ncells\n....\n....\n....\n");
        LevelToolTestHelper.RunInWorld(() =>
            Assert.Equal(expectedError, Assert.Throws<InvalidLevelException>(() => new LevelFiles(folder.Path).ReadLevel(50)).Message));
    }

    [Fact]
    public void Grading_a_level_changes_only_the_numbers_in_its_file()
    {
        using var folder = new TemporaryFolder();
        var file = $"{folder.Path}/Level_50.txt";
        // The text holds traps for a careless replacement: a comment that looks like a moves line,
        // leading spaces, a tab, and numbers in a comment behind the limit.
        File.WriteAllText(file, "; moves 1\n  moves\t24 ; or seconds 60\nstars 1 2 3   ; points\ngoal Hearts 30\n");
        // The level's number selects the file. Only 24 and 1 2 3 may change, while the goal's 30,
        // the spacing and the comments must come back exactly as they were.
        new LevelFiles(folder.Path).UpdateMoveOrTimeLimitAndStarScores(new LevelData { levelNum = 50, limit = 17, star1 = 100, star2 = 200, star3 = 300 });
        Assert.Equal("; moves 1\n  moves\t17 ; or seconds 60\nstars 100 200 300   ; points\ngoal Hearts 30\n", File.ReadAllText(file));
    }

    [Fact]
    public void Pieces_placed_by_the_level_file_keep_their_colours_when_random_pieces_match_them()
    {
        // The pieces around the prepared ones are random, so several seeds are needed to meet
        // cases where a random piece would complete a line.
        for (var seed = 1; seed <= 20; seed++)
        {
            // Two pairs are prepared, 0 0 in row 1 and 1 1 in row 3. With only three colours a
            // neighbour often gets the same colour, and then the random piece has to give way, not
            // the pair.
            using var game = new HeadlessGame("moves 9\ncolours 3\nstars 1 2 3\ngoal Hearts 90\nboard\npieces\n.....\n..00.\n.....\n..11.\n.....\n", seed);
            game.WaitUntilPlayerCanMove();
            Assert.Equal([0, 0, 1, 1],
                new GridPos[] { (2, 1), (3, 1), (2, 3), (3, 3) }.Select(cell => game.Manager.field!.GetSquare(cell.X, cell.Y)!.Item!.color));
        }
    }
}
