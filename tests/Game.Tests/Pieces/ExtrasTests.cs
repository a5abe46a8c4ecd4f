/*
 * Covers time bombs, the five-second bonus and the timing of falls on small boards. Pieces are
 * prepared and destroyed inside Do, and the world then runs until a condition holds or a time
 * limit ends. The bonus tests use a level limited by time, where levelData.limit holds the seconds
 * left. The fall tests empty the cells below a top piece and watch its square, its falling flag or
 * its height.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class ExtrasTests
{
    [Fact]
    public void A_time_bomb_counts_the_turns_and_loses_the_level()
    {
        // 10 turns at least, whatever the level says.
        using var board = new TestBoard("t2/34", change: static level => level.fields[0].bombTimer = 3);
        var bomb = (itemTimeBomb)board[0, 0]!;
        Assert.Equal(10, bomb.timer);
        // Twelve turns are two more than the timer holds, so this also shows that the count stops
        // at 0 and does not reach -2.
        for (var turn = 0; turn < 12; turn++) board.Do(() => bomb.OnTurnEnd());
        Assert.Equal(0, bomb.timer);
        board.Do(() => board.Manager.CheckWinLose());
        Assert.Equal(GameState.BombFailed, board.Manager.GameStatus);

        var gone = false;
        // The callback marks the end of the animation. Only then are the cell and the limit read,
        // as both depend on the explosion having finished.
        board.Do(() => bomb.ExlodeAnimation(false, () => gone = true));
        Assert.True(board.World.RunUntil(() => gone, 5));
        Assert.Null(board[0, 0]);
        Assert.Equal(0, board.Manager.levelData!.limit);

        // The next bomb is made of it, and is as good as new.
        Assert.Same(bomb.Object, board.Do(() => ObjectPooler.Instance.GetPooledObject("TimeBomb")));
        Assert.Equal((true, 0), (bomb.anim!.Enabled, bomb.GetSpriteRenderer()!.Order));
    }

    [Fact]
    public void Five_seconds_are_granted_once_with_their_piece()
    {
        using var board = new TestBoard("234/152/341", change: static level => (level.limitType, level.limit) = (LIMIT.TIME, 50));
        var piece = board[1, 1]!;
        board.Do(() =>
        {
            // Clears a bonus that the piece may have been given by chance, so that exactly one is
            // attached.
            piece.PrepareForPoolUse77();
            piece.plusTimeObj = piece.itemAnimTransform.Add(PlusFiveBonus.Create(piece));
            piece.DestroyItem();
            // The second call must add nothing: 50 + 5 gives 55, while a bonus paid twice would
            // give 60.
            piece.DestroyItem();
        });
        board.WaitUntilSettled();
        Assert.Equal(55, board.Manager.levelData!.limit);
        Assert.Null(piece.plusTimeObj);
    }

    [Fact]
    public void Five_seconds_are_lost_with_a_piece_that_only_changes_its_kind()
    {
        using var board = new TestBoard("*|4/234/341", change: static level => (level.limitType, level.limit) = (LIMIT.TIME, 50));
        var colour = board[1, 0]!.color;
        board.Do(() =>
        {
            // Chance may have given others some, too.
            foreach (var one in board.Field.GetItems()) one.PrepareForPoolUse77();
            var piece = board[0, 1]!;
            // With the colour of the striped piece it is among those that the multicolour piece
            // changes when the two are swapped. Its bonus must not be paid out, so the limit stays
            // at 50.
            piece.color = colour;
            piece.plusTimeObj = piece.itemAnimTransform.Add(PlusFiveBonus.Create(piece));
        });
        board.Swap(0, 0, 1, 0);
        Assert.Equal(50, board.Manager.levelData!.limit);
    }

    [Fact]
    public void A_fall_over_three_cells_takes_a_fifth_of_a_second()
    {
        using var board = new TestBoard("1/2/3/4");
        var piece = board[0, 0]!;
        board.Do(() => { foreach (var row in (int[])[1, 2, 3]) board[0, row]!.DestroyItem(); });
        Assert.True(board.World.RunUntil(() => piece.falling));
        // The piece has three rows to fall, from 0 to 3, and 0.25 s leaves a little slack over the
        // fifth of a second.
        Assert.True(board.World.RunUntil(() => !piece.falling && piece.square!.row == 3, 0.25f));
    }

    [Fact]
    public void A_held_fall_goes_on_where_it_stopped()
    {
        using var board = new TestBoard("1/2/3/4/5/2");
        var piece = board[0, 0]!;
        float Height() => board.Do(() => piece.Object.WorldPosition.Y);
        board.Do(() => { foreach (var row in (int[])[1, 2, 3, 4, 5]) board[0, row]!.DestroyItem(); });
        Assert.True(board.World.RunUntil(() => piece.falling));
        board.World.Run(0.1f);

        // A piece that is being destroyed holds the board for as long as it takes.
        var actor = board.Do(() => Engine.World.Current.Scenes.Add(new Engine.SceneObject("actor")).Add<GameBlocker>());
        // The blocker needs a step to take hold, so the height is read only after it.
        board.World.Step();
        var held = Height();
        board.World.Run(0.5f);
        Assert.Equal(held, Height());
        board.Do(() => actor.Release());
        board.World.Step();
        board.World.Step();
        // Height shrinks as the piece sinks, so the difference is positive. Two steps after the
        // release it must have moved by at least 0.3, but by no more than 1.
        Assert.InRange(held - Height(), 0.3f, 1f);
        Assert.Equal("./././././1", board.WaitUntilSettled().ToString());
    }
}
