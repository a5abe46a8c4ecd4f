using Tarnvik.Board;

namespace Tarnvik.Pieces;

public sealed partial class ItemDestroyAnimation
{
    private const int StandardRadius = 1;

    /// <summary>Clears the three by three cells around the bomb.</summary>
    private static void DestroyItems(Item item, Square cell)
    {
        var hit = item.GetMechanicPowerUpHit();
        cell.field!.DestroyItemsAround(cell, item);
        cell.DestroyBlock(mechanicHit: hit);
        if (cell.type == SquareTypes.JellyBlock) GoalReporter.CheckSquares(GoalReporter.GetUnshielded(LevelManager.THIS.GetSquaresAroundSquare(cell), hit));
        item.destroying = false;
        item.LeaveCell();
    }
}
