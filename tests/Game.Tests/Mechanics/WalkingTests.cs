/*
 * Plays small boards in a simulated world and checks how a completed giant steps down and leaves
 * at the bottom, and how birds fall and take off. The giant tests get a board that receives no new
 * pieces from StartWithoutPieces, finish the turtle with CompleteTurtle, then let game time pass
 * and look at placement, cells and goal counter. Changes to the board go through game.Do, while
 * World.Run and RunUntil move time on. A goal is counted some time after the giant or bird has
 * left the cells, so GoalsLeft is read before and after that wait.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Giants and birds on their way down and off the board.</summary>
public class WalkingTests
{
    /// <summary>Cells without pieces: nothing enters, and what there was is gone.</summary>
    private static TestLevel StartWithoutPieces(string mechanic, string rest = "")
    {
        var game = new TestLevel($"moves 9\ncolours 4\n\nboard\ncells\n....\n....\n....\n....\n....\n....\n\nmechanic {mechanic}\n{rest}").Start();
        // Entry is switched off in a pass of its own before the first piece goes, so that the
        // emptied cells are not filled again.
        game.Do(() =>
        {
            foreach (var cell in game.Manager.field!.squaresArray) cell.isEnterPoint = false;
            foreach (var cell in game.Manager.field.squaresArray) RemovePiece(cell);
        });
        return game;
    }

    private static void RemovePiece(Square cell)
    {
        // Birds stay on the board, because the bird test needs the one that its level text places.
        if (cell.Item is not { } piece || piece is MechanicBirdItem) return;
        // Both links are cut before the object returns to the pool, so that neither the cell nor a
        // reused piece still points at the other.
        piece.square = null;
        cell.Item = null;
        ObjectPooler.Instance.PutBack(piece.Object);
    }

    private static MechanicInstance CompleteTurtle(TestLevel game) => game.Do(() =>
    {
        // The level text places one mechanic, so index 0 is the turtle. The loop ends only because
        // repeated hits complete it.
        var turtle = MechanicBoard.Ensure(game.Manager.field!).Instances[0];
        while (!turtle.IsComplete) turtle.ReceiveAt(CellOf(game, turtle), MechanicHits.New(MechanicHitKind.PowerUp, -1));
        return turtle;
    });

    private static Square CellOf(TestLevel game, MechanicInstance one) => game.Manager.field!.GetSquare(one.Placement.column, one.Placement.row)!;

    private static int GoalsLeft(TestLevel game) => game.Data.TargetCounters[0].count;

    [Fact]
    public void A_giant_walks_down_row_by_row_and_counts_when_it_arrives()
    {
        using var game = StartWithoutPieces("1,1 turtle");
        var turtle = CompleteTurtle(game);
        game.World.Run(0.1f);
        Assert.True(turtle.GiantMoving);
        // The turtle is two cells high. As the step from row 1 begins, Placement already says row
        // 2, and column 1 holds the turtle in rows 1 to 3 until the move ends and row 1 is
        // released.
        Assert.Equal((2, 1), (turtle.Placement.row, game.Manager.animateItems.Count));
        Assert.All(new[] { 1, 2, 3 }, row => Assert.Equal(turtle, game.Manager.field!.GetSquare(1, row)!.Mechanic));
        game.World.Run(0.12f);
        Assert.Null(game.Manager.field!.GetSquare(1, 1)!.Mechanic);

        Assert.True(game.World.RunUntil(() => !turtle.NeedsBottomExit, 2));
        // The giant has left the cells, but its goal drops only during the following 0.8 seconds.
        Assert.Equal(1, GoalsLeft(game));
        Assert.All(game.Manager.field.squaresArray, cell => Assert.Null(cell.Mechanic));
        game.World.Run(0.8f);
        Assert.Equal(0, GoalsLeft(game));
    }

    [Fact]
    public void A_giant_waits_for_pieces_and_for_held_falls()
    {
        using var game = StartWithoutPieces("1,1 turtle");
        // The blocker holds falls back, so the finished turtle must still be in row 1 after a
        // whole second.
        var held = game.Do(() => game.World.Scenes.Add(new SceneObject("hold") { Components = [new GameBlocker()] }));
        game.Do(() => game.Manager.field!.GetSquare(2, 5)!.GenItem(falling: false));
        var turtle = CompleteTurtle(game);
        game.World.Run(1);
        Assert.Equal(1, turtle.Placement.row);

        game.Do(held.Destroy);
        game.World.Run(1);
        // From row 3 the turtle covers rows 3 and 4, and the piece in row 5 stops it. That piece
        // is in column 2 while Placement names column 1, so the turtle's whole width has to be
        // free.
        Assert.Equal((3, 0), (turtle.Placement.row, game.Manager.animateItems.Count));

        game.Do(() => RemovePiece(game.Manager.field!.GetSquare(2, 5)!));
        Assert.True(game.World.RunUntil(() => !turtle.NeedsBottomExit, 1));
    }

    /// <summary>The hit on the cell below also takes what stands beside it: the giant steps there while the cell is still being struck.</summary>
    [Theory]
    [InlineData("mechanic 2,3 hourglass hits=1")]
    [InlineData("layers 2,3 EmptySquare SolidBlock")]
    public void A_giant_outlives_the_hit_that_makes_room_for_it(string beside)
    {
        using var game = StartWithoutPieces("1,1 turtle", beside);
        var turtle = CompleteTurtle(game);
        game.World.Run(0.5f);
        Assert.Equal(1, turtle.Placement.row);
        // The obstacle at 2,3 kept the giant in row 1. The hit lands on 1,3, clears both cells and
        // lets the giant start within the same call, so the rest of that hit must not destroy it.
        game.Do(() => game.Manager.field!.GetSquare(1, 3)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        Assert.Equal((true, true), (turtle.GiantMoving, turtle.Exists()));
        Assert.All(game.Manager.field!.squaresArray, cell => Assert.True(cell.Exists()));
    }

    [Fact]
    public void A_giant_that_was_not_off_the_board_never_counts()
    {
        using var game = StartWithoutPieces("1,1 turtle");
        CompleteTurtle(game);
        game.World.Run(0.3f);
        // Switching the field off in the middle of the walk must end it: no goal is counted, and
        // no entry is left behind in animateItems.
        game.Do(() => game.Manager.field!.Object.Active = false);
        game.World.Run(2);
        Assert.Equal((1, 0), (GoalsLeft(game), game.Manager.animateItems.Count));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_bird_falls_with_the_pieces_and_takes_off_from_an_exit()
    {
        using var game = StartWithoutPieces("2,1 bird");
        var bird = game.Do(() => MechanicBoard.Ensure(game.Manager.field!).Birds.Single());
        game.Do(() => game.Manager.field!.GetSquare(2, 1)!.Item!.DestroyItem(hit: MechanicHits.New(MechanicHitKind.PowerUp, 0)));
        Assert.True(bird.IsRequired);
        Assert.True(game.World.RunUntil(() => !bird.IsRequired, 5), game.StateDescription);
        Assert.All(game.Manager.field!.squaresArray, cell => Assert.Null(cell.Item));
        // At take-off the bird has left its cell and is animating towards a target, but the goal
        // still stands at 1.
        Assert.Equal((1, true), (GoalsLeft(game), game.Manager.animateItems.Contains(bird) && bird.target));
        game.World.Run(1);
        Assert.Equal(0, GoalsLeft(game));
    }

    [Fact]
    public void The_bird_of_a_cage_stands_in_its_cell_before_anything_can_fall_there()
    {
        using var game = new TestLevel("moves 9\ncolours 4\n\nboard\ncells\n....\n....\n....\n....\n....\n\nmechanic 1,1 cage hits=1\n").Start();
        game.Do(() =>
        {
            var cage = MechanicBoard.Ensure(game.Manager.field!).Instances.Single();
            var cell = CellOf(game, cage);
            cage.ReceiveAt(cell, MechanicHits.New(MechanicHitKind.PowerUp, -1));
            // Checked inside the same Do call as the hit, before a frame can run, because a free
            // cell could otherwise take a falling piece first.
            Assert.IsType<MechanicBirdItem>(cell.Item);
        });
        game.WaitUntilSettled();
        Assert.Equal(1, GoalsLeft(game));
        Assert.IsType<MechanicBirdItem>(game.Manager.field!.GetSquare(1, 1)!.Item);
    }
}
