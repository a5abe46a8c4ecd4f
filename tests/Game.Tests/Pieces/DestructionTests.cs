/*
 * Checks what a destroying hit takes, what it spares, and when queued groups run. Boards are
 * written as rows parted by slashes, and cells are addressed by column, then row from the top. A
 * test changes its board inside Do, which hands back the result of the function it runs. Whatever
 * takes time shows only once the world is stepped or run, so the request comes first, then the
 * clock, then the assertion.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class DestructionTests
{
    [Fact]
    public void A_cage_takes_the_hit_for_its_piece()
    {
        // The swap makes row 1 read 111 and row 2 read 332. The caged 1 at column 0 stays, the
        // other two go, and the 3 and the 4 above them drop, which gives 2../134/332.
        using var board = new TestBoard("234/112/331", layer: ".../w../...");
        Assert.Equal("2../134/332", board.Swap(2, 1, 2, 2).ToString());
        Assert.True(board.Do(() => board.Field.GetSquare(0, 1)!.CanGoOut()));
    }

    [Theory]
    [InlineData("used again")]
    [InlineData("another try")]
    [InlineData("other board")]
    public void A_group_that_is_no_longer_meant_is_spared_but_answers(string change)
    {
        using var board = new TestBoard("12/34");
        var answered = board.Do(() =>
        {
            var answer = new bool[1];
            DestroyingPipeline.THIS.DestroyItems(board.Field.GetItems(), callback: () => answer[0] = true);
            // The change must come in the same Do as the request, before the world runs, because
            // the group has to be outdated by the time its turn comes.
            if (change == "another try") board.Manager.BoardAttempt67++;
            if (change == "other board") board.Manager.CurrentSubLevel = 2;
            if (change == "used again") board.Field.GetItems().ForEach(static piece => piece.Juice24Generation++);
            return answer;
        });
        board.World.Run(0.5f);
        Assert.True(answered[0]);
        Assert.Equal("12/34", board.ToString());
    }

    [Fact]
    public void Groups_go_one_after_the_other()
    {
        using var board = new TestBoard("12/34");
        var order = new List<string>();
        board.Do(() =>
        {
            var pause = new Delays(after: static () => Engine.Wait.Seconds(0.2f));
            DestroyingPipeline.THIS.DestroyItems([board.Field.GetSquare(0, 0)!.Item!], pause, () => order.Add(board.ToString()));
            DestroyingPipeline.THIS.DestroyItems([board.Field.GetSquare(1, 0)!.Item!], pause, () => order.Add(board.ToString()));
        });
        board.World.Run(1);
        // The first state still has the 2, so the second group waited for the first. One second
        // leaves room for both pauses of 0.2 s.
        Assert.Equal([".2/34", "../34"], order);
    }

    [Fact]
    public void A_piece_that_never_acts_holds_the_falls_for_a_frame_only()
    {
        using var board = new TestBoard("12/34");
        board.Do(() => board[0, 0]!.Object.Add<GameBlocker>());
        Assert.True(board.Do(() => board.Manager.StopFall));
        board.World.Step();
        board.World.Step();
        Assert.False(board.Do(() => board.Manager.StopFall));
    }

    [Fact]
    public void One_power_up_strikes_as_one_event_until_the_piece_is_used_again()
    {
        using var board = new TestBoard("|2/34");
        board.Do(() =>
        {
            var piece = board[0, 0]!;
            var first = piece.GetMechanicPowerUpHit();
            Assert.Equal(first, piece.GetMechanicPowerUpHit());
            piece.InitItem();
            Assert.NotEqual(first.EventId, piece.GetMechanicPowerUpHit().EventId);
        });
    }

    [Fact]
    public void A_piece_that_the_blast_spared_when_it_uncovered_it_can_become_special_later()
    {
        using var game = new Level.TestLevel("""
            moves 9
            colours 6
            stars 1 2 3
            goal Hearts 99

            board
            pieces
            101234
            012340
            ......

            mechanic 2,2 cover_1 width=1 height=1
            """).Start();
        var cell = game.Manager.field!.GetSquare(2, 2)!;
        var blast = game.Do(static () => MechanicHits.New(MechanicHitKind.PowerUp, -1));
        game.Do(() => cell.DestroyBlock(mechanicHit: blast));
        Assert.True(game.World.RunUntil(() => cell.Item is { IsBusy: false }, 3));
        // This hit carries the same event that opened the cell, so the piece is spared. The half
        // second that follows gives a wrongly begun destruction time to show before SetType is
        // tried.
        game.Do(() => cell.Item!.DestroyItem(hit: blast));
        game.World.Run(0.5f);
        game.Do(() => cell.Item!.SetType(ItemsTypes.PACKAGE));
        Assert.Equal(ItemsTypes.PACKAGE, cell.Item!.currentType);
    }
}
