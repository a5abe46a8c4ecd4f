/*
 * Starts small levels from text and checks what the player sees on and around the board. Each test
 * joins LevelFileHeader with its own goals and board text, starts a TestLevel and reads the scene
 * inside RunInWorld. Two tests open the 1x images through StartLevelWithImages, while the others
 * start without choosing assets. CountVisibleSprites turns the scene into a number that the arrow
 * and shade tests compare.
 */
namespace Tarnvik.Game.Tests.Level;

/// <summary>Tests the check marks of completed goals, the arrows at exits, and the covers over objects.</summary>
public class BoardDisplayTests
{
    private const string LevelFileHeader = "moves 9\ncolours 5\nstars 1000 2000 3000\n";
    /// <summary>
    /// The blank lines at both ends separate the board from its neighbours, so goals can stand
    /// before it, and a mechanic line or a second board can follow directly.
    /// </summary>
    private const string EmptyBoardLayout = "\nboard\ncells\n......\n......\n......\n......\n\n";

    private static TestLevel StartLevelWithImages(string goalsAndBoards) =>
        new TestLevel(LevelFileHeader + goalsAndBoards, assets: Assets.Open(AssetLoadingMode.Images1x)).Start();

    /// <summary>
    /// Matches the name of the renderer's own object or of its direct parent, but looks no further
    /// up. An object with several active renderers therefore counts several times.
    /// </summary>
    private static int CountVisibleSprites(TestLevel game, string objectName) =>
        game.RunInWorld(() =>
            game.World.Scenes.GetAllComponents<SpriteRenderer>()
                .Count(component => component.IsActive && (component.Object.Name == objectName || component.Object.Parent?.Name == objectName)));

    [Fact]
    public void A_goal_gets_its_check_mark_when_the_last_collected_piece_arrives()
    {
        // Swapping (1,0) down exchanges 0 and 2, so row 1 becomes 000340. These three matching
        // pieces cover the goal of 2.
        using var game = StartLevelWithImages("goal Stars 3\ngoal Hearts 2\n\nboard\npieces\n101234\n020340\n123401\n");
        game.World.RunForSeconds(3);
        var goal = game.LevelData.TargetCounters.Find(static counter => counter.GetTargetName() == "Hearts")!;
        var goalDisplay = game.RunInWorld(() => TargetGUI.AllWidgets.Single(widget => widget.IsActive && widget.subTargetContainer == goal));
        game.Swap(1, 0, Directions.Down);
        // The count in the level data reaches 0 before the display follows. That is why the text
        // still shows 2 after 0.3 seconds, and the check mark is expected only 0.4 seconds later.
        Assert.True(game.World.RunUntil(() => goal.count == 0, 1));
        game.World.RunForSeconds(0.3f);
        Assert.Equal(("2", false), (goalDisplay.text!.Text, goalDisplay.check!.Active));
        game.World.RunForSeconds(0.4f);
        Assert.True(goalDisplay.check.Active);
    }

    [Theory]
    [InlineData("mechanic 0,0 bird", 6)]
    [InlineData("mechanic 0,0 cage", 6)]
    [InlineData("mechanic 0,0 turtle", 6)]
    [InlineData("mechanic 0,1 vase", 0)]
    public void Exit_arrows_appear_only_when_an_object_must_reach_an_exit(string mechanicLine, int expectedArrows)
    {
        using var game = new TestLevel(LevelFileHeader + EmptyBoardLayout + mechanicLine).Start();
        Assert.Equal(expectedArrows, CountVisibleSprites(game, "arrow"));
    }

    [Fact]
    public void The_second_board_already_shows_its_cover_and_conveyor_when_the_level_starts()
    {
        // Both mechanic lines follow the second layout, so they belong to the board with index 1.
        // Nothing runs the world after Start, so the cover and the conveyor must already be built
        // by then.
        using var game = StartLevelWithImages($"goal Hearts 9\n{EmptyBoardLayout}{EmptyBoardLayout}mechanic 0,2 cover_1\nmechanic 3,3 conveyor");
        game.RunInWorld(() =>
        {
            var secondBoard = game.Manager.fieldBoards[1].Object;
            var arrow = secondBoard.GetAllComponents<SpriteRenderer>().First(static child => child.Sprite?.Name == "shelf_arrow");
            Assert.False(secondBoard.GetAllComponents<MeshRenderer>().Single(static child => child.Object.Name == "Painted connected cover").Mesh.IsEmpty);
            Assert.NotEqual(Vector2.Zero, arrow.Object.Position);
        });
    }

    [Fact]
    public void An_object_under_a_cover_is_shaded_until_the_cover_is_destroyed()
    {
        using var game = new TestLevel(LevelFileHeader
            + "\nboard\npieces\n101234\n020340\n......\n\nmechanic 2,2 nougat\nmechanic 2,2 cover_1 width=1 height=1").Start();
        Assert.Equal(2, CountVisibleSprites(game, "Shade"));
        // One hit must remove the cover together with both shades, as no time is run before the
        // second count.
        game.RunInWorld(() => game.Manager.field!.GetSquare(2, 2)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        Assert.Equal(0, CountVisibleSprites(game, "Shade"));
    }
}
