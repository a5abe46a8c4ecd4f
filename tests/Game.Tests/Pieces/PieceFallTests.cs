using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Pieces;

public class PieceFallTests
{
    [Theory]
    // In each of these four cases, all pieces fall in one direction: down, up, left or right.
    [InlineData("2/3/1/2/1/1", "v/v/v/v/v/v", null, 0, 2, 0, 3, "./././2/3/2")]
    [InlineData("1/1/2/1/3/2", "^/^/^/^/^/^", null, 0, 2, 0, 3, "2/3/2/././.")]
    [InlineData("112132", "<<<<<<", null, 2, 0, 3, 0, "232...")]
    [InlineData("231211", ">>>>>>", null, 2, 0, 3, 0, "...232")]
    // A teleport leads from the bottom of the first column to the top of the second.
    [InlineData("2502/3053/4115/#341", ".a../..../A.../#...", null, 3, 2, 3, 3, ".4../2502/3053/#345")]
    // The pieces fall around a corner.
    [InlineData("2###/3###/4113/#551", "v###/v###/>>>v/#..v", null, 3, 2, 3, 3, ".###/.###/.234/#553")]
    // A block above the gap stops falling pieces, so a neighbouring piece slides into the gap diagonally.
    [InlineData("232/3.4/452/113/241", null, ".../.b./.../.../...", 2, 3, 2, 4, ".../3.2/324/452/243")]
    // Different fall directions could make a piece slide back and forth for ever, which the game must prevent.
    [InlineData("21###/..445/0.324", "..###/..<../.....", "..###/ii.../.i...", 4, 2, 4, 1, "21###/...../0.325")]
    public void Pieces_fall_along_the_direction_of_each_cell_and_through_teleports(
        string initialBoard, string? cellDirections, string? blockLayer, int fromCol, int fromRow, int toCol, int toRow, string expectedBoard)
    {
        using var board = new TestBoard(initialBoard, cellDirections, blockLayer);
        Assert.Equal(expectedBoard, board.Swap(fromCol, fromRow, toCol, toRow).ToString());
        Assert.Empty(board.LoggedErrors);
    }

    /// <summary>
    /// A new piece below a wall starts where the piece above the wall is. The new piece must stay hidden until it falls, so that the two don't overlap.
    /// </summary>
    [Fact]
    public void A_new_piece_below_a_wall_is_invisible_until_it_starts_to_fall()
    {
        using var game = new TestLevel($"moves 20\ncolours 5\nstars 1 2 3\ngoal Hearts 99\n\n{TestLevel.DefaultBoardLayout}\n\nwall 2,2 down").Start();
        var cell = game.Manager.field!.GetSquare(2, 3)!;
        var recordedVisibility = new List<bool>();
        // Pause the board twice, the second time just as the piece starts to fall.
        for (var round = 0; round < 2; round++)
        {
            var blocker = game.RunInWorld(() => game.Manager.Object.Add(new GameBlocker()));
            if (round == 0) game.RunInWorld(() => cell.Item!.DestroyItem());
            RecordVisibility(0.3f);
            game.RunInWorld(blocker.Release);
            RecordVisibility(0.03f);
        }
        Assert.Equal([false, true, false, true], recordedVisibility);

        void RecordVisibility(float seconds)
        {
            game.World.RunForSeconds(seconds);
            recordedVisibility.Add(cell.Item!.mainRenderer!.Enabled);
        }
    }
}
