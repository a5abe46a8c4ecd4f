/*
 * Serves as the blast while PowerUpTrial is off; OnPackageAnimationFinished calls it once the
 * squash is over.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

public sealed partial class ItemDestroyAnimation
{
    private const int BlastRadiusByStandardRules = 1;

    /// <summary>Clears the 3 × 3 cells around an exploding wrapped piece.</summary>
    private static void DestroyItems(Item bomb, Square cell)
    {
        var hit = bomb.GetMechanicPowerUpHit();
        cell.field!.DestroyItemsAround(cell, bomb);
        cell.DestroyBlock(mechanicHit: hit);
        if (cell.type == SquareTypes.JellyBlock)
            LevelGoalAndJellyUpdater.CheckSquares(LevelGoalAndJellyUpdater.GetUnshieldedCells(LevelManager.THIS.GetSquaresAroundSquare(cell), hit));
        // The coroutine calls DestroyBehaviour about 0.7 seconds later (0.2 + 0.5), so the piece
        // outlives this flag.
        bomb.destroying = false;
        bomb.LeaveOwnCell();
    }
}
