using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Where a flying bear helps the mechanics of a board most.</summary>
public static class MechanicTargeting
{
    // ---- ways down

    /// <summary>Cells whose clearing lets a giant or a bird come down, giants first. Found one by one, as they are asked for.</summary>
    public static IEnumerable<Square> BirdSupportCells(FieldBoard? board) =>
        board.Exists() ? CellsBelowGiants(board).Concat(CellsBelowBirds(board)).Distinct() : [];

    private static IEnumerable<Square> CellsBelowGiants(FieldBoard board)
    {
        if (board.Object.Get<MechanicBoard>() is not { } mechanics) yield break;
        foreach (var giant in mechanics.Instances)
        {
            if (!giant.NeedsBottomExit || giant.GiantMoving) continue;
            var place = giant.Placement;
            var size = giant.Placement.Size;
            for (var column = place.column; column < place.column + size.X; column++)
            {
                if (board.GetSquare(column, place.row + size.Y) is { } below && CanBecomeFree(below) && CanClear(below)) yield return below;
            }
        }
    }

    private static IEnumerable<Square> CellsBelowBirds(FieldBoard board)
    {
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is MechanicBirdItem { falling: false, needFall: false } bird && bird.Get<MechanicBird>() is { IsRequired: true }
                && FirstObstacleBelow(cell, board.squaresArray.Length) is { } below && CanClear(below)) yield return below;
        }
    }

    /// <summary>The first cell on the way down that holds something besides birds.</summary>
    private static Square? FirstObstacleBelow(Square cell, int most)
    {
        for (var next = cell.nextSquare; most > 0 && next.Exists() && CanBecomeFree(next); most--, next = next.nextSquare)
        {
            if (next.Mechanic.Exists() || next.Item is not (null or MechanicBirdItem) || (next.Item == null && !next.CanGoInto())) return next;
        }
        return null;
    }

    private static bool CanBecomeFree(Square cell) => !cell.IsNone() && !cell.IsUndestroyable();

    private static bool CanClear(Square cell) => cell.Mechanic.Live() is { } mechanic
        ? mechanic.CanReceivePowerUpAt(cell)
        : MarmaladeFly.ArgItems(cell.Item) || (cell.IsObstacle() && cell.IsHaveDestroybleObstacle());

    // ---- goals

    /// <summary>A hit on this cell brings a goal nearer, that of its own mechanic or of one below its cover.</summary>
    public static bool HelpsGoal(Square cell)
    {
        if (cell.Mechanic.Live() is not { } top) return false;
        if (HasRemainingGoal(top)) return true;
        return top.IsCover && cell.field?.Object.Get<MechanicBoard>() is { } mechanics
            && mechanics.Instances.Any(below => !below.IsComplete && HasRemainingGoal(below) && below.StandsOn(cell));
    }

    private static bool HasRemainingGoal(MechanicInstance mechanic)
    {
        if (!mechanic.Placement.countsAsTarget || LevelManager.THIS.levelData is not { } level) return false;
        var id = MechanicGoals.IdFor(mechanic.Placement);
        return level.TargetCounters.Exists(goal =>
            goal.MechanicGoal is { } progress && progress.Id == id && progress.ForField(level.currentSublevelIndex) > 0);
    }
}
