/*
 * Covers the growth of ThrivingBlock squares over several moves, from the blocks themselves and
 * from pots (ChocoSpawner). Most cases drive the board by hand: EndMove raises the move number and
 * starts the match search, WaitUntilSettled lets the consequences play out, and CountChocolate
 * compares the total with the expected one. Blocks or pots are destroyed directly between these
 * steps, which makes the outcome of a single move easy to predict.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Pieces;

namespace Tarnvik.Game.Tests.Cells;

public class GrowthTests
{
    private const string PiecesWithoutMatch = "012340/123401/234012/340123/401234";

    /// <summary>
    /// Counts squares by their type, so a pot itself adds nothing: a board with three pots and no
    /// chocolate starts at 0.
    /// </summary>
    private static int CountChocolate(TestBoard board) => board.Field.CountSquaresByType(SquareTypes.ThrivingBlock);

    private static void EndMove(TestBoard board) => board.Do(() =>
    {
        board.Manager.moveID++;
        board.Manager.FindMatches();
    });

    [Fact]
    public void One_block_grows_in_each_move_and_takes_the_place_of_a_piece()
    {
        using var board = new TestBoard(PiecesWithoutMatch, layer: "c...../....../....../....../.....c");
        // Two blocks are there at the start, so the expected totals run from 3 after the first
        // move to 7 after the fifth.
        for (var move = 1; move < 6; move++)
        {
            EndMove(board);
            board.WaitUntilSettled();
            Assert.Equal(2 + move, CountChocolate(board));
            // One number is counted from the cells, the other from the components in the scene.
            // They differ if a piece loses its cell to chocolate but stays active.
            var (lying, alive) = (board.Field.squaresArray.Count(cell => cell.Item != null),
                board.Do(() => board.World.Scenes.AllComponents<Item>().Count(piece => piece.IsActive)));
            Assert.Equal((30 - CountChocolate(board), lying), (lying, alive));
        }
    }

    [Theory]
    [InlineData('c', 1)]
    [InlineData('p', 0)]
    public void None_grows_after_a_move_that_destroyed_one(char other, int left)
    {
        using var board = new TestBoard(PiecesWithoutMatch, layer: $"{other}...../....../....../....../.....c");
        EndMove(board);
        board.Do(() => board.Field.GetSquare(5, 4)!.DestroyBlock());
        board.WaitUntilSettled();
        Assert.Equal(left, CountChocolate(board));
        // Nothing is destroyed in this second move, so growth must resume. For 'p' the new block
        // has to come from the pot, because no chocolate is left.
        EndMove(board);
        board.WaitUntilSettled();
        Assert.Equal(left + 1, CountChocolate(board));
    }

    [Theory]
    [InlineData('c')]
    [InlineData('p')]
    public void Nothing_grows_out_from_under_a_cover(char sleeper)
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
            ....{sleeper}.  ......

            mechanic 4,3 cover_3 width=1 height=1
            """).Start();
        // This is 1 for 'c' and 0 for 'p', and has to be read before the swap to be of use in the
        // comparison.
        var before = game.Manager.field!.CountSquaresByType(SquareTypes.ThrivingBlock);
        game.Swap(1, 0, Directions.Down);
        game.WaitUntilSettled();
        Assert.Equal((1, before), (game.Manager.moveID, game.Manager.field!.CountSquaresByType(SquareTypes.ThrivingBlock)));
    }

    [Fact]
    public void Of_several_pots_one_grows_in_each_move_also_when_another_is_gone()
    {
        using var board = new TestBoard(PiecesWithoutMatch, layer: "p...../....../...p../....../.....p");
        var pots = board.Do(() => board.World.Scenes.AllComponents<ChocoSpawner>());
        Assert.Equal(3, pots.Select(pot => pot.SpawnerKey).Distinct().Count());
        EndMove(board);
        board.WaitUntilSettled();
        Assert.Equal(1, CountChocolate(board));

        board.Do(() => pots[0].Object.Destroy());
        // The flag must survive the loss of one pot, since two others still produce.
        Assert.True(board.Manager.ChocoSpawners.thrivingBlockMachine);
        // Moves 2 to 7 add at most one block each to the one already there, which gives the upper
        // limit of 7. If one move passes without growth, the total is 6.
        for (var move = 2; move < 8; move++)
        {
            EndMove(board);
            board.WaitUntilSettled();
        }
        // The first of these moves was the one in which the pot went.
        Assert.InRange(CountChocolate(board), 6, 7);

        board.Do(() =>
        {
            var known = pots.Select(pot => pot.SpawnerKey).ToList();
            // The new pot is found as the one missing from the earlier list, which still holds the
            // destroyed pot and its key.
            board.Field.GetSquare(1, 4)!.CreateObstacle(SquareTypes.ChocoSpread, 1);
            Assert.DoesNotContain(board.World.Scenes.AllComponents<ChocoSpawner>().Last(pot => !pots.Contains(pot)).SpawnerKey, known);
        });
    }
}
