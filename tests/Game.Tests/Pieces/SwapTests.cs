namespace Tarnvik.Game.Tests.Pieces;

public class SwapTests
{
    [Theory]
    // A plain match, and what it leaves above falls.
    [InlineData("234/112/331", 2, 1, 2, 2, ".../234/332")]
    // What a match earns stays where the hand moved its piece.
    [InlineData("1121/3313", 2, 0, 2, 1, "..-./3323")]
    [InlineData("1121/3313", 2, 1, 2, 0, "..-./3323")]
    [InlineData("12/13/41/12", 0, 2, 1, 2, "../.3/24/|2")]
    [InlineData("11211/33133", 2, 0, 2, 1, "..*../33233")]
    [InlineData("11213/33123/44154", 2, 0, 3, 0, "....3/33223/44w54")]
    [InlineData("121/114", 1, 0, 2, 0, "..2/.b4")]
    // No match: back again.
    [InlineData("12/34", 0, 0, 1, 0, "12/34")]
    public void A_swap_leaves_this_board(string before, int x1, int y1, int x2, int y2, string after)
    {
        using var board = new TestBoard(before);
        Assert.Equal(after, board.Swap(x1, y1, x2, y2).ToString());
        Assert.Empty(board.Errors);
    }

    [Fact]
    public void What_comes_after_a_match_that_burns_during_its_swap_stays()
    {
        using var board = new TestBoard("1121", refill: true);
        board.Drag(3, 0, 2, 0);
        board.World.Run(0.05f);
        board.Do(() =>
        {
            for (var col = 0; col < 3; col++) board[col, 0]!.DestroyItem();
        });
        // The same pieces, come back from their pool as others.
        board.World.Run(0.1f);
        var after = board.ToString();
        Assert.Equal(after, board.WaitUntilSettled().ToString());
        Assert.Equal(30, board.Do(() => LevelManager.Score));
    }

    [Fact]
    public void A_piece_that_burns_on_its_way_back_may_come_again_elsewhere()
    {
        using var board = new TestBoard("12/34", refill: true);
        board.Drag(0, 0, 1, 0);
        board.World.Run(0.25f);
        board.Do(() =>
        {
            for (var row = 0; row < 2; row++) board[1, row]!.DestroyItem();
        });
        board.WaitUntilSettled();
        Assert.All(board.Field.squaresArray, static cell => Assert.Equal(cell.Object.WorldPosition, cell.Item!.Object.WorldPosition));
    }

    [Fact]
    public void Two_swaps_don_t_share_a_piece()
    {
        using var board = new TestBoard("5134/1211/4350");
        board.Drag(1, 1, 1, 2);
        // A pass that ends before the swap does doesn't set its pieces free.
        board.Do(board.Manager.FindMatches);
        board.World.Run(0.3f);
        board.Drag(1, 0, 1, 1);
        Assert.Equal("5134/1211/4350", board.WaitUntilSettled().ToString());
        Assert.Equal(".2../5-34/4350", board.Swap(1, 0, 1, 1).ToString());
    }
}
