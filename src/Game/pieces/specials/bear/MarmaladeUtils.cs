using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Which targets a flying bear can reach.</summary>
public static class MarmaladeUtils
{
    public static Square? GetTargetCell(IMarmaladeTargetable? target) =>
        MechanicInteractions.CanonicalCell(target as Square ?? (target as Item)?.square.NullIfDestroyed());

    /// <summary>What the bear would really strike: a mechanic in front of the target takes its place, or hides it.</summary>
    public static IMarmaladeTargetable? ExposedTarget(IMarmaladeTargetable? target)
    {
        if (target == null || !target.Object.Exists()) return null;
        if (GetTargetCell(target).NullIfDestroyed() is not { } cell || cell.Mechanic.NullIfDestroyed() is not { } mechanic) return target;
        return mechanic.CanReceivePowerUpAt(cell) ? cell : null;
    }

    /// <summary>The exposed ones that no other flight has claimed.</summary>
    public static IEnumerable<IMarmaladeTargetable> MarmaladeCondition(
        IEnumerable<IMarmaladeTargetable?> targets, SceneObject flight, ItemMarmalade bear) =>
        targets.Select(ExposedTarget).OfType<IMarmaladeTargetable>().Distinct().Where(target =>
            bear.GetRainbowBearGroup() is not { } volley || volley.CanTarget(target))
            .Where(target => (target.GetMarmaladeTarget.NullIfDestroyed() ?? flight) == flight
                && target != bear && (target is not Item piece || piece.IsVulnerableTo(bear)));
}
