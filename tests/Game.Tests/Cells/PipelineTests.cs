/*
 * Tests three parts of the work between a hit and a full board: which pieces a row covers, how an
 * empty cell gets its refill back, and when a covered marshmallow leaves. Each test sets up its
 * state directly and then lets the world run for a chosen time, so the times are part of what is
 * checked.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class PipelineTests
{
    [Fact]
    public void A_row_lists_its_own_piece_twice_and_iron_stops_it_only_if_wanted()
    {
        using var board = new TestBoard("01230/12301/23012", layer: "...../...i./.....");
        var cell = board.Field.GetSquare(1, 1)!;
        // The row is listed from the cell to the right and then from the cell to the left, each
        // time with its own piece: 2 3 1 and 2 1. The iron cell at (3, 1) has no piece, and with
        // the setting below it also hides the 1 behind it.
        Assert.Equal("23121", string.Concat(board.Do(() => board.Manager.GetRow(cell)).Select(piece => piece.color)));
        board.Manager.AdditionalSettings.StripedStopByUndestroyable = true;
        Assert.Equal("2321", string.Concat(board.Do(() => board.Manager.GetRow(cell)).Select(piece => piece.color)));
        // A corner has only three neighbours, but the list still has nine entries.
        Assert.Equal(9, board.Do(() => board.Manager.GetSquaresAroundSquare(board.Field.GetSquare(0, 0)!)).Count);
    }

    /// <summary>The watch starts a lost refill again half a second after the cell became empty.</summary>
    [Fact]
    public void A_lost_refill_comes_back()
    {
        using var board = new TestBoard("0123/1230/2301", refill: true);
        var cell = board.Field.GetSquare(2, 0)!;
        board.Do(() =>
        {
            cell.Item!.Object.Active = false;
            cell.Item = null;
            // Switched off and on again the cell has forgotten that a piece is on order.
            cell.Enabled = false;
            cell.Enabled = true;
        });
        // This stays below the half second of the watch, so the cell must still be empty and no
        // repair counted.
        board.World.Run(0.4f);
        Assert.Equal((true, 0), (cell.Item == null, board.Manager.RepairCount));
        board.WaitUntilSettled();
        Assert.Equal((false, 1), (cell.Item == null, board.Manager.RepairCount));
    }

    [Fact]
    public void A_covered_marshmallow_leaves_by_itself_once_nothing_covers_it()
    {
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 1 2 3
            goal Marshmallow
            goal Hearts 1000

            board
            cells   layer   pieces
            ......  ......  012340
            ......  .s....  123401
            ......  ......  234012
            ......  ......  340123

            big 1,1 Marshmallow 1x1
            """).Start();
        var cell = game.Manager.field!.GetSquare(1, 1)!;
        // The sugar lies above the marshmallow, so the hit below removes only the sugar.
        Assert.Equal([SquareTypes.Marshmallow, SquareTypes.SugarSquare], cell.subSquares.Select(layer => layer.type));
        game.Do(() => cell.DestroyBlock());
        Assert.Equal(SquareTypes.Marshmallow, cell.type);
        // No further hit follows. The search for matches alone must make the uncovered marshmallow
        // leave, and the six seconds give it time to be counted.
        game.Do(game.Manager.FindMatches);
        game.World.Run(6);
        Assert.Equal(SquareTypes.EmptySquare, cell.type);
        Assert.Equal(0, game.Do(() => game.Data.TargetCounters[0].GetCount(false)));
    }
}
