/*
 * Checks how presses, drags and taps on a board turn into swaps, booster uses or nothing. Boards
 * are written as text, with rows from top to bottom between slashes and a dot for an empty cell,
 * and cells are addressed by column and row from 0. Input goes either straight to InputHandler
 * inside RunInWorld or as raw pointer events to the world, and the result is compared once the
 * board has settled. Booster tests call SelectBooster before the tap or drag, then read the stock
 * and ActivatedBoost to tell whether it was used.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class BoardInputTests
{
    private const string InitialBoard = "234/112/331";
    /// <summary>
    /// Swapping the 2 at column 2, row 1 with the 1 below it gives 234/111/332. The three 1s vanish
    /// and the top row falls into their place.
    /// </summary>
    private const string BoardAfterSwap = ".../234/332";

    [Theory]
    [InlineData(0.02f, 0, 8, BoardAfterSwap)]
    [InlineData(0.02f, 0, 3, InitialBoard)]
    [InlineData(0.05f, 0.05f, 8, InitialBoard)]
    public void A_slow_drag_swaps_pieces_once_its_total_distance_is_long_enough(
        float downPerFrame, float sidewaysPerFrame, int frameCount, string expectedBoard)
    {
        // The distances are 0.16 down, which swaps, 0.06 down, which is too short, and 0.4 both
        // down and sideways, which is long enough but has no clear direction.
        using var board = new TestBoard(InitialBoard);
        board.RunInWorld(() =>
        {
            var pieceCenter = board.Field.GetSquare(2, 1)!.Object.WorldPosition;
            InputHandler.Instance.MouseDown(pieceCenter);
            // Each position is measured from the start, so a step adds only 0.02. Judging single
            // steps instead of the total would never lead to a swap.
            for (var i = 1; i <= frameCount; i++) InputHandler.Instance.MouseMove(pieceCenter + new Vector2(sidewaysPerFrame, -downPerFrame) * i);
            // The release is back at the starting point, so the swap must already have been
            // decided during the moves.
            InputHandler.Instance.MouseUp(pieceCenter);
        });
        Assert.Equal(expectedBoard, board.WaitUntilBoardSettles().ToString());
    }

    [Theory]
    [InlineData(true)]
    // On a busy computer, all pointer events may arrive in a single frame.
    [InlineData(false)]
    public void Dragging_with_the_pointer_swaps_pieces_even_if_all_events_arrive_at_once(bool hasFramesBetweenEvents)
    {
        using var board = new TestBoard(InitialBoard);
        var (from, to) = board.RunInWorld(() => (GetScreenPosition(board, 2, 1), GetScreenPosition(board, 2, 2)));
        board.World.Input.PostPointerPosition(from);
        board.World.Input.PostButton(PointerButton.Primary, true);
        for (var i = 1; i <= 10; i++)
        {
            // Without these frames, all thirteen events wait in the queue and must still be
            // handled one by one in their order, not merged into the last position.
            if (hasFramesBetweenEvents) board.World.RunFrame();
            board.World.Input.PostPointerPosition(Vector2.Lerp(from, to, i / 10f));
        }
        board.World.Input.PostButton(PointerButton.Primary, false);
        Assert.Equal(BoardAfterSwap, board.WaitUntilBoardSettles().ToString());
    }

    [Fact]
    public void A_piece_dragged_against_the_board_edge_returns_to_its_cell()
    {
        using var board = new TestBoard(InitialBoard);
        // Column 2 is the right edge of this board, so the drag to the right below finds no
        // neighbour to swap with.
        var piece = board[2, 1]!;
        board.RunInWorld(() =>
        {
            var pieceCenter = piece.Object.WorldPosition;
            InputHandler.Instance.MouseDown(pieceCenter);
            InputHandler.Instance.MouseMove(pieceCenter + Vector2.UnitX);
            InputHandler.Instance.MouseUp(pieceCenter);
        });
        board.World.RunForSeconds(0.1f);
        Assert.NotEqual(board.Field.GetSquare(2, 1)!.Object.WorldPosition, piece.Object.WorldPosition);
        // Called while the piece is still away from its cell, as the check above ensures. A second
        // animation started midway must still end exactly at the cell.
        board.RunInWorld(() => piece.DirectionAnimation(null));
        board.World.RunForSeconds(1);
        Assert.Equal(board.Field.GetSquare(2, 1)!.Object.WorldPosition, piece.Object.WorldPosition);
    }

    private static Vector2 GetScreenPosition(TestBoard board, int col, int row) =>
        Camera.Main!.WorldToScreen(board.Field.GetSquare(col, row)!.Object.WorldPosition);

    [Theory]
    [InlineData(BoostType.Bomb, 1, 1, "2.4/132/341")]
    [InlineData(BoostType.ExplodeArea, 0, 0, ".../.42/341")]
    public void Tapping_a_cell_uses_the_selected_booster_there(BoostType boosterType, int col, int row, string expectedBoard)
    {
        // The bomb removes only the 5, and the 3 above falls into the gap. The area booster at the
        // corner removes 2, 3, 1 and 5, after which the 4 slips diagonally from column 2 into
        // column 1.
        using var board = new TestBoard("234/152/341");
        SelectBooster(board, boosterType);
        TapCell(board, col, row);
        Assert.Equal(expectedBoard, board.WaitUntilBoardSettles().ToString());
        Assert.Equal((null, 1), (board.Manager.ActivatedBoost, board.World.Storage.GetInt(boosterType.ToString())));
    }

    [Theory]
    [InlineData(BoostType.Bomb, ItemsTypes.MULTICOLOR)]
    [InlineData(BoostType.ExplodeArea, ItemsTypes.MULTICOLOR)]
    [InlineData(BoostType.Bomb, ItemsTypes.INGREDIENT)]
    public void A_piece_immune_to_the_selected_booster_is_dragged_and_the_booster_is_kept(BoostType boosterType, ItemsTypes immunePieceType)
    {
        using var board = new TestBoard("234/152/341");
        board.RunInWorld(() => board.Field.GetSquare(0, 1)!.GenItem(false, immunePieceType));
        // The new piece must have come to rest first, or the drag could meet a board that is still
        // moving.
        board.WaitUntilBoardSettles();
        SelectBooster(board, boosterType);
        board.Drag(0, 1, 1, 1);
        // Must be read before the board settles, while the swap is under way. It shows that the
        // gesture was taken as a drag and not as a tap.
        Assert.Equal(1, board.Manager.activeSwaps67);
        board.WaitUntilBoardSettles();
        Assert.Equal(2, board.World.Storage.GetInt(boosterType.ToString()));
        Assert.NotNull(board.Manager.ActivatedBoost);
    }

    [Fact]
    public void A_tap_while_pieces_may_still_fall_does_not_use_the_selected_booster()
    {
        using var board = new TestBoard("234/152/341");
        SelectBooster(board, BoostType.Bomb);
        board.RunInWorld(board.Manager.FindMatches);
        // Rules out the drag block as the reason why the tap does nothing: the search for matches
        // alone must hold the booster back.
        Assert.False(board.RunInWorld(() => board.Manager.DragBlocked));
        TapCell(board, 1, 1);
        Assert.Equal("234/152/341", board.WaitUntilBoardSettles().ToString());
        Assert.NotNull(board.Manager.ActivatedBoost);
    }

    [Fact]
    public void A_bomb_booster_destroys_chocolate_in_a_cell_without_a_piece()
    {
        // The c in the block layer puts chocolate at column 0, row 0. The tap aims at the square
        // and not at a piece, so it works on such a cell too.
        using var board = new TestBoard("12/34", blockLayer: "c./..");
        SelectBooster(board, BoostType.Bomb);
        TapCell(board, 0, 0);
        board.WaitUntilBoardSettles();
        Assert.Equal(0, board.Field.CountSquaresByType(SquareTypes.ThrivingBlock));
        Assert.Equal((null, 1), (board.Manager.ActivatedBoost, board.World.Storage.GetInt("Bomb")));
    }

    [Fact]
    public void A_free_move_booster_swaps_pieces_without_a_match_and_costs_no_move()
    {
        using var board = new TestBoard("12/34");
        SelectBooster(board, BoostType.FreeMove);
        Assert.Equal("21/34", board.Swap(0, 0, 1, 0).ToString());
        // This board can't form a match, so a normal swap would not last. The limit is still 99
        // and the move count 0, while the booster is spent.
        Assert.Equal((99, 0, null), (board.Manager.levelData!.limit, board.Manager.moveID, board.Manager.ActivatedBoost));
    }

    [Fact]
    public void Dragging_is_unblocked_after_a_time_limit()
    {
        using var board = new TestBoard("12/34");
        bool IsDragBlockedAfter(float seconds)
        {
            // The seconds add up from one call to the next: 2.9 and then 0.2 make 3.1 since the
            // block was set.
            board.World.RunForSeconds(seconds);
            return board.RunInWorld(() => board.Manager.DragBlocked);
        }

        board.RunInWorld(() => board.Manager.DragBlocked = true);
        Assert.True(IsDragBlockedAfter(2.9f));
        Assert.False(IsDragBlockedAfter(0.2f));

        board.RunInWorld(() => board.Manager.DragBlocked = true);
        // A move counted after the block was set extends the limit: it now ends between 9.9 and
        // 10.1 seconds instead of between 2.9 and 3.1.
        board.Manager.moveID++;
        Assert.True(IsDragBlockedAfter(9.9f));
        Assert.False(IsDragBlockedAfter(0.2f));
    }

    /// <summary>
    /// Press and release happen at the same point with no move between them, so no drag can come of
    /// it.
    /// </summary>
    private static void TapCell(TestBoard board, int col, int row) => board.RunInWorld(() =>
    {
        var cellCenter = board.Field.GetSquare(col, row)!.Object.WorldPosition;
        InputHandler.Instance.MouseDown(cellCenter);
        InputHandler.Instance.MouseUp(cellCenter);
    });

    private static void SelectBooster(TestBoard board, BoostType boosterType) => board.RunInWorld(() =>
    {
        // The stock is kept under the booster's type name. Starting from 2, a use leaves 1 and a
        // refusal leaves 2, which is what the tests check.
        board.World.Storage.Set(boosterType.ToString(), 2);
        return board.Manager.ActivatedBoost = new SceneObject().Add(new BoostIcon { type = boosterType });
    });
}
