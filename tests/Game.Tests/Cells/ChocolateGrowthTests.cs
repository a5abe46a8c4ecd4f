/*
 * Checks when chocolate (SquareTypes.ThrivingBlock) spreads and when it must not. The TestBoard
 * cases make no swap: EndMove stands in for a finished move, WaitUntilBoardSettles gives the
 * growth time to happen, and only then does CountChocolate read the result. A count taken before
 * the board settles could miss the new block. The case with the cover plays a real swap in a
 * TestLevel instead, because there the move itself has to be proved.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class ChocolateGrowthTests
{
    /// <summary>
    /// Each row is the row above shifted by one, so no two neighbouring pieces are equal at the
    /// start. FindMatches has nothing to remove there, and the chocolate count changes only by
    /// growth.
    /// </summary>
    private const string PiecesWithoutMatch = "012340/123401/234012/340123/401234";

    private static int CountChocolate(TestBoard board) => board.Field.CountSquaresByType(SquareTypes.ThrivingBlock);

    /// <summary>
    /// The move number goes up before the search, so that FindMatches already runs as part of the
    /// new move.
    /// </summary>
    private static void EndMove(TestBoard board) => board.RunInWorld(() =>
    {
        board.Manager.moveID++;
        board.Manager.FindMatches();
    });

    [Fact]
    public void One_chocolate_block_grows_per_move_and_replaces_a_piece()
    {
        using var board = new TestBoard(PiecesWithoutMatch, blockLayer: "c...../....../....../....../.....c");
        for (var move = 1; move < 6; move++)
        {
            EndMove(board);
            board.WaitUntilBoardSettles();
            Assert.Equal(2 + move, CountChocolate(board));
            var (piecesInCells, activePieces) = (board.Field.squaresArray.Count(cell => cell.Item != null),
                board.RunInWorld(() => board.World.Scenes.GetAllComponents<Item>().Count(piece => piece.IsActive)));
            // The pairs hold two checks: pieces fill the cells without chocolate, and no replaced
            // piece stays active outside a cell. After the first move 3 of the 30 cells are
            // chocolate, so both counts must be 27.
            Assert.Equal((30 - CountChocolate(board), piecesInCells), (piecesInCells, activePieces));
        }
    }

    [Theory]
    [InlineData('c', 1)]
    [InlineData('p', 0)]
    public void Chocolate_does_not_grow_in_a_move_that_destroyed_some(char otherBlockSymbol, int expectedChocolate)
    {
        using var board = new TestBoard(PiecesWithoutMatch, blockLayer: $"{otherBlockSymbol}...../....../....../....../.....c");
        EndMove(board);
        // The block goes after the move has ended but before the board settles, so it still counts
        // for this move. With 'c' one of two blocks is left, with 'p' none.
        board.RunInWorld(() => board.Field.GetSquare(5, 4)!.DestroyBlock());
        board.WaitUntilBoardSettles();
        Assert.Equal(expectedChocolate, CountChocolate(board));
        EndMove(board);
        board.WaitUntilBoardSettles();
        Assert.Equal(expectedChocolate + 1, CountChocolate(board));
    }

    [Theory]
    [InlineData('c')]
    [InlineData('p')]
    public void Covered_chocolate_and_chocolate_pots_do_not_grow(char coveredBlockSymbol)
    {
        using var game = new TestLevel($"""
            moves 9
            colours 5
            stars 1 2 3
            goal Hearts 90

            board
            layer   pieces
            ......  101234
            ......  020340
            ......  ......
            ....{coveredBlockSymbol}.  ......

            mechanic 4,3 cover_3 width=1 height=1
            """).Start();
        var chocolateBefore = game.Manager.field!.CountSquaresByType(SquareTypes.ThrivingBlock);
        // The 0 in the top row moves down between two others, which completes 0 0 0 in the second
        // row and makes the swap valid.
        game.Swap(1, 0, Directions.Down);
        game.WaitUntilBoardSettles();
        // A moveID of 1 proves that the swap counted as a move. Without it, an unchanged chocolate
        // count would say nothing.
        Assert.Equal((1, chocolateBefore), (game.Manager.moveID, game.Manager.field!.CountSquaresByType(SquareTypes.ThrivingBlock)));
    }

    [Fact]
    public void Several_chocolate_pots_grow_one_block_per_move_even_after_one_is_destroyed()
    {
        using var board = new TestBoard(PiecesWithoutMatch, blockLayer: "p...../....../...p../....../.....p");
        var pots = board.RunInWorld(() => board.World.Scenes.GetAllComponents<ChocoSpawner>());
        Assert.Equal(3, pots.Select(pot => pot.SpawnerKey).Distinct().Count());
        EndMove(board);
        board.WaitUntilBoardSettles();
        Assert.Equal(1, CountChocolate(board));

        board.RunInWorld(() => pots[0].Object.Destroy());
        Assert.True(board.Manager.ChocoSpawnerRegistry.thrivingBlockMachine);
        for (var move = 2; move < 8; move++)
        {
            EndMove(board);
            board.WaitUntilBoardSettles();
        }
        // Seven moves create seven blocks of chocolate. Six are also accepted, because chocolate doesn't grow in a move that destroys a chocolate pot.
        Assert.InRange(CountChocolate(board), 6, 7);

        board.RunInWorld(() =>
        {
            var existingKeys = pots.Select(pot => pot.SpawnerKey).ToList();
            board.Field.GetSquare(1, 4)!.CreateObstacle(SquareTypes.ChocoSpread, 1);
            // The keys of all three first pots are compared, including that of the destroyed one,
            // so a new pot must not take over a key that was used before.
            Assert.DoesNotContain(board.World.Scenes.GetAllComponents<ChocoSpawner>().Last(pot => !pots.Contains(pot)).SpawnerKey, existingKeys);
        });
    }
}
