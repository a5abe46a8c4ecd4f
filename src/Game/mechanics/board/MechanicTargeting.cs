using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Finds the cells where a bear (a special piece that flies to its target) helps the player most.</summary>
public static class MechanicTargeting
{
    // ---- cells below falling animals

    /// <summary>
    /// Finds the cells whose contents keep large animals and birds from falling to an exit. The search runs only while the result is enumerated.
    /// </summary>
    public static IEnumerable<Square> BirdSupportCells(FieldBoard? board) =>
        board.Exists() ? FindObstacleCellsBelowGiants(board).Concat(FindObstacleCellsBelowBirds(board)).Distinct() : [];

    private static IEnumerable<Square> FindObstacleCellsBelowGiants(FieldBoard board)
    {
        if (board.Object.Get<MechanicBoard>() is not { } mechanics) yield break;
        foreach (var giant in mechanics.Instances)
        {
            if (!giant.NeedsBottomExit || giant.GiantMoving) continue;
            var placement = giant.Placement;
            var size = giant.Placement.Size;
            for (var column = placement.column; column < placement.column + size.X; column++)
            {
                if (board.GetSquare(column, placement.row + size.Y) is { } below && CanCellBecomeFree(below) && CanPowerUpHitCell(below)) yield return below;
            }
        }
    }

    private static IEnumerable<Square> FindObstacleCellsBelowBirds(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is MechanicBirdItem { falling: false, needFall: false } bird && bird.Get<MechanicBird>() is { IsRequired: true }
                && FindFirstObstacleBelow(cell, board.squaresArray.Length) is { } below && CanPowerUpHitCell(below)) yield return below;
        }
    }

    /// <summary>
    /// Returns the first cell below that blocks a bird's fall and can be cleared. Null if there is none, or if a permanent obstacle comes first.
    /// </summary>
    private static Square? FindFirstObstacleBelow(Square cell, int maxCells)
    {
        for (var next = cell.nextSquare; maxCells > 0 && next.Exists() && CanCellBecomeFree(next); maxCells--, next = next.nextSquare)
        {
            if (next.Mechanic.Exists() || next.Item is not (null or MechanicBirdItem) || (next.Item == null && !next.CanGoInto())) return next;
        }
        return null;
    }

    private static bool CanCellBecomeFree(Square cell) => !cell.IsNone() && !cell.IsUndestroyable();

    private static bool CanPowerUpHitCell(Square cell) => cell.Mechanic.NullIfDestroyed() is { } mechanic
        ? mechanic.CanReceivePowerUpAt(cell)
        : MarmaladeFly.ArgItems(cell.Item) || (cell.IsObstacle() && cell.IsHaveDestroybleObstacle());

    // ---- goals

    /// <summary>
    /// Returns whether a hit on the object in this cell helps to reach a goal. A hit on a cover also counts if an object below the cover belongs to a goal.
    /// </summary>
    public static bool CanHitAdvanceGoal(Square cell)
    {
        if (cell.Mechanic.NullIfDestroyed() is not { } top) return false;
        if (HasRemainingGoal(top)) return true;
        return top.IsCover && cell.field?.Object.Get<MechanicBoard>() is { } mechanics
            && mechanics.Instances.Any(below => !below.IsComplete && HasRemainingGoal(below) && below.IsStandingOnCell(cell));
    }

    private static bool HasRemainingGoal(MechanicInstance mechanic)
    {
        if (!mechanic.Placement.countsAsTarget || LevelManager.THIS.levelData is not { } level) return false;
        var id = MechanicGoals.IdFor(mechanic.Placement);
        return level.TargetCounters.Exists(goal =>
            goal.MechanicGoal is { } progress && progress.Id == id && progress.ForField(level.currentSublevelIndex) > 0);
    }
}
