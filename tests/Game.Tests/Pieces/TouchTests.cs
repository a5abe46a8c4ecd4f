/*
 * Drives pieces and boosters on a small TestBoard by touch and compares the board text once it has
 * settled. Touches come either as direct InputHandler calls at world positions, made inside
 * board.Do, or as events posted to World.Input at screen positions from ScreenPositionOf. In a
 * board text the rows run from the top, parted by slashes, while GetSquare takes the column first:
 * in 234/112/331 cell (2, 1) holds the 2. The booster tests call SelectBooster before the touch,
 * because the touch then finds a booster waiting.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class TouchTests
{
    private const string BoardBefore = "234/112/331";
    /// <summary>
    /// Swapping the 2 at (2, 1) with the 1 below it makes the middle row 111. That row goes and 234
    /// falls by one, which leaves .../234/332.
    /// </summary>
    private const string BoardAfterMatch = ".../234/332";

    /// <summary>
    /// Eight frames of 0.02 add up to 0.16, which swaps; three add up to 0.06, which does not. The
    /// last case goes 0.4 down and 0.4 aside, and such an even diagonal leaves the board as it was.
    /// </summary>
    [Theory]
    // The way since the press counts, not that of one frame.
    [InlineData(0.02f, 0, 8, BoardAfterMatch)]
    [InlineData(0.02f, 0, 3, BoardBefore)]
    [InlineData(0.05f, 0.05f, 8, BoardBefore)]
    public void A_slow_drag_swaps_too(float down, float aside, int frames, string after)
    {
        using var board = new TestBoard(BoardBefore);
        board.Do(() =>
        {
            var place = board.Field.GetSquare(2, 1)!.Object.WorldPosition;
            InputHandler.Instance.MouseDown(place);
            // World y grows upward, so a way down is subtracted.
            for (var i = 1; i <= frames; i++) InputHandler.Instance.MouseMove(place + new Vector2(aside, -down) * i);
            // The release is back at the place of the press, so the swap has to be decided by the
            // moves before it.
            InputHandler.Instance.MouseUp(place);
        });
        Assert.Equal(after, board.WaitUntilSettled().ToString());
    }

    [Theory]
    [InlineData(true)]
    // The computer was busy meanwhile: all comes at once.
    [InlineData(false)]
    public void The_pointer_of_the_window_drags_pieces(bool inTime)
    {
        using var board = new TestBoard(BoardBefore);
        var (from, to) = board.Do(() => (ScreenPositionOf(board, 2, 1), ScreenPositionOf(board, 2, 2)));
        board.World.Input.PostPointer(from);
        board.World.Input.PostButton(PointerButton.Primary, true);
        for (var i = 1; i <= 10; i++)
        {
            // With these steps the press and the moves reach the game in separate frames. Without
            // them the press, ten positions and the release queue up until WaitUntilSettled runs
            // the world.
            if (inTime) board.World.Step();
            board.World.Input.PostPointer(Vector2.Lerp(from, to, i / 10f));
        }
        board.World.Input.PostButton(PointerButton.Primary, false);
        Assert.Equal(BoardAfterMatch, board.WaitUntilSettled().ToString());
    }

    [Fact]
    public void A_piece_that_nods_while_it_bumps_against_the_wall_comes_to_rest_in_its_cell()
    {
        using var board = new TestBoard(BoardBefore);
        var piece = board[2, 1]!;
        board.Do(() =>
        {
            var place = piece.Object.WorldPosition;
            InputHandler.Instance.MouseDown(place);
            // Column 2 is the last of three, so no neighbour lies to the right and the piece can
            // only bump.
            InputHandler.Instance.MouseMove(place + Vector2.UnitX);
            InputHandler.Instance.MouseUp(place);
        });
        board.World.Run(0.1f);
        // Proves that the bump is still under way. Otherwise the nod would start from rest and the
        // test would show nothing.
        Assert.NotEqual(board.Field.GetSquare(2, 1)!.Object.WorldPosition, piece.Object.WorldPosition);
        board.Do(() => piece.DirectionAnimation(null));
        board.World.Run(1);
        Assert.Equal(board.Field.GetSquare(2, 1)!.Object.WorldPosition, piece.Object.WorldPosition);
    }

    private static Vector2 ScreenPositionOf(TestBoard board, int col, int row) =>
        Camera.Main!.ToScreen(board.Field.GetSquare(col, row)!.Object.WorldPosition);

    /// <summary>
    /// The bomb takes the 5 at (1, 1) and the 3 above drops into the gap. The area blast in the
    /// corner takes 2, 3, 1 and 5; the 4 from the top right then ends one row lower in the column
    /// to its left, giving .42 in the middle.
    /// </summary>
    [Theory]
    [InlineData(BoostType.Bomb, 1, 1, "2.4/132/341")]
    [InlineData(BoostType.ExplodeArea, 0, 0, ".../.42/341")]
    public void A_tap_with_a_booster_strikes_there(BoostType kind, int col, int row, string after)
    {
        using var board = new TestBoard("234/152/341");
        SelectBooster(board, kind);
        TapCell(board, col, row);
        Assert.Equal(after, board.WaitUntilSettled().ToString());
        // SelectBooster put two in stock, so one left means that the tap has used up exactly one.
        Assert.Equal((null, 1), (board.Manager.ActivatedBoost, board.World.Store.Int(kind.ToString())));
    }

    [Theory]
    [InlineData(BoostType.Bomb, ItemsTypes.MULTICOLOR)]
    [InlineData(BoostType.ExplodeArea, ItemsTypes.MULTICOLOR)]
    [InlineData(BoostType.Bomb, ItemsTypes.INGREDIENT)]
    public void A_piece_that_the_booster_cannot_strike_is_dragged_and_the_booster_waits(BoostType kind, ItemsTypes sturdy)
    {
        using var board = new TestBoard("234/152/341");
        board.Do(() => board.Field.GetSquare(0, 1)!.GenItem(false, sturdy));
        board.WaitUntilSettled();
        SelectBooster(board, kind);
        board.Drag(0, 1, 1, 1);
        // One running swap right after the drag shows that the touch went to the piece and not to
        // the booster.
        Assert.Equal(1, board.Manager.activeSwaps67);
        board.WaitUntilSettled();
        // The stock is still the two of SelectBooster, and the booster stays active for a later
        // tap.
        Assert.Equal(2, board.World.Store.Int(kind.ToString()));
        Assert.NotNull(board.Manager.ActivatedBoost);
    }

    [Fact]
    public void A_bomb_breaks_a_spreading_block_though_no_piece_lies_there()
    {
        // The layer text lies over the board cell by cell, so its c marks (0, 0), the cell tapped
        // below.
        using var board = new TestBoard("12/34", layer: "c./..");
        SelectBooster(board, BoostType.Bomb);
        TapCell(board, 0, 0);
        board.WaitUntilSettled();
        Assert.Equal(0, board.Field.CountSquaresByType(SquareTypes.ThrivingBlock));
        Assert.Equal((null, 1), (board.Manager.ActivatedBoost, board.World.Store.Int("Bomb")));
    }

    [Fact]
    public void A_free_move_stands_without_a_match_and_costs_none()
    {
        using var board = new TestBoard("12/34");
        SelectBooster(board, BoostType.FreeMove);
        Assert.Equal("21/34", board.Swap(0, 0, 1, 0).ToString());
        // No three pieces can line up on a board of two by two, yet the swap stays. The limit is
        // still 99 and moveID still 0, while the booster is spent.
        Assert.Equal((99, 0, null), (board.Manager.levelData!.limit, board.Manager.moveID, board.Manager.ActivatedBoost));
    }

    [Fact]
    public void A_block_that_nobody_lifts_lifts_itself_unless_another_move_has_begun()
    {
        using var board = new TestBoard("12/34");
        // Runs the world on from where the last call stopped, so the seconds of successive calls
        // add up.
        bool BlockedAfter(float seconds)
        {
            board.World.Run(seconds);
            return board.Do(() => board.Manager.DragBlocked);
        }

        board.Do(() => board.Manager.DragBlocked = true);
        // Still blocked after 2.9 seconds and free after 3.1, so the block lifts at about three
        // seconds.
        Assert.True(BlockedAfter(2.9f));
        Assert.False(BlockedAfter(0.2f));

        board.Do(() => board.Manager.DragBlocked = true);
        // Raised after the block was set, so the move at hand is no longer the one that was
        // blocked. The block then holds past 9.9 seconds and is gone by 10.1.
        board.Manager.moveID++;
        Assert.True(BlockedAfter(9.9f));
        Assert.False(BlockedAfter(0.2f));
    }

    private static void TapCell(TestBoard board, int col, int row) => board.Do(() =>
    {
        // Press and release share one place and one Do, so there is no way between them that could
        // count as a drag.
        var place = board.Field.GetSquare(col, row)!.Object.WorldPosition;
        InputHandler.Instance.MouseDown(place);
        InputHandler.Instance.MouseUp(place);
    });

    private static void SelectBooster(TestBoard board, BoostType kind) => board.Do(() =>
    {
        // The stock is kept under the name of the kind, the same key that the tests read
        // afterwards. Two are stored so that a use leaves one and can be told from an emptied or
        // untouched stock.
        board.World.Store.Set(kind.ToString(), 2);
        return board.Manager.ActivatedBoost = new SceneObject().Add(new BoostIcon { type = kind });
    });
}
