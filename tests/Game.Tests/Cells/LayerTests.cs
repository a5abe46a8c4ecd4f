/*
 * Tests how the layers of a cell are stacked, hit and shared, and how walls, opposing streams and
 * match events link cells. Most cases start from a small board without matches and then change one
 * cell or the level data. In subSquares the lowest layer comes first and the last one decides the
 * type of the cell, so the order of that list matters in nearly all the checks on layers.
 */
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class LayerTests
{
    private const string PiecesWithoutMatch = "0123/1230/2301/3012";

    /// <summary>
    /// Each argument becomes one layer in the given order. Naming a kind twice therefore asks for
    /// two layers of it.
    /// </summary>
    private static SquareBlocks CreateCellData(params SquareTypes[] kinds) =>
        new() { blocks = [.. kinds.Select(kind => new SquareTypeLayer { squareType = kind })] };

    /// <summary>
    /// The number in the sprite name counts repeats directly on top of each other: a fourth
    /// SolidBlock stays at 3, and sugar above wire starts again at 1. Jelly moves to the bottom
    /// even if it is given last.
    /// </summary>
    [Theory]
    [InlineData("block_solid_1 block_solid_2 block_solid_3 block_solid_3", SquareTypes.SolidBlock,
        SquareTypes.SolidBlock, SquareTypes.SolidBlock, SquareTypes.SolidBlock)]
    [InlineData("block_jelly block_sugar_1 block_wire_1", SquareTypes.SugarSquare, SquareTypes.WireBlock, SquareTypes.JellyBlock)]
    [InlineData("block_sugar_1 block_wire_1 block_sugar_1", SquareTypes.SugarSquare, SquareTypes.WireBlock, SquareTypes.SugarSquare)]
    public void A_repeated_kind_is_its_next_layer_and_jelly_lies_lowest(string sprites, params SquareTypes[] kinds)
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        var cell = board.Field.GetSquare(1, 1)!;
        board.Do(() => cell.SetType(CreateCellData(kinds)));
        Assert.Equal(sprites, string.Join(' ', cell.subSquares.Select(layer => layer.mainRenderer!.Sprite!.Name)));
        Assert.Equal(cell.subSquares[^1].type, cell.type);
    }

    [Fact]
    public void Layers_go_one_by_one_but_the_hits_of_one_blast_count_once()
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        var cell = board.Field.GetSquare(1, 1)!;
        board.Do(() => cell.SetType(CreateCellData(SquareTypes.JellyBlock, SquareTypes.SugarSquare, SquareTypes.SugarSquare)));
        // All hits of one call fall into the same moment. The quarter of a second afterwards
        // separates them from the next call, whose hits then count anew.
        SquareTypes Hit(int times)
        {
            board.Do(() => { for (var i = 0; i < times; i++) cell.DestroyBlock(); });
            board.World.Run(0.25f);
            return cell.type;
        }
        // The tuple is evaluated from left to right, so the layers are counted after the hits.
        // Three hits at once take only one of three layers, which leaves two.
        Assert.Equal((SquareTypes.SugarSquare, 2), (Hit(3), cell.subSquares.Count));
        Assert.Equal(SquareTypes.JellyBlock, Hit(1));
        // Jelly as the last layer stays when it is hit directly.
        Assert.Equal((SquareTypes.JellyBlock, 1), (Hit(1), cell.subSquares.Count));
    }

    [Fact]
    public void A_hit_on_a_cell_breaks_the_blocks_beside_it()
    {
        using var board = new TestBoard("0123/1230/2301/3012", layer: "..../.b../..../....");
        // The hit lands on (2, 1), which has no block of its own. The block to its left at (1, 1)
        // must break all the same.
        board.Do(() => board.Field.GetSquare(2, 1)!.DestroyBlock());
        Assert.Equal(SquareTypes.EmptySquare, board.Field.GetSquare(1, 1)!.type);
    }

    [Fact]
    public void A_big_block_is_one_layer_of_all_its_cells()
    {
        using var board = new TestBoard(PiecesWithoutMatch, change: static level =>
        {
            foreach (GridPos at in (GridPos[])[(1, 1), (2, 1), (1, 2), (2, 2)])
            {
                level.fields[0][at].item = null;
                // The four cells describe the same block: originalPos names its corner in each,
                // and anotherSquare is true for the three cells other than that corner.
                level.fields[0][at].blocks.Add(new SquareTypeLayer
                {
                    squareType = SquareTypes.BigBlock, size = (2, 2), originalPos = (1, 1), anotherSquare = at != (1, 1),
                });
            }
        });
        Square[] cells = [.. board.Field.squaresArray.Where(cell => cell.subSquares.Count > 0)];
        Assert.Equal(4, cells.Length);
        // The cells must share one layer object, not hold equal copies. That is why a hit on a
        // single cell can clear all four.
        Assert.Single(cells.Select(cell => cell.subSquares[0]).Distinct());
        board.Do(() => cells[3].DestroyBlock());
        Assert.All(cells, cell => Assert.Equal((SquareTypes.EmptySquare, 0), (cell.type, cell.subSquares.Count)));
    }

    [Fact]
    public void Walls_and_streams_that_meet_shut_both_cells()
    {
        // The streams of (1, 0) and (2, 0) run towards each other. The wall is set only on (2, 2),
        // but is checked from (1, 2), its neighbour on the left.
        using var board = new TestBoard(PiecesWithoutMatch, ">><</..../..../....", change: static level => level.fields[0][(2, 2)].separatorIndexes[0] = true);
        var (left, right) = (board.Field.GetSquare(1, 0)!, board.Field.GetSquare(2, 0)!);
        Assert.Null(left.GetNeighborRight());
        Assert.Null(right.GetNeighborLeft());
        Assert.Null(left.nextSquare);
        Assert.Null(board.Field.GetSquare(1, 2)!.GetNeighborRight());
    }

    [Fact]
    public void Touching_matches_are_one_event_and_burning_pieces_keep_theirs()
    {
        using var board = new TestBoard(PiecesWithoutMatch);
        // Without objects nobody asks for events.
        board.Field.fieldData.mechanics.Add(new MechanicPlacement());
        board.Do(() =>
        {
            void Assign(params List<GridPos>[] groups)
            {
                using var matches = PooledMatches.Rent();
                matches.Board = board.Field;
                foreach (var cells in groups) matches.Add(ItemsTypes.NONE, cells);
                MechanicHits.AssignMatches(matches);
            }
            long Event(int col, int row) => board.Field.GetSquare(col, row)!.Item!.MechanicImpact.EventId;

            // The first and third groups share (0, 0) and become one event. The second touches the
            // third only side by side, at (0, 3) and (0, 2), and without a common cell it gets its
            // own event.
            Assign([(0, 0), (1, 0), (2, 0)], [(0, 3), (1, 3)], [(0, 0), (0, 1), (0, 2)]);
            Assert.Equal(Event(2, 0), Event(0, 2));
            Assert.NotEqual(Event(2, 0), Event(0, 3));

            var first = Event(2, 0);
            // A piece that is already being destroyed keeps its event, and the new match with (3,
            // 0) has to join that event instead of starting another.
            board.Field.GetSquare(2, 0)!.Item!.destroying = true;
            Assign([(2, 0), (3, 0)]);
            Assert.Equal(first, Event(3, 0));
        });
    }
}
