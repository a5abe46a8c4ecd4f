namespace Tarnvik.Game.Tests.Pieces;

/// <summary>A special piece survives the match that creates it, but not the next match or explosion.</summary>
public class NewSpecialPieceTests
{
    [Fact]
    public void A_new_special_piece_activates_when_falling_pieces_match_it()
    {
        using var board = new TestBoard("2131/1141/3215");
        Assert.Equal("..../...3/3245", board.Swap(2, 2, 2, 1).ToString());
    }

    /// <summary>One of the four matched pieces is a wrapped piece, which explodes next to the new striped piece.</summary>
    [Fact]
    public void A_new_special_piece_survives_an_explosion_caused_by_its_own_match()
    {
        using var board = new TestBoard("2313/1141");
        board.RunInWorld(() =>
        {
            board[1, 1]!.SetType(ItemsTypes.PACKAGE);
        });
        Assert.Contains('-', board.Swap(2, 0, 2, 1).ToString());
    }

    [Fact]
    public void A_new_special_piece_is_activated_by_a_later_explosion()
    {
        using var board = new TestBoard("2313/1141/25|2");
        board.RunInWorld(() =>
        {
            board[2, 0]!.StartDragging();
            return board[2, 0]!.SwitchDirection(new Vector2(0, 1));
        });
        Assert.True(board.World.RunUntil(() => board.Field.GetSquare(2, 1)!.Item is { dontDestroyForThisCombine: true }, 2));
        board.World.RunFrame();
        board.RunInWorld(() =>
        {
            board[2, 2]!.DestroyItem();
        });
        Assert.DoesNotContain('-', board.WaitUntilBoardSettles().ToString());
    }
}
