/*
 * Checks what pieces do over time: the countdown of time bombs, the payment of time bonuses, and
 * the speed and pausing of falls. Each test builds a small TestBoard, changes pieces directly
 * through RunInWorld, lets simulated time pass and then reads the piece, the level data or the
 * board's text. The tests take their reference to a piece before the action, so they can follow
 * the same object after it has moved or been destroyed.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class PieceTimingTests
{
    [Fact]
    public void A_time_bomb_counts_down_each_turn_and_loses_the_level_at_zero()
    {
        // The level sets time bombs to 3 turns, but the game gives each bomb at least 10.
        using var board = new TestBoard("t2/34", changeLevel: static level => level.fields[0].bombTimer = 3);
        var bomb = (itemTimeBomb)board[0, 0]!;
        Assert.Equal(10, bomb.timer);
        // Twelve turns are two more than the bomb has, so the 0 below also shows that the timer
        // doesn't become negative.
        for (var turn = 0; turn < 12; turn++) board.RunInWorld(() => bomb.OnTurnEnd());
        Assert.Equal(0, bomb.timer);
        board.RunInWorld(() => board.Manager.CheckWinLose());
        Assert.Equal(GameState.BombFailed, board.Manager.GameStatus);

        var hasExploded = false;
        // The callback reports the end of the explosion. The cell and the limit are checked only
        // after that.
        board.RunInWorld(() => bomb.ExlodeAnimation(false, () => hasExploded = true));
        Assert.True(board.World.RunUntil(() => hasExploded, 5));
        Assert.Null(board[0, 0]);
        Assert.Equal(0, board.Manager.levelData!.limit);

        // Another time bomb may reuse this object, so its appearance must have been reset.
        Assert.Same(bomb.Object, board.RunInWorld(() => ObjectPooler.Instance.GetPooledObject("TimeBomb")));
        Assert.Equal((true, 0), (bomb.anim!.Enabled, bomb.GetSpriteRenderer()!.OrderInLayer));
    }

    [Fact]
    public void Destroying_a_piece_with_a_time_bonus_adds_five_seconds_once()
    {
        // The result must be exactly 50 + 5 = 55, so the test also relies on the limit not running
        // down while the board settles.
        using var board = new TestBoard("234/152/341", changeLevel: static level => (level.limitType, level.limit) = (LIMIT.TIME, 50));
        var piece = board[1, 1]!;
        board.RunInWorld(() =>
        {
            piece.PrepareForPoolUse77();
            piece.plusTimeObj = piece.itemAnimTransform.Add(PlusFiveBonus.Create(piece));
            piece.DestroyItem();
            // The second call comes before any time passes. If it paid the bonus again, the limit
            // would be 60.
            piece.DestroyItem();
        });
        board.WaitUntilBoardSettles();
        Assert.Equal(55, board.Manager.levelData!.limit);
        Assert.Null(piece.plusTimeObj);
    }

    [Fact]
    public void A_time_bonus_is_lost_when_its_piece_becomes_a_special_piece()
    {
        using var board = new TestBoard("*|4/234/341", changeLevel: static level => (level.limitType, level.limit) = (LIMIT.TIME, 50));
        var stripedPieceColor = board[1, 0]!.color;
        board.RunInWorld(() =>
        {
            // Remove all time bonuses that pieces have received by chance, so that only the one added below is left.
            foreach (var item in board.Field.GetItems()) item.PrepareForPoolUse77();
            var piece = board[0, 1]!;
            // The swap joins the colour bomb with the striped piece. With the striped piece's
            // colour, this piece is one of those that the swap turns into special pieces.
            piece.color = stripedPieceColor;
            piece.plusTimeObj = piece.itemAnimTransform.Add(PlusFiveBonus.Create(piece));
        });
        board.Swap(0, 0, 1, 0);
        Assert.Equal(50, board.Manager.levelData!.limit);
    }

    [Fact]
    public void A_piece_falls_three_cells_within_a_quarter_of_a_second()
    {
        using var board = new TestBoard("1/2/3/4");
        var piece = board[0, 0]!;
        board.RunInWorld(() => { foreach (var row in (int[])[1, 2, 3]) board[0, row]!.DestroyItem(); });
        // Wait for the start of the fall first, so that the quarter of a second covers only the
        // fall itself and not the destruction before it.
        Assert.True(board.World.RunUntil(() => piece.falling));
        Assert.True(board.World.RunUntil(() => !piece.falling && piece.square!.row == 3, 0.25f));
    }

    [Fact]
    public void A_paused_fall_continues_from_where_it_stopped()
    {
        using var board = new TestBoard("1/2/3/4/5/2");
        var piece = board[0, 0]!;
        float GetPieceHeight() => board.RunInWorld(() => piece.Object.WorldPosition.Y);
        // Five free cells make the fall long enough for the piece to be still on its way when it
        // is paused.
        board.RunInWorld(() => { foreach (var row in (int[])[1, 2, 3, 4, 5]) board[0, row]!.DestroyItem(); });
        Assert.True(board.World.RunUntil(() => piece.falling));
        board.World.RunForSeconds(0.1f);

        // Stop all falling pieces, as the game does while some pieces are destroyed.
        var blocker = board.RunInWorld(() => Engine.World.Current.Scenes.Add(new Engine.SceneObject("actor")).Add<GameBlocker>());
        // Run one frame with the blocker in place before reading the height that must then stay
        // the same.
        board.World.RunFrame();
        var pausedHeight = GetPieceHeight();
        board.World.RunForSeconds(0.5f);
        Assert.Equal(pausedHeight, GetPieceHeight());
        board.RunInWorld(() => blocker.Release());
        board.World.RunFrame();
        board.World.RunFrame();
        // Y decreases as the piece falls. The lower bound shows that it moves again within two
        // frames, and the upper bound that it doesn't jump ahead to make up for the pause.
        Assert.InRange(pausedHeight - GetPieceHeight(), 0.3f, 1f);
        Assert.Equal("./././././1", board.WaitUntilBoardSettles().ToString());
    }
}
