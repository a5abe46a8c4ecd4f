/*
 * Plays up to 40 matching swaps on a refilling board and checks after each that as many turns have
 * ended as moves were made, with no error about a turn that ended too early.
 */
namespace Tarnvik.Game.Tests.Pieces;

public class TurnTests
{
    [Fact]
    public void A_turn_ends_exactly_once_and_only_after_all_pieces_have_stopped()
    {
        // With only four colours, most moves cause a chain of matches.
        using var board = new TestBoard("......./......./......./......./......./.......", hasRefill: true, changeLevel: static level =>
            level.colorLimit = 4);
        for (var moveCount = 0; moveCount < 40; moveCount++)
        {
            var move = board.RunInWorld(() =>
            {
                var grid = CombineManager.ReadPieceColors(board.Field);
                // Right and bottom neighbours suffice, since each pair of adjacent cells is then
                // tried once.
                var matchingSwaps = from cell in board.Field.squaresArray
                                    from to in new[] { cell.GetNeighborRight(), cell.GetNeighborBottom() }
                                    where to != null && grid.FindMatchesAfterSwap(cell.GridPosition, to.GridPosition).Count > 0
                                    select (cell, to);
                return matchingSwaps.FirstOrDefault();
            });
            // Without a matching swap the game stops early, so the last assertion demands more
            // than ten ended turns.
            if (move.cell == null) break;
            board.Swap(move.cell.col, move.cell.row, move.to.col, move.to.row);
            Assert.Equal((board.Manager.moveID, ""), (board.EndedTurnCount, board.PrematureTurnEndErrors));
        }
        Assert.True(board.EndedTurnCount > 10);
    }
}
