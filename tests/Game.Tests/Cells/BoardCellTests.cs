/*
 * Checks how single cells behave in a blast, after a lost refill and with a marshmallow under
 * another layer. Each test builds a small board from text, changes cells inside the running world
 * and then compares layers, pieces or counters.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class BoardCellTests
{
    [Fact]
    public void An_iron_block_stops_the_blast_of_a_striped_piece_only_if_the_setting_is_on()
    {
        using var board = new TestBoard("01230/12301/23012", blockLayer: "...../...i./.....");
        var cell = board.Field.GetSquare(1, 1)!;
        // The iron block lies on the cell the row is read from. All five pieces of the row are
        // found here, but only four once the setting is on.
        Assert.Equal("23121", string.Concat(board.RunInWorld(() => board.Manager.GetRow(cell)).Select(piece => piece.color)));
        board.Manager.AdditionalSettings.StripedStopByUndestroyable = true;
        Assert.Equal("2321", string.Concat(board.RunInWorld(() => board.Manager.GetRow(cell)).Select(piece => piece.color)));
        // The list has nine entries even for a corner cell, which has only three neighbours.
        Assert.Equal(9, board.RunInWorld(() => board.Manager.GetSquaresAroundSquare(board.Field.GetSquare(0, 0)!)).Count);
    }

    /// <summary>If a cell stays empty because its new piece was never created, the game creates the piece half a second later.</summary>
    [Fact]
    public void A_cell_whose_refill_was_lost_is_refilled_automatically()
    {
        using var board = new TestBoard("0123/1230/2301", hasRefill: true);
        var cell = board.Field.GetSquare(2, 0)!;
        board.RunInWorld(() =>
        {
            cell.Item!.Object.Active = false;
            cell.Item = null;
            // Disabling the cell stops the coroutine that refills it. The cell stays empty for half a second, until the game notices this and refills the cell.
            cell.Enabled = false;
            cell.Enabled = true;
        });
        // 0.4 seconds is just short of the half second, so the cell must still be empty and not
        // yet counted as stuck.
        board.World.RunForSeconds(0.4f);
        Assert.Equal((true, 0), (cell.Item == null, board.Manager.StuckCellCount));
        board.WaitUntilBoardSettles();
        Assert.Equal((false, 1), (cell.Item == null, board.Manager.StuckCellCount));
    }

    [Fact]
    public void A_marshmallow_is_collected_automatically_once_it_is_uncovered()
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
        // Layers are listed from bottom to top, so the sugar covers the marshmallow.
        Assert.Equal([SquareTypes.Marshmallow, SquareTypes.SugarSquare], cell.subSquares.Select(layer => layer.type));
        // One hit removes only the sugar. The marshmallow goes with the next search for matches,
        // without a move by the player.
        game.RunInWorld(() => cell.DestroyBlock());
        Assert.Equal(SquareTypes.Marshmallow, cell.type);
        game.RunInWorld(game.Manager.FindMatches);
        game.World.RunForSeconds(6);
        Assert.Equal(SquareTypes.EmptySquare, cell.type);
        Assert.Equal(0, game.RunInWorld(() => game.LevelData.TargetCounters[0].GetCount(false)));
    }
}
