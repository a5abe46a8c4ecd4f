/*
 * Plays small levels in which a giant or a bird is released and has to travel down and off the
 * board. StartLevelWithoutPieces clears the board, HitGiantUntilFree opens the giant, and the
 * tests then let game time pass and look at cells, running animations and the goal counter.
 * Leaving the board and completing the goal are separate moments: the counter drops only some time
 * after the object has gone. Changes to the game go through RunInWorld, during which no game time
 * passes.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Tests how freed giants (large animals) and birds move down and leave the board.</summary>
public class GiantAndBirdMovementTests
{
    /// <summary>Starts a level whose board stays free of pieces, so that nothing blocks the object's path.</summary>
    private static TestLevel StartLevelWithoutPieces(string boardObject, string extraLines = "")
    {
        // The board is four columns wide and six rows high, so row 5 is the bottom row.
        var game = new TestLevel($"moves 9\ncolours 4\n\nboard\ncells\n....\n....\n....\n....\n....\n....\n\nmechanic {boardObject}\n{extraLines}").Start();
        game.RunInWorld(() =>
        {
            // Entry points are switched off on all cells before the first piece is removed, so
            // that no new pieces flow into the emptied board.
            foreach (var cell in game.Manager.field!.squaresArray) cell.isEnterPoint = false;
            foreach (var cell in game.Manager.field.squaresArray) RemovePiece(cell);
        });
        return game;
    }

    private static void RemovePiece(Square cell)
    {
        // Birds are kept because they sit in a cell like a piece but are the object under test.
        if (cell.Item is not { } piece || piece is MechanicBirdItem) return;
        // Both directions of the link are cleared before the object returns to the pool, so
        // neither the cell nor the pooled piece still refers to the other.
        piece.square = null;
        cell.Item = null;
        ObjectPooler.Instance.PutBack(piece.Object);
    }

    private static MechanicInstance HitGiantUntilFree(TestLevel game) => game.RunInWorld(() =>
    {
        // Takes the first object on the board, so a level with several must list the giant first.
        // Every pass sends a newly created hit, and no time passes between them.
        var giant = MechanicBoard.Ensure(game.Manager.field!).Instances[0];
        while (!giant.IsComplete) giant.ReceiveAt(GetCellOfObject(game, giant), MechanicHits.New(MechanicHitKind.PowerUp, -1));
        return giant;
    });

    /// <summary>
    /// Gives the cell at the object's current placement, one corner of a larger footprint; it
    /// changes as a giant walks.
    /// </summary>
    private static Square GetCellOfObject(TestLevel game, MechanicInstance owner) =>
        game.Manager.field!.GetSquare(owner.Placement.column, owner.Placement.row)!;

    private static int GetRemainingGoalCount(TestLevel game) => game.LevelData.TargetCounters[0].count;

    [Fact]
    public void A_freed_giant_walks_down_and_completes_its_goal_after_leaving_the_board()
    {
        using var game = StartLevelWithoutPieces("1,1 turtle");
        var giant = HitGiantUntilFree(game);
        game.World.RunForSeconds(0.1f);
        Assert.True(giant.GiantMoving);
        // In the middle of a step the giant holds three rows: row 1, which it is leaving, and rows
        // 2 and 3, which it is entering. Its placement already names the new row.
        Assert.Equal((2, 1), (giant.Placement.row, game.Manager.animateItems.Count));
        Assert.All(new[] { 1, 2, 3 }, row => Assert.Equal(giant, game.Manager.field!.GetSquare(1, row)!.Mechanic));
        game.World.RunForSeconds(0.12f);
        // Once the step is over, the row left behind is free again.
        Assert.Null(game.Manager.field!.GetSquare(1, 1)!.Mechanic);

        Assert.True(game.World.RunUntil(() => !giant.NeedsBottomExit, 2));
        // The giant has left the cells, but its goal is still open; it is counted within the next
        // 0.8 seconds.
        Assert.Equal(1, GetRemainingGoalCount(game));
        Assert.All(game.Manager.field.squaresArray, cell => Assert.Null(cell.Mechanic));
        game.World.RunForSeconds(0.8f);
        Assert.Equal(0, GetRemainingGoalCount(game));
    }

    [Fact]
    public void A_giant_waits_while_a_piece_blocks_its_path_or_the_board_is_paused()
    {
        using var game = StartLevelWithoutPieces("1,1 turtle");
        var blocker = game.RunInWorld(() => game.World.Scenes.Add(new SceneObject("hold") { Components = [new GameBlocker()] }));
        // Column 2 is the giant's right lane, so this one piece in the bottom row is enough to
        // stop it.
        game.RunInWorld(() => game.Manager.field!.GetSquare(2, 5)!.GenItem(falling: false));
        var giant = HitGiantUntilFree(game);
        game.World.RunForSeconds(1);
        // The path is open for two rows, so only the GameBlocker can be holding the giant in row
        // 1.
        Assert.Equal(1, giant.Placement.row);

        game.RunInWorld(blocker.Destroy);
        game.World.RunForSeconds(1);
        // In row 3 the giant covers rows 3 and 4 and stands right above the piece. While it waits
        // it must not count as a running animation.
        Assert.Equal((3, 0), (giant.Placement.row, game.Manager.animateItems.Count));
        var body = game.RunInWorld(() => game.World.Scenes.FindObject("Visual")!.FindComponentInSelfOrDescendants<SpriteRenderer>()!);
        Assert.Equal("turtle_free_0", body.Sprite!.Name);

        game.RunInWorld(() => RemovePiece(game.Manager.field!.GetSquare(2, 5)!));
        Assert.True(game.World.RunUntil(() => !giant.NeedsBottomExit, 1));
    }

    /// <summary>
    /// A hit destroys the obstacle below the turtle (a giant animal), so the turtle moves down immediately. The same hit must not damage the turtle.
    /// </summary>
    [Theory]
    [InlineData("mechanic 2,3 hourglass hits=1")]
    [InlineData("layers 2,3 EmptySquare SolidBlock")]
    public void A_giant_is_not_damaged_by_the_hit_that_clears_its_path(string neighbourLine)
    {
        using var game = StartLevelWithoutPieces("1,1 turtle", neighbourLine);
        var giant = HitGiantUntilFree(game);
        // Half a second without movement shows that the obstacle under the right lane really holds
        // the giant.
        game.World.RunForSeconds(0.5f);
        Assert.Equal(1, giant.Placement.row);
        // The hit goes to column 1, directly under the giant and beside the obstacle in column 2.
        // The giant must be moving as soon as the call returns.
        game.RunInWorld(() => game.Manager.field!.GetSquare(1, 3)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        Assert.Equal((true, true), (giant.GiantMoving, giant.Exists()));
        Assert.All(game.Manager.field!.squaresArray, cell => Assert.True(cell.Exists()));
    }

    [Fact]
    public void A_giant_does_not_complete_its_goal_if_its_board_is_hidden_before_it_leaves()
    {
        using var game = StartLevelWithoutPieces("1,1 turtle");
        HitGiantUntilFree(game);
        game.World.RunForSeconds(0.3f);
        game.RunInWorld(() => game.Manager.field!.Object.Active = false);
        game.World.RunForSeconds(2);
        // The goal stays open, and the animation must still be taken off the list although its
        // board is inactive.
        Assert.Equal((1, 0), (GetRemainingGoalCount(game), game.Manager.animateItems.Count));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_bird_falls_like_a_piece_and_completes_its_goal_after_flying_away()
    {
        using var game = StartLevelWithoutPieces("2,1 bird");
        var bird = game.RunInWorld(() => MechanicBoard.Ensure(game.Manager.field!).Birds.Single());
        // A power-up hit must not remove the bird, which is still required afterwards.
        game.RunInWorld(() => game.Manager.field!.GetSquare(2, 1)!.Item!.DestroyItem(hit: MechanicHits.New(MechanicHitKind.PowerUp, 0)));
        Assert.True(bird.IsRequired);
        Assert.True(game.World.RunUntil(() => !bird.IsRequired, 5), game.StateDescription);
        Assert.All(game.Manager.field!.squaresArray, cell => Assert.Null(cell.Item));
        // The bird has left its cell but is still flying to its target, so the goal is counted
        // only later.
        Assert.Equal((1, true), (GetRemainingGoalCount(game), game.Manager.animateItems.Contains(bird) && bird.target));
        game.World.RunForSeconds(1);
        Assert.Equal(0, GetRemainingGoalCount(game));
    }

    [Fact]
    public void Opening_a_cage_places_its_bird_in_the_cell_immediately()
    {
        // Here the pieces stay on the board, so the bird has something to rest on.
        using var game = new TestLevel("moves 9\ncolours 4\n\nboard\ncells\n....\n....\n....\n....\n....\n\nmechanic 1,1 cage hits=1\n").Start();
        game.RunInWorld(() =>
        {
            var cage = MechanicBoard.Ensure(game.Manager.field!).Instances.Single();
            var cell = GetCellOfObject(game, cage);
            cage.ReceiveAt(cell, MechanicHits.New(MechanicHitKind.PowerUp, -1));
            // Checked within the same call as the hit, so the bird has to be there before any game
            // time passes.
            Assert.IsType<MechanicBirdItem>(cell.Item);
        });
        game.WaitUntilBoardSettles();
        Assert.Equal(1, GetRemainingGoalCount(game));
        Assert.IsType<MechanicBirdItem>(game.Manager.field!.GetSquare(1, 1)!.Item);
    }
}
