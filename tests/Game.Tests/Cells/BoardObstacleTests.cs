/*
 * Checks how blocks are stacked on a cell, how hits remove them, how a big block spans cells and
 * what separates neighbours. The tests start from a board without matches, so that the pieces
 * don't clear anything by themselves, and change its cells either in the level data before loading
 * or through SetType() afterwards. The last test checks which matches share one event id.
 */
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class BoardObstacleTests
{
    private const string PiecesWithoutMatch = "0123/1230/2301/3012";

    private static SquareBlocks CreateCellData(params SquareTypes[] blockTypes) =>
        new() { blocks = [.. blockTypes.Select(kind => new SquareTypeLayer { squareType = kind })] };

    /// <summary>
    /// The sprite number counts equal layers that lie directly on each other and stops at 3, so
    /// four solid blocks give 1, 2, 3, 3. In the last case the wire lies between the two sugar
    /// layers, so the upper one starts at 1 again.
    /// </summary>
    [Theory]
    [InlineData("block_solid_1 block_solid_2 block_solid_3 block_solid_3", SquareTypes.SolidBlock,
        SquareTypes.SolidBlock, SquareTypes.SolidBlock, SquareTypes.SolidBlock)]
    [InlineData("block_jelly block_sugar_1 block_wire_1", SquareTypes.SugarSquare, SquareTypes.WireBlock, SquareTypes.JellyBlock)]
    [InlineData("block_sugar_1 block_wire_1 block_sugar_1", SquareTypes.SugarSquare, SquareTypes.WireBlock, SquareTypes.SugarSquare)]
    public void Repeated_block_types_form_thicker_layers_and_jelly_is_placed_lowest(string expectedSprites, params SquareTypes[] blockTypes)
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        var cell = board.Field.GetSquare(1, 1)!;
        board.RunInWorld(() => cell.SetType(CreateCellData(blockTypes)));
        Assert.Equal(expectedSprites, string.Join(' ', cell.subSquares.Select(layer => layer.mainRenderer!.Sprite!.Name)));
        // The type of a cell is that of its top layer, which is last in the list.
        Assert.Equal(cell.subSquares[^1].type, cell.type);
    }

    [Fact]
    public void Each_blast_removes_one_layer_however_often_it_hits_the_cell()
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        var cell = board.Field.GetSquare(1, 1)!;
        board.RunInWorld(() => cell.SetType(CreateCellData(SquareTypes.JellyBlock, SquareTypes.SugarSquare, SquareTypes.SugarSquare)));
        SquareTypes HitAndGetTopLayer(int times)
        {
            // All hits of one call land at the same moment and count as one blast. The quarter of
            // a second afterwards lets the next call count as a new one.
            board.RunInWorld(() => { for (var i = 0; i < times; i++) cell.DestroyBlock(); });
            board.World.RunForSeconds(0.25f);
            return cell.type;
        }
        // The tuple is evaluated from left to right, so the layers are counted after the hits:
        // three hits leave two of three layers.
        Assert.Equal((SquareTypes.SugarSquare, 2), (HitAndGetTopLayer(3), cell.subSquares.Count));
        Assert.Equal(SquareTypes.JellyBlock, HitAndGetTopLayer(1));
        // The jelly stays: DestroyBlock() doesn't remove it, even as the last layer.
        Assert.Equal((SquareTypes.JellyBlock, 1), (HitAndGetTopLayer(1), cell.subSquares.Count));
    }

    [Fact]
    public void Hitting_a_cell_also_breaks_the_biscuit_beside_it()
    {
        using var board = new TestBoard("0123/1230/2301/3012", blockLayer: "..../.b../..../....");
        // The cell that is hit has no block of its own. The biscuit is its left neighbour.
        board.RunInWorld(() => board.Field.GetSquare(2, 1)!.DestroyBlock());
        Assert.Equal(SquareTypes.EmptySquare, board.Field.GetSquare(1, 1)!.type);
    }

    [Fact]
    public void A_big_block_is_one_layer_shared_by_all_its_cells()
    {
        using var board = new TestBoard(PiecesWithoutMatch, changeLevel: static level =>
        {
            foreach (GridPos at in (GridPos[])[(1, 1), (2, 1), (1, 2), (2, 2)])
            {
                level.fields[0][at].item = null;
                // Each of the four cells gets its own entry in the level data. All name (1, 1) as
                // the origin, and the other three are marked with anotherSquare. Loading must turn
                // the four entries into one shared layer.
                level.fields[0][at].blocks.Add(new SquareTypeLayer
                {
                    squareType = SquareTypes.BigBlock, size = (2, 2), originalPos = (1, 1), anotherSquare = at != (1, 1),
                });
            }
        });
        Square[] cells = [.. board.Field.squaresArray.Where(cell => cell.subSquares.Count > 0)];
        Assert.Equal(4, cells.Length);
        Assert.Single(cells.Select(cell => cell.subSquares[0]).Distinct());
        // The last cell is not the origin, so a hit on any part must clear the block from all four
        // cells.
        board.RunInWorld(() => cells[3].DestroyBlock());
        Assert.All(cells, cell => Assert.Equal((SquareTypes.EmptySquare, 0), (cell.type, cell.subSquares.Count)));
    }

    [Fact]
    public void Cells_separated_by_a_wall_or_opposite_falling_directions_are_not_neighbours()
    {
        // In the top row, the second cell falls right and the third falls left, so they face each
        // other. The wall is set on (2, 2) and separates it from (1, 2).
        using var board = new TestBoard(
            PiecesWithoutMatch, ">><</..../..../....", changeLevel: static level => level.fields[0][(2, 2)].separatorIndexes[0] = true);
        var (left, right) = (board.Field.GetSquare(1, 0)!, board.Field.GetSquare(2, 0)!);
        Assert.Null(left.GetNeighborRight());
        Assert.Null(right.GetNeighborLeft());
        Assert.Null(left.nextSquare);
        Assert.Null(board.Field.GetSquare(1, 2)!.GetNeighborRight());
    }

    [Fact]
    public void Matches_that_share_a_piece_hit_the_objects_beside_them_only_once()
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        // Add an object to the board, because AssignMatches() does nothing on a board without objects.
        board.Field.fieldData.mechanics.Add(new MechanicPlacement());
        board.RunInWorld(() =>
        {
            void AssignHitsToMatches(params List<GridPos>[] groups)
            {
                using var matches = ReusableMatchList.RentFromPool();
                matches.Board = board.Field;
                foreach (var cells in groups) matches.Add(ItemsTypes.NONE, cells);
                MechanicHits.AssignMatches(matches);
            }
            long GetEventId(int col, int row) => board.Field.GetSquare(col, row)!.Item!.MechanicImpact.EventId;

            // The first and third groups share (0, 0), so their ends get the same id although
            // another group stands between them. The second group shares no cell and gets its own
            // id.
            AssignHitsToMatches([(0, 0), (1, 0), (2, 0)], [(0, 3), (1, 3)], [(0, 0), (0, 1), (0, 2)]);
            Assert.Equal(GetEventId(2, 0), GetEventId(0, 2));
            Assert.NotEqual(GetEventId(2, 0), GetEventId(0, 3));

            var firstEventId = GetEventId(2, 0);
            // A piece that is already being destroyed keeps its id and passes it on to the new
            // match, so (3, 0) belongs to the earlier event.
            board.Field.GetSquare(2, 0)!.Item!.destroying = true;
            AssignHitsToMatches([(2, 0), (3, 0)]);
            Assert.Equal(firstEventId, GetEventId(3, 0));
        });
    }
}
