using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Pieces;

public class FallTests
{
    [Theory]
    // Four gravities.
    [InlineData("2/3/1/2/1/1", "v/v/v/v/v/v", null, 0, 2, 0, 3, "./././2/3/2")]
    [InlineData("1/1/2/1/3/2", "^/^/^/^/^/^", null, 0, 2, 0, 3, "2/3/2/././.")]
    [InlineData("112132", "<<<<<<", null, 2, 0, 3, 0, "232...")]
    [InlineData("231211", ">>>>>>", null, 2, 0, 3, 0, "...232")]
    // Through a teleport from the foot of the first column to the head of the second.
    [InlineData("2502/3053/4115/#341", ".a../..../A.../#...", null, 3, 2, 3, 3, ".4../2502/3053/#345")]
    // Round a corner.
    [InlineData("2###/3###/4113/#551", "v###/v###/>>>v/#..v", null, 3, 2, 3, 3, ".###/.###/.234/#553")]
    // Into the cell below a block, from the side.
    [InlineData("232/3.4/452/113/241", null, ".../.b./.../.../...", 2, 3, 2, 4, ".../3.2/324/452/243")]
    // Two ways that each lead aside into the other.
    [InlineData("21###/..445/0.324", "..###/..<../.....", "..###/ii.../.i...", 4, 2, 4, 1, "21###/...../0.325")]
    public void Pieces_follow_the_stream(string before, string? flow, string? layer, int x1, int y1, int x2, int y2, string after)
    {
        using var board = new TestBoard(before, flow, layer);
        Assert.Equal(after, board.Swap(x1, y1, x2, y2).ToString());
        Assert.Empty(board.Errors);
    }

    /// <summary>It comes from where another piece lies. The second hold catches it as it sets off.</summary>
    [Fact]
    public void Behind_a_wall_a_new_piece_is_seen_only_while_it_falls()
    {
        using var game = new TestLevel($"moves 20\ncolours 5\nstars 1 2 3\ngoal Hearts 99\n\n{TestLevel.BoardText}\n\nwall 2,2 down").Start();
        var cell = game.Manager.field!.GetSquare(2, 3)!;
        var seen = new List<bool>();
        for (var hold = 0; hold < 2; hold++)
        {
            var blocker = game.Do(() => game.Manager.Object.Add(new GameBlocker()));
            if (hold == 0) game.Do(() => cell.Item!.DestroyItem());
            Look(0.3f);
            game.Do(blocker.Release);
            Look(0.03f);
        }
        Assert.Equal([false, true, false, true], seen);

        void Look(float after)
        {
            game.World.Run(after);
            seen.Add(cell.Item!.mainRenderer!.Enabled);
        }
    }
}
