/*
 * Follows destruction from the request to the settled board: cages, cancelled and queued groups,
 * blocked falls, hit IDs and pieces freed by a blast. RunInWorld makes a change or reads a value
 * within the board's world and returns the result. DestroyItems only queues its group, so the
 * tests let frames or seconds pass before they look at the board or at what the callback noted.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class PieceDestructionTests
{
    [Fact]
    public void A_match_destroys_the_cage_and_not_the_piece_in_it()
    {
        using var board = new TestBoard("234/112/331", blockLayer: ".../w../...");
        // Only two of the three matched 1s disappear, because the hit on the caged one is spent on
        // its cage. The 3 and the 4 fall into the gaps, and the 2 stays above the freed piece.
        Assert.Equal("2../134/332", board.Swap(2, 1, 2, 2).ToString());
        // With the cage gone the piece may leave its cell again.
        Assert.True(board.RunInWorld(() => board.Field.GetSquare(0, 1)!.CanGoOut()));
    }

    [Theory]
    [InlineData("used again")]
    [InlineData("another try")]
    [InlineData("other board")]
    public void A_pending_destruction_is_cancelled_if_the_board_changes_but_its_callback_still_runs(string boardChange)
    {
        using var board = new TestBoard("12/34");
        var hasCallbackRun = board.RunInWorld(() =>
        {
            // An array is used so that the test and the callback share one flag. A plain bool
            // would be returned as a copy, before the callback has run.
            var callbackFlag = new bool[1];
            DestroyingPipeline.THIS.DestroyItems(board.Field.GetItems(), onCompleted: () => callbackFlag[0] = true);
            if (boardChange == "another try") board.Manager.BoardAttempt67++;
            if (boardChange == "other board") board.Manager.CurrentSubLevel = 2;
            if (boardChange == "used again") board.Field.GetItems().ForEach(static piece => piece.Juice24Generation++);
            return callbackFlag;
        });
        board.World.RunForSeconds(0.5f);
        // Callers may be waiting for the callback, so a cancelled group must still report its end,
        // although no piece has gone.
        Assert.True(hasCallbackRun[0]);
        Assert.Equal("12/34", board.ToString());
    }

    [Fact]
    public void Groups_of_pieces_are_destroyed_one_after_the_other()
    {
        using var board = new TestBoard("12/34");
        var boardStates = new List<string>();
        board.RunInWorld(() =>
        {
            // The pause follows the destruction of a group and holds back the next one. The
            // callbacks therefore see one piece gone, then two.
            var pause = new Delays(after: static () => Engine.Wait.Seconds(0.2f));
            DestroyingPipeline.THIS.DestroyItems([board.Field.GetSquare(0, 0)!.Item!], pause, () => boardStates.Add(board.ToString()));
            DestroyingPipeline.THIS.DestroyItems([board.Field.GetSquare(1, 0)!.Item!], pause, () => boardStates.Add(board.ToString()));
        });
        board.World.RunForSeconds(1);
        Assert.Equal([".2/34", "../34"], boardStates);
    }

    [Fact]
    public void Pieces_can_fall_again_if_the_piece_that_blocked_them_does_not_explode()
    {
        using var board = new TestBoard("12/34");
        // The blocker stops falls as soon as it is added. Nothing ever destroys this piece, so the
        // block has to end by itself, here within two frames.
        board.RunInWorld(() => board[0, 0]!.Object.Add<GameBlocker>());
        Assert.True(board.RunInWorld(() => board.Manager.StopFall));
        board.World.RunFrame();
        board.World.RunFrame();
        Assert.False(board.RunInWorld(() => board.Manager.StopFall));
    }

    [Fact]
    public void All_hits_by_a_special_piece_have_the_same_ID_until_the_piece_is_recycled()
    {
        using var board = new TestBoard("|2/34");
        board.RunInWorld(() =>
        {
            var piece = board[0, 0]!;
            var firstHit = piece.GetMechanicPowerUpHit();
            Assert.Equal(firstHit, piece.GetMechanicPowerUpHit());
            // InitItem begins a new use of the piece. With the old ID, its next strike would be
            // taken for the one already dealt.
            piece.InitItem();
            Assert.NotEqual(firstHit.EventId, piece.GetMechanicPowerUpHit().EventId);
        });
    }

    [Fact]
    public void A_piece_uncovered_by_a_blast_can_still_become_a_special_piece_later()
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
        // One hit is made and kept, since both calls below must carry the same event for the piece
        // to count as already uncovered by it.
        var blast = game.RunInWorld(static () => MechanicHits.New(MechanicHitKind.PowerUp, -1));
        game.RunInWorld(() => cell.DestroyBlock(mechanicHit: blast));
        // The uncovered cell needs time to get a piece that is no longer busy, and hitting it
        // sooner would test something else.
        Assert.True(game.World.RunUntil(() => cell.Item is { IsBusy: false }, 3));
        game.RunInWorld(() => cell.Item!.DestroyItem(hit: blast));
        game.World.RunForSeconds(0.5f);
        game.RunInWorld(() => cell.Item!.SetType(ItemsTypes.PACKAGE));
        // The type changes only if the spared hit left the piece in normal use.
        Assert.Equal(ItemsTypes.PACKAGE, cell.Item!.currentType);
    }
}
