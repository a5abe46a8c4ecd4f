/*
 * Compares the signs on the screen, such as check marks, arrows, covers and shades, with the state
 * of the level behind them. The tests build a level from LevelHeader and a short text, start it,
 * and look into the scene inside Do. StartWithImages supplies 1x pictures for the tests of
 * widgets, cloth and conveyor, and CountVisible does the counting for arrows and shades.
 */
namespace Tarnvik.Game.Tests.Level;

/// <summary>What a board and its goals show is what holds.</summary>
public class BoardSignTests
{
    private const string LevelHeader = "moves 9\ncolours 5\nstars 1000 2000 3000\n";
    private const string EmptyBoard = "\nboard\ncells\n......\n......\n......\n......\n\n";

    private static TestLevel StartWithImages(string text) => new TestLevel(LevelHeader + text, assets: Assets.Open(AssetMode.Pictures1x)).Start();

    /// <summary>
    /// A sprite counts when it is active and its object or the direct parent has the name. The
    /// result is a number of renderers, not of named objects.
    /// </summary>
    private static int CountVisible(TestLevel game, string name) =>
        game.Do(() =>
            game.World.Scenes.AllComponents<SpriteRenderer>().Count(one => one.IsActive && (one.Object.Name == name || one.Object.Parent?.Name == name)));

    [Fact]
    public void A_goal_is_ticked_off_when_its_last_piece_has_come_home()
    {
        using var game = StartWithImages("goal Stars 3\ngoal Hearts 2\n\nboard\npieces\n101234\n020340\n123401\n");
        game.World.Run(3);
        var goal = game.Data.TargetCounters.Find(static one => one.GetTargetName() == "Hearts")!;
        var widget = game.Do(() => TargetGUI.All.Single(one => one.IsActive && one.subTargetContainer == goal));
        // The swap brings the 0 from (1,0) between the zeros at (0,1) and (2,1), which gives a
        // match of three for a goal of 2.
        game.Swap(1, 0, Directions.Down);
        Assert.True(game.World.RunUntil(() => goal.count == 0, 1));
        game.World.Run(0.3f);
        // The goal has already counted down to 0 here, but the widget must wait for the flying
        // piece: it still reads 2 and gets its tick during the next 0.4 seconds.
        Assert.Equal(("2", false), (widget.text!.Text, widget.check!.Active));
        game.World.Run(0.4f);
        Assert.True(widget.check.Active);
    }

    [Theory]
    [InlineData("mechanic 0,0 bird", 6)]
    [InlineData("mechanic 0,0 cage", 6)]
    [InlineData("mechanic 0,0 turtle", 6)]
    [InlineData("mechanic 0,1 vase", 0)]
    public void Exits_are_marked_where_something_must_reach_them(string thing, int arrows)
    {
        using var game = new TestLevel(LevelHeader + EmptyBoard + thing).Start();
        Assert.Equal(arrows, CountVisible(game, "arrow"));
    }

    [Fact]
    public void A_later_board_has_its_cloth_and_its_conveyor_from_the_start()
    {
        using var game = StartWithImages($"goal Hearts 9\n{EmptyBoard}{EmptyBoard}mechanic 0,2 cover_1\nmechanic 3,3 conveyor");
        game.Do(() =>
        {
            // Index 1 is the second board, to which both mechanic lines belong because they follow
            // its cells. It is inspected straight after the start.
            var later = game.Manager.fieldBoards[1].Object;
            var arrow = later.GetAllInChildren<SpriteRenderer>().First(static one => one.Sprite?.Name == "shelf_arrow");
            Assert.False(later.GetAllInChildren<MeshRenderer>().Single(static one => one.Object.Name == "Painted connected cover").Mesh.IsEmpty);
            Assert.NotEqual(Vector2.Zero, arrow.Object.Position);
        });
    }

    [Fact]
    public void What_looks_out_from_under_a_cover_is_dark_until_the_cover_is_gone()
    {
        using var game = new TestLevel(LevelHeader
            + "\nboard\npieces\n101234\n020340\n......\n\nmechanic 2,2 nougat\nmechanic 2,2 cover_1 width=1 height=1").Start();
        Assert.Equal(2, CountVisible(game, "Shade"));
        // Both shades must vanish with this single hit, before any further time is run.
        game.Do(() => game.Manager.field!.GetSquare(2, 2)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        Assert.Equal(0, CountVisible(game, "Shade"));
    }
}
