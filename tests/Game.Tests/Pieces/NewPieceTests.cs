namespace Tarnvik.Game.Tests.Pieces;

/// <summary>A special piece in its first moments: safe from the match that made it, and from nothing else.</summary>
public class NewPieceTests
{
    [Fact]
    public void It_fires_when_the_cascade_lines_it_up()
    {
        using var board = new TestBoard("2131/1141/3215");
        Assert.Equal("..../...3/3245", board.Swap(2, 2, 2, 1).ToString());
    }

    /// <summary>The wrapped sweet is one of the four, and goes off when the striped one lies beside it.</summary>
    [Fact]
    public void It_survives_the_blast_that_its_own_match_sets_off()
    {
        using var board = new TestBoard("2313/1141");
        board.Do(() =>
        {
            board[1, 1]!.SetType(ItemsTypes.PACKAGE);
        });
        Assert.Contains('-', board.Swap(2, 0, 2, 1).ToString());
    }

    [Fact]
    public void A_blast_that_begins_after_its_birth_sets_it_off()
    {
        using var board = new TestBoard("2313/1141/25|2");
        board.Do(() =>
        {
            board[2, 0]!.StartDragging();
            return board[2, 0]!.SwitchDirection(new Vector2(0, 1));
        });
        Assert.True(board.World.RunUntil(() => board.Field.GetSquare(2, 1)!.Item is { dontDestroyForThisCombine: true }, 2));
        board.World.Step();
        board.Do(() =>
        {
            board[2, 2]!.DestroyItem();
        });
        Assert.DoesNotContain('-', board.WaitUntilSettled().ToString());
    }
}
