namespace Tarnvik.Game.Tests.Pieces;

public class TurnTests
{
    [Fact]
    public void However_long_the_cascade_its_turn_ends_once_and_at_rest()
    {
        // Four colours: most moves set off several matches.
        using var board = new TestBoard("......./......./......./......./......./.......", refill: true, change: static level =>
            level.colorLimit = 4);
        for (var played = 0; played < 40; played++)
        {
            var move = board.Do(() =>
            {
                var grid = CombineManager.ReadColors(board.Field);
                var free = from cell in board.Field.squaresArray
                           from to in new[] { cell.GetNeighborRight(), cell.GetNeighborBottom() }
                           where to != null && grid.FindMatchesAfterSwap(cell.GridPosition, to.GridPosition).Count > 0
                           select (cell, to);
                return free.FirstOrDefault();
            });
            if (move.cell == null) break;
            board.Swap(move.cell.col, move.cell.row, move.to.col, move.to.row);
            Assert.Equal((board.Manager.moveID, ""), (board.TurnCount, board.ActivityAtTurnEnds));
        }
        Assert.True(board.TurnCount > 10);
    }
}
