/*
 * Covers limits on sounds, the reuse of pooled pieces, waiting for a fall and the colours of new
 * pieces. The sound test enters a bare world, while the others work inside the world of a small
 * board. Only the sound test lets time pass, because its limits depend on how close together the
 * calls come.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class NewPieceAndSoundTests
{
    [Fact]
    public void The_number_of_sounds_played_at_the_same_time_is_limited()
    {
        using var world = new World();
        using var _ = world.Enter();
        var sounds = SoundBase.Instance;
        var clips = Enumerable.Range(0, 6).Select(number => new SoundClip($"clip {number}", 3, 1, 1, static (_, _) => 0)).ToArray();
        int CountPlayingSounds() => world.SoundPlayer.PlayingSources.Count();

        Array.ForEach(clips, sounds.PlayLimitedSound);
        Assert.Equal(5, CountPlayingSounds());
        // The first five clips are still playing after this half second, yet a sixth is now let
        // in. The limit is on sounds begun close together, not on the total.
        world.RunForSeconds(0.5f);
        sounds.PlayLimitedSound(clips[5]);
        Assert.Equal(6, CountPlayingSounds());

        sounds.PlayLimitSound(clips[0]);
        world.RunForSeconds(0.1f);
        sounds.PlayLimitSound(clips[0]);
        // Two calls for the same clip 0.1 s apart add only one source, from 6 to 7.
        Assert.Equal(7, CountPlayingSounds());
    }

    [Fact]
    public void The_object_pool_reuses_only_returned_pieces()
    {
        using var board = new TestBoard("12/34");
        board.RunInWorld(() =>
        {
            var pool = ObjectPooler.Instance;
            // This piece is hidden, but still belongs to its cell, so the pool must not reuse it.
            var hiddenPiece = board[0, 0]!;
            hiddenPiece.Hide(true);
            var pooledObject = pool.GetPooledObject("Item")!;
            Assert.NotSame(hiddenPiece.Object, pooledObject);
            pool.PutBack(pooledObject);
            Assert.Same(pooledObject, pool.GetPooledObject("Item"));
            Assert.Null(pool.GetPooledObject("unknown"));
        });
    }

    [Fact]
    public void Waiting_for_a_falling_piece_ends_when_that_piece_is_recycled()
    {
        using var board = new TestBoard("12/34");
        board.RunInWorld(() =>
        {
            var piece = board[0, 0]!;
            piece.falling = true;
            var wait = new WaitWhileFall().Begin();
            Assert.False(wait.IsDone);
            piece.Hide(true);
            piece.Hide(false);
            piece.falling = true;
            // The piece is falling again, but in a new use. A wait that looked only at the falling
            // flag would go on for the wrong fall.
            Assert.True(wait.IsDone);
        });
    }

    [Theory]
    [InlineData(1, "000/0.0/000", new[] { 0 })]
    [InlineData(3, "002/2.2/011", new[] { 0, 1 })]
    [InlineData(4, "000/1.1/222", new[] { 0, 2, 3 })]
    public void The_colour_of_a_new_piece_avoids_completing_a_line_if_possible(int colorCount, string boardText, int[] expectedColors)
    {
        // The open cell gets colour 5, which none of the cases can generate, and the level needs
        // six colours to hold it. The limit is lowered to the tested count afterwards.
        using var board = new TestBoard(boardText.Replace('.', '5'), changeLevel: level => level.colorLimit = 6);
        board.RunInWorld(() =>
        {
            board.Manager.levelData!.colorLimit = colorCount;
            var generator = new ColorGenerator();
            var generatedColors = Enumerable.Range(0, 200).Select(_ => generator.GenColor(board.Field.GetSquare(1, 1))).Distinct().Order();
            // In 002/2.2/011 a 2 would complete the middle row, so 0 and 1 remain. With a single
            // colour the 0 completes a line, but is still returned because there is no other. Two
            // hundred draws make it very unlikely that a possible colour is missed.
            Assert.Equal(expectedColors, generatedColors);
        });
    }
}
