/*
 * Chooses, reserves and checks the piece or cell that a flying bear heads for. FindTarget goes
 * through the lists of GetTargetsByPriority in order and claims the best candidate from the first
 * list that still has one after filtering. Claim marks the target with the bear's object, and
 * ReleaseTarget77 takes that mark away before another search. During the flight, TargetContext77
 * compares the target with the handle or mechanic that Claim remembered.
 */
using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    /// <summary>
    /// Pieces are reused, so the reference alone can't show that the target is still the claimed
    /// piece. Default if the target is a cell.
    /// </summary>
    private PieceHandle targetedPieceHandle;
    /// <summary>
    /// Null if the target is a piece or a cell without a mechanic; such a cell is then judged by
    /// its own obstacle.
    /// </summary>
    private MechanicInstance? targetedMechanic;

    public IMarmaladeTargetable? TargetItem { get; private set; }

    // ---- reserving a target, so that two bears never choose the same one

    private void Claim(IMarmaladeTargetable target)
    {
        TargetItem = target;
        target.GetMarmaladeTarget = Object;
        targetedMechanic = (target as Square)?.Mechanic.NullIfDestroyed();
        targetedPieceHandle = (target as Item)?.CurrentHandle ?? default;
    }

    private void ReleaseTarget77()
    {
        // The mark is removed only if it still names this bear and the piece is still the claimed
        // one. Otherwise a reservation made by another bear would be lost.
        if (TargetItem is { } target && target.Object.Exists() && target.GetMarmaladeTarget == Object
            && (target is not Item || targetedPieceHandle.IsStillValid))
        {
            target.GetMarmaladeTarget = null;
        }
        TargetItem = null;
        targetedMechanic = null;
    }

    /// <summary>True while the chosen target is still on the board, and hasn't been destroyed or replaced.</summary>
    private bool TargetContext77
    {
        get
        {
            if (TargetItem is not { } target || !target.Object.Exists() || !target.Object.IsActiveInHierarchy) return false;
            if (target is Item item) return targetedPieceHandle.IsOnBoard(Manager.field) && !item.destroying;
            var cell = (Square)target;
            if (cell.field != Manager.field) return false;
            // The target is a cell. The cell is valid while its block exists or, if a larger object covers the cell, while that object exists.
            return targetedMechanic == null ? cell.IsHaveDestroybleObstacle() : cell.Mechanic == targetedMechanic && !targetedMechanic.IsComplete;
        }
    }

    // ---- choosing a target

    public static bool ArgItems(Item? item) => IsPieceAtRest(item) && item!.Explodable;

    /// <summary>
    /// A piece that falls, is about to fall or was just created may not stay in its cell, so it
    /// makes a poor target.
    /// </summary>
    public static bool IsPieceAtRest(Item? item) =>
        item.Exists() && item.Object.IsActiveInHierarchy && item is { needFall: false, falling: false, destroying: false, JustCreatedItem: false };

    private IMarmaladeTargetable? FindPresetTarget(GridPos position)
    {
        if (Manager.field!.GetSquare(position.X, position.Y) is not { } cell) return null;
        // Where a mechanic covers the cell, the cell itself is the candidate, not the piece in it.
        var exposedTarget = MarmaladeUtils.ExposedTarget(cell.Mechanic.Exists() ? cell : cell.Item);
        // A target that another bear has reserved is refused, and StartFly then tries the next
        // preset position.
        if (exposedTarget == null || exposedTarget.GetMarmaladeTarget.Exists() || (bearGroup != null && !bearGroup.CanTarget(exposedTarget))) return null;
        return exposedTarget is Item item && !ArgItems(item) ? null : exposedTarget;
    }

    /// <summary>Chooses the target that helps the player most. Among equal targets, prefers near ones and special pieces.</summary>
    private void FindTarget()
    {
        // Dozens of bears may search in the same frame. If one bear of the group has found no target, skip the search for the others.
        if (bearGroup?.HasFoundNoTargetsInThisFrame == true) return;
        // The lists are produced one by one, so later ones aren't built once an earlier one has
        // given a target.
        foreach (var candidates in GetTargetsByPriority())
        {
            var possibleTargets = MarmaladeUtils.MarmaladeCondition(candidates, Object, bearPiece).ToArray();
            if (possibleTargets.Length == 0) continue;
            var startPosition = Object.WorldPosition;
            // The lowest score wins: distance minus the number of the piece's type. A type
            // numbered 3 at distance 5 scores 2 and beats a type numbered 0 at distance 4.
            Claim(possibleTargets.MinBy(
                target => Vector2.Distance(startPosition, target.Object.WorldPosition) - (int)(target.GetItem.NullIfDestroyed()?.currentType ?? 0))!);
            return;
        }
        bearGroup?.RememberNoTargetsInThisFrame();
    }

    /// <summary>
    /// The order of the yields is the priority: goals first, then support cells, jelly, lonely
    /// pieces and obstacles. A list moved up wins even if its targets are farther away.
    /// </summary>
    private IEnumerable<IEnumerable<IMarmaladeTargetable?>> GetTargetsByPriority()
    {
        var board = Manager.field!;
        yield return RemainingGoalTargets(board);
        yield return MechanicTargeting.BirdSupportCells(board)
            .Select(static cell => cell.Mechanic.Exists() || !cell.Item.Exists() ? cell : (IMarmaladeTargetable)cell.Item);
        yield return IngredientSupportTargets(board);
        if (setJelly && GetUnfinishedGoals(CollectingTypes.Spread).Any())
        {
            // Cells that already have jelly are left out, because covering them wouldn't advance
            // the spread goal.
            yield return board.GetItems().Where(static item =>
                item.Explodable && item.square.NullIfDestroyed() is { type: not (SquareTypes.NONE or SquareTypes.JellyBlock) });
        }
        yield return board.GetLonelyItemsOrCage().Where(ArgItems);
        yield return board.GetSquares().Where(static cell =>
            cell.Exists() && cell.IsObstacle() && cell.IsHaveDestroybleObstacle() && cell.GetSubSquare().type != SquareTypes.ChocoSpread
            && (cell.Mechanic.NullIfDestroyed() is not { } mechanic || (mechanic.CanReceivePowerUpAt(cell) && mechanic.IsTargetCell(cell))));
        // Last resort: unlike ArgItems, this filter doesn't ask for a piece at rest.
        yield return board.GetItems(nonDestroying: true).Where(static item => item.Explodable);
    }

    /// <summary>
    /// Goals tied to a mechanic are left out here; RemainingGoalTargets checks mechanics through
    /// CanHitAdvanceGoal instead.
    /// </summary>
    private static IEnumerable<TargetCounter> GetUnfinishedGoals(params CollectingTypes[] goalActions) =>
        Manager.levelData!.GetTargetCounters().Where(goal => goal is { MechanicGoal: null, count: > 0 } && goalActions.Contains(goal.collectingAction));

    private static IEnumerable<IMarmaladeTargetable?> RemainingGoalTargets(FieldBoard board)
    {
        var goals = GetUnfinishedGoals(CollectingTypes.Destroy, CollectingTypes.Clear).ToArray();
        foreach (var cell in board.GetSquares())
        {
            if (!cell.Exists() || cell.IsNone()) continue;
            if (cell.Mechanic.NullIfDestroyed() is { } mechanic)
            {
                // A mechanic that doesn't use cells counts only at its target cell. A covered cell
                // that fails these checks yields nothing, even if a piece lies in it.
                var counts = mechanic.State.UsesCells || mechanic.IsTargetCell(cell);
                if (counts && mechanic.CanReceivePowerUpAt(cell) && MechanicTargeting.CanHitAdvanceGoal(cell)) yield return cell;
            }
            else if (FindGoalTargetInCell(cell, goals) is { } target) yield return target;
        }
    }

    private static IMarmaladeTargetable? FindGoalTargetInCell(Square cell, TargetCounter[] goals)
    {
        // A piece that is moving or can't explode counts as absent, so the cell's obstacle can be
        // chosen instead.
        var piece = ArgItems(cell.Item) ? cell.Item : null;
        foreach (var goal in goals)
        {
            if (piece != null && MatchesGoal(goal, piece.GetSpriteRenderers())) return piece;
            // The goal's picture may belong to the cell rather than the piece. The piece on it is
            // still preferred as the target, and the obstacle is used only without one.
            if (MatchesGoal(goal, cell.GetSpriteRenderers()) && (piece ?? GetObstacleTarget(cell)) is { } target) return target;
        }
        return null;
    }

    private static IMarmaladeTargetable? GetObstacleTarget(Square cell) => cell.IsObstacle() && cell.IsHaveDestroybleObstacle() ? cell : null;

    /// <summary>
    /// A goal is recognised by the sprites on show, so a goal without extraObjects matches nothing.
    /// </summary>
    private static bool MatchesGoal(TargetCounter goal, SpriteRenderer[] renderers)
    {
        if (goal.extraObjects is not { } goalSprites) return false;
        foreach (var renderer in renderers)
        {
            if (renderer.Exists() && renderer.Sprite != null && goalSprites.Contains(renderer.Sprite)) return true;
        }
        return false;
    }

    /// <summary>Returns the pieces and blocks directly in the way of ingredients, which are fruits that must reach an exit of the board.</summary>
    private static IEnumerable<IMarmaladeTargetable?> IngredientSupportTargets(FieldBoard board)
    {
        var goals = GetUnfinishedGoals(CollectingTypes.ReachBottom).ToArray();
        if (goals.Length == 0) yield break;
        foreach (var item in board.GetItems(nonDestroying: true))
        {
            // Pieces that can be combined aren't fruits, and a fruit that is moving or has no next
            // cell needs nothing cleared.
            if (item.Combinable || item.falling || item.needFall || item.square.NullIfDestroyed()?.nextSquare.NullIfDestroyed() is not { } next) continue;
            if (!Array.Exists(goals, goal => MatchesGoal(goal, item.GetSpriteRenderers()))) continue;
            // If the mechanic can't be hit, the piece or obstacle in the cell is tried. The result
            // can be null, so users of this list must accept null entries.
            if (next.Mechanic.NullIfDestroyed() is { } mechanic && mechanic.CanReceivePowerUpAt(next)) yield return next;
            else yield return ArgItems(next.Item) ? next.Item : GetObstacleTarget(next);
        }
    }
}
