/*
 * Checks services that the board relies on: limited sounds, the object pool, the wait for falling
 * pieces and the choice of new colours. The sound test needs only a bare World, while the others
 * use a small TestBoard and call the service directly on its pieces and cells.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class ServiceTests
{
    [Fact]
    public void A_busy_board_stays_pleasant_to_hear()
    {
        using var world = new World();
        using var _ = world.Enter();
        var sounds = SoundBase.Instance;
        var clips = Enumerable.Range(0, 6).Select(number => new SoundClip($"clip {number}", 3, 1, 1, static (_, _) => 0)).ToArray();
        int Heard() => world.Sound.Playing.Count();

        // Six different clips start at once, but only five are heard.
        Array.ForEach(clips, sounds.PlayLimitedSound);
        Assert.Equal(5, Heard());
        world.Run(0.5f);
        // The same clip is accepted half a second later although the other five still play, so the
        // limit applies to sounds that start close together.
        sounds.PlayLimitedSound(clips[5]);
        Assert.Equal(6, Heard());

        sounds.PlayLimitSound(clips[0]);
        world.Run(0.1f);
        // This repeat after 0.1 seconds is dropped: the two calls raise the count only from 6 to
        // 7.
        sounds.PlayLimitSound(clips[0]);
        Assert.Equal(7, Heard());
    }

    [Fact]
    public void The_pool_hands_out_what_nobody_uses()
    {
        using var board = new TestBoard("12/34");
        board.Do(() =>
        {
            var pool = ObjectPooler.Instance;
            // Hidden, but still in its cell.
            var hidden = board[0, 0]!;
            hidden.Hide(true);
            var fresh = pool.GetPooledObject("Item")!;
            // A hidden object that still belongs to a cell must not be handed out as free.
            Assert.NotSame(hidden.Object, fresh);
            pool.PutBack(fresh);
            Assert.Same(fresh, pool.GetPooledObject("Item"));
            Assert.Null(pool.GetPooledObject("unknown"));
        });
    }

    [Fact]
    public void A_wait_forgets_pieces_that_are_used_again()
    {
        using var board = new TestBoard("12/34");
        board.Do(() =>
        {
            var piece = board[0, 0]!;
            piece.falling = true;
            var wait = new WaitWhileFall().Begin();
            Assert.False(wait.Done);
            piece.Hide(true);
            piece.Hide(false);
            // The piece falls again after its reuse, so only the reuse, and not the falling flag,
            // can end the wait.
            piece.falling = true;
            Assert.True(wait.Done);
        });
    }

    /// <summary>
    /// The colour is drawn for the middle cell. In the second case the 2s on both sides rule out 2,
    /// which leaves 0 and 1. In the first case 0 is the only colour, so it is used even though it
    /// completes a line.
    /// </summary>
    [Theory]
    [InlineData(1, "000/0.0/000", new[] { 0 })]
    [InlineData(3, "002/2.2/011", new[] { 0, 1 })]
    [InlineData(4, "000/1.1/222", new[] { 0, 2, 3 })]
    public void New_colours_complete_no_line_while_another_is_possible(int colors, string around, int[] possible)
    {
        using var board = new TestBoard(around.Replace('.', '5'), change: level => level.colorLimit = 6);
        board.Do(() =>
        {
            board.Manager.levelData!.colorLimit = colors;
            var generator = new ColorGenerator();
            // With 200 draws, each possible colour is practically certain to appear, so the test
            // also notices a colour that is wrongly left out.
            var drawn = Enumerable.Range(0, 200).Select(_ => generator.GenColor(board.Field.GetSquare(1, 1))).Distinct().Order();
            Assert.Equal(possible, drawn);
        });
    }
}
