namespace Tarnvik.Game.Tests.Pieces;

public class PieceSwapTests
{
    [Theory]
    // An ordinary match of three pieces. The pieces above it fall down.
    [InlineData("234/112/331", 2, 1, 2, 2, ".../234/332")]
    // Matches of four or more. The special piece appears in the cell to which the matching piece was moved.
    [InlineData("1121/3313", 2, 0, 2, 1, "..-./3323")]
    [InlineData("1121/3313", 2, 1, 2, 0, "..-./3323")]
    [InlineData("12/13/41/12", 0, 2, 1, 2, "../.3/24/|2")]
    [InlineData("11211/33133", 2, 0, 2, 1, "..*../33233")]
    [InlineData("11213/33123/44154", 2, 0, 3, 0, "....3/33223/44w54")]
    [InlineData("121/114", 1, 0, 2, 0, "..2/.b4")]
    // The swap makes no match, so the pieces move back.
    [InlineData("12/34", 0, 0, 1, 0, "12/34")]
    public void A_swap_leads_to_the_expected_board_after_all_matches_and_falls(
        string initialBoard, int fromCol, int fromRow, int toCol, int toRow, string expectedBoard)
    {
        using var board = new TestBoard(initialBoard);
        Assert.Equal(expectedBoard, board.Swap(fromCol, fromRow, toCol, toRow).ToString());
        Assert.Empty(board.LoggedErrors);
    }

    [Fact]
    public void Pieces_that_replace_destroyed_ones_are_not_moved_by_the_earlier_swap()
    {
        using var board = new TestBoard("1121", hasRefill: true);
        board.Drag(3, 0, 2, 0);
        board.World.RunForSeconds(0.05f);
        board.RunInWorld(() =>
        {
            for (var col = 0; col < 3; col++) board[col, 0]!.DestroyItem();
        });
        // The new pieces reuse the objects of the destroyed ones. The earlier swap of the destroyed pieces must not affect the new ones.
        board.World.RunForSeconds(0.1f);
        var refilledBoard = board.ToString();
        Assert.Equal(refilledBoard, board.WaitUntilBoardSettles().ToString());
        Assert.Equal(30, board.RunInWorld(() => LevelManager.Score));
    }

    [Fact]
    public void A_piece_destroyed_while_swapping_back_can_be_recycled_in_another_cell()
    {
        using var board = new TestBoard("12/34", hasRefill: true);
        board.Drag(0, 0, 1, 0);
        board.World.RunForSeconds(0.25f);
        board.RunInWorld(() =>
        {
            for (var row = 0; row < 2; row++) board[1, row]!.DestroyItem();
        });
        board.WaitUntilBoardSettles();
        Assert.All(board.Field.squaresArray, static cell => Assert.Equal(cell.Object.WorldPosition, cell.Item!.Object.WorldPosition));
    }

    [Fact]
    public void A_piece_that_is_still_being_swapped_cannot_be_swapped_again()
    {
        using var board = new TestBoard("5134/1211/4350");
        board.Drag(1, 1, 1, 2);
        // Even if the game searches for matches during the swap, the player must not be able to move the swapped pieces yet.
        board.RunInWorld(board.Manager.FindMatches);
        board.World.RunForSeconds(0.3f);
        board.Drag(1, 0, 1, 1);
        Assert.Equal("5134/1211/4350", board.WaitUntilBoardSettles().ToString());
        Assert.Equal(".2../5-34/4350", board.Swap(1, 0, 1, 1).ToString());
    }
}
