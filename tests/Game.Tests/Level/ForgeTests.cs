/*
 * Takes short level sketches through the forge and checks the levels, error messages and review
 * results that come out. ParseSketch reads the text and levelMaker turns it into a draft or a
 * finished level. LevelReview then judges a level by simulated games, RoadReview judges levels in
 * their sequence, and PacingReview judges designs and measured results. Tests that build levels
 * run inside ForgeTestWorld.RunInWorld, while the last three work directly on game records,
 * progress values or a HeadlessLevel.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>From a sketch to a level, and what the forge has to say about it.</summary>
public class ForgeTests
{
    /// <summary>
    /// The tests share these two figures and rely on their exact shape. Slab has 5 rows and a hole
    /// at (0,0), and nook has a hole at (1,1); the expected messages quote such sizes, rows and
    /// positions.
    /// </summary>
    private static readonly LevelMaker levelMaker = new(new Forge.BoardShapes("""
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
    /// A slash stands for a line break, so a sketch fits on one line of test data. Single throws
    /// unless the text holds exactly one sketch.
    /// </summary>
    private static LevelSketch ParseSketch(string text) => LevelSketch.ReadAll(text.Split('/')).Single();

    /// <summary>
    /// The two blocks of signs in the sketch are read over the same cells. For example, V at (0,1)
    /// and (0,2) becomes one vase, and its "~" becomes goal=no. DE=lantern numbers the relays in
    /// the order of the letters, so D at (5,4) gets 1 and E at (0,4) gets 2. The sign x at (5,3)
    /// ends up in three places: the layer, the pieces and a separate colour line.
    /// ReplaceLineEndings gives the expected text the line breaks of the platform.
    /// </summary>
    [Fact]
    public void A_sketch_becomes_a_level() => ForgeTestWorld.RunInWorld(static () => Assert.Equal("""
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

        """.ReplaceLineEndings(), LevelText.Write(levelMaker.CreateDraft(ParseSketch(
        "@ 790 feast colours=4 marshmallows cherries=3 ; An idea./: slab V=~vase JK=jamshelf DE=lantern Q=cover_1 F=chute:cherry x=sugar2+lying:colour=2"
        + "/#.F... #...../V....t ....../V.mm.< ....../..mm.x .QQQQ./EJJKKD .QQQQ.")))));

    /// <summary>
    /// Each message must name the place or word at fault. For example, the three R cells at (2,1),
    /// (3,1) and (2,2) don't fill a square, so the message gives the first cell and the required
    /// size.
    /// </summary>
    [Theory]
    [InlineData("@ 50 sugar/: sofa", "there is no figure sofa")]
    [InlineData("@ 50 suggar/: slab", "\"suggar\" is no goal")]
    [InlineData("@ 50 cherries/: slab", "\"cherries\" needs its number")]
    [InlineData("@ 50 sugar/: slab/#...../......", "slab has 5 rows, not 2")]
    [InlineData("@ 50 sugar/: slab/s...../....../....../....../......", "row 0 of slab is #....., not s.....")]
    [InlineData("@ 50 sugar/: slab/#...../..Z.../....../....../......", "the sign Z means nothing")]
    [InlineData("@ 50/: slab R=rose/#...../..RR../..R.../....../......", "R at (2,1) has to be 2 wide and 2 high")]
    [InlineData("@ 50 hearts/: slab F=chute:bear/#...../..F.../....../....../......", "the chute at (2,1) stands where no piece enters")]
    [InlineData("@ 50 sugar/: slab x=sugar+snail/#...../..x.../....../....../......", "Use empty playable cells")]
    public void A_sketch_with_a_mistake_is_refused(string sketch, string reason) => ForgeTestWorld.RunInWorld(() =>
        Assert.Contains(reason, Assert.Throws<FormatException>(() => levelMaker.Make(ParseSketch(sketch))).Message));

    [Theory]
    [InlineData("@ 50 colours=4 hearts moves=14/: slab", null)]
    [InlineData("@ 50 hearts=3/: slab", "too short")]
    [InlineData("@ 50 sugar hearts=30/: slab", "no SugarSquare for its goal")]
    [InlineData("@ 50 colours=4 drops=10/: slab", "games without an end")]
    [InlineData("@ 50 hearts=30/: slab/#...../.111../....../....../......", "board 1: laid sweets match at (1,1)")]
    [InlineData("@ 50 sugar/: nook/: slab/#...../....../ssssss/ssssss/ssssss", "a board is left after one move")]
    // Under the iron a biscuit; when it is broken nothing falls or slides into its cell.
    [InlineData("@ 50 colours=4 hearts=60/: nook/...../i#.../b..../...../.....", "board 1: no piece reaches (0,2)")]
    public void What_spoils_a_level_is_told(string sketch, string? fault) => ForgeTestWorld.RunInWorld(() =>
    {
        // A game without an end is played to the last move that is allowed: a few of them say enough.
        var games = fault == "games without an end" ? 10 : 200;
        var faults = LevelReview.FindFaults(GradedLevel.Grade(levelMaker.Make(ParseSketch(sketch)), LevelGrader.Simulation, games));
        // Null demands an empty list. A named fault only has to be among those found, as one
        // mistake may cause others.
        if (fault == null) Assert.Empty(faults);
        else Assert.Contains(fault, faults);
    });

    /// <summary>
    /// The pair is reviewed in the order given, and the fault is reported for the second level. In
    /// the last case level 110 comes 60 levels after the only cherry goal.
    /// </summary>
    [Theory]
    [InlineData("@ 50 hearts=9/: slab", "@ 109 gems=9/: slab:^", "109: the board of level 50")]
    [InlineData("@ 50 hearts=9/: slab", "@ 51 hearts=20/: nook", "51: the goals of the level before")]
    [InlineData("@ 50 hearts=9/: slab", "@ 52 gems=9/: nook:>", "52: wind comes before level 319")]
    [InlineData("@ 50 cherries=2/: slab", "@ 110 gems=9/: nook", "110: no cherry since level 50")]
    public void What_breaks_the_road_is_told(string first, string second, string fault) => ForgeTestWorld.RunInWorld(() =>
        Assert.Contains(fault, RoadReview.FindFaults([levelMaker.CreateDraft(ParseSketch(first)), levelMaker.CreateDraft(ParseSketch(second))])));

    [Theory]
    [InlineData("@ 50 hearts=30/: slab", null)]
    [InlineData("@ 50 hearts=105/: slab", "105 sweets to collect")]
    [InlineData("@ 50 hearts=80 gems=80/: slab", "80 and 80 sweets to collect")]
    [InlineData("@ 50 hearts=30/: slab turns=21/#...../....t./....../....../......", "board 1: the moves run out before its bombs do")]
    [InlineData("@ 50 colours=6 hearts=9/: slab/: slab/#iiiii/iiiiii/....../iiiiii/iiiiii", "board 2: it begins with")]
    public void What_a_drawing_does_to_its_player_is_told(string sketch, string? fault) => ForgeTestWorld.RunInWorld(() =>
    {
        var faults = PacingReview.CheckDesign(levelMaker.CreateDraft(ParseSketch(sketch))).ToList();
        // Exactly one fault may be reported, and only its beginning is compared. The case for
        // board 2 can therefore leave the rest of the message open.
        if (fault == null) Assert.Empty(faults);
        else Assert.StartsWith(fault, Assert.Single(faults));
    });

    /// <summary>Level 84 comes before a summit, 86 after one, and 15 is for beginners. Lines of an older grading lack their last columns.</summary>
    [Theory]
    [InlineData(84, "0.75 10..20 4.0 50s 0.0 0.20 0.80 0.25 0.50  0.05", "")]
    [InlineData(86, "0.75 10..20 4.0 50s 0.0 0.20 0.80 0.26 0.51  0.06",
        "0.75 of the games are won, not 0.92|0.26 of the games hold a dead stretch|0.51 of the lost games were far from won|bombs end 0.06 of the games")]
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.71 0.99", "")]
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.69 0.98", "0.69 of the beginners win, not 0.80|0.98 of the wins earn two stars")]
    [InlineData(15, "1.00 10..20 4.0 50s 0.0 0.20 0.80 0.00 0.00  0.00 0.71", "1 levels have to be graded again, from 15 to 15")]
    [InlineData(86, "0.75 10..20 4.0 50s 0.0 0.20 0.80", "1 levels have to be graded again, from 86 to 86")]
    public void What_the_table_tells_against_a_level_is_told(int number, string games, string faults) => ForgeTestWorld.RunInWorld(() =>
    {
        var level = levelMaker.CreateDraft(ParseSketch($"@ {number} hearts=30/: slab"));
        // The test data holds only the columns after the first four. For level 15 the line needs
        // two more values at its end, and a line that lacks one or both leads to a request to
        // grade again.
        var table = new Dictionary<int, LevelMeasurements> { [number] = LevelMeasurements.ParseLine($"   {number} quiet    20  0.80 {games}")! };
        // The number prefix is removed so that the cases can list the bare messages, whose order
        // counts. The first two cases mark the limits: 0.25, 0.50 and 0.05 pass, while 0.26, 0.51
        // and 0.06 are reported.
        Assert.Equal(faults, string.Join('|', PacingReview.FindFaults([level], table)).Replace($"{number}: ", ""));
    });

    [Theory]
    [InlineData(4, true)]
    [InlineData(5, false)]
    public void Of_fifty_levels_some_have_nothing_in_the_way(int free, bool told) => ForgeTestWorld.RunInWorld(() =>
    {
        // The numbers run from 41 to 90. With free at 4, levels 41 to 44 get the sign s and the
        // other 46 get b, so four levels count as having nothing in the way.
        var levels = Enumerable.Range(41, 50).Select(number =>
            levelMaker.CreateDraft(ParseSketch($"@ {number} hearts=30/: slab/#...../....../...{(number <= 40 + free ? "s" : "b")}../....../......"))).ToList();
        Assert.Equal(told, PacingReview.FindFaults(levels, new Dictionary<int, LevelMeasurements>()).Contains("41-90: 4 levels have nothing in the way"));
    });

    [Fact]
    public void A_stretch_is_dead_when_nothing_is_even_knocked_at()
    {
        static Forge.MoveRecord Made(int at, bool barren) => new(at, true, barren, IsFarFromWin: true);
        var game = new GameRecord();
        // Moves 1 to 4 and 6 to 10 are barren. Within 9 moves the longest run is 4, which isn't
        // dead yet; the tenth move makes it 5, and the share rises from 0 to 1 because there is
        // only one game.
        game.MoveRecords.AddRange("bbbb.bbbbb".Select(static (sign, index) => Made(index + 1, sign == 'b')));
        var report = new GameStatistics([game]);
        Assert.Equal((0, 1, 1), (report.DeadStretchShareWithin(9), report.DeadStretchShareWithin(10), report.FarLossShareWithin(10)));
    }

    [Fact]
    public void Chocolate_that_has_grown_brings_no_goal_nearer()
    {
        var before = new BoardProgress(GoalsLeft: 9, ObjectHits: 0, FallenDistance: 0, ObstaclesLeft: 0, ChocolateLeft: 9, ReadySpecials: 0);
        // Growth raises both counts from 9 to 10, which must not pass for an achievement. Clearing
        // one piece lowers both to 8, and that does bring the goal nearer.
        Assert.True((before with { GoalsLeft = 10, ChocolateLeft = 10 }).HasAchievedNothingSince(before));
        Assert.False((before with { GoalsLeft = 8, ChocolateLeft = 8 }).HasNoGoalProgressSince(before));
    }

    [Fact]
    public void Laid_sweets_keep_their_colours_when_chance_matches_them()
    {
        // With three colours, chance often puts a third 0 or 1 beside a laid pair. Such a match
        // has to be resolved by changing the random piece, so the four laid cells are checked over
        // many seeds.
        for (var seed = 1; seed <= 20; seed++)
        {
            using var game = new HeadlessLevel("moves 9\ncolours 3\nstars 1 2 3\ngoal Hearts 90\nboard\npieces\n.....\n..00.\n.....\n..11.\n.....\n", seed);
            game.WaitForMove();
            Assert.Equal([0, 0, 1, 1],
                new GridPos[] { (2, 1), (3, 1), (2, 3), (3, 3) }.Select(cell => game.Manager.field!.GetSquare(cell.X, cell.Y)!.Item!.color));
        }
    }
}
