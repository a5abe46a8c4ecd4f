using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Finds out which pieces and cells a flying bear can hit.</summary>
public static class MarmaladeUtils
{
    public static Square? GetTargetCell(IMarmaladeTargetable? target) =>
        MechanicInteractions.CanonicalCell(target as Square ?? (target as Item)?.square.NullIfDestroyed());

    /// <summary>
    /// Returns what a bear hits at this target: the target itself, or the cell of an object that covers it. Null if the bear can't hit that object.
    /// </summary>
    public static IMarmaladeTargetable? ExposedTarget(IMarmaladeTargetable? target)
    {
        if (target == null || !target.Object.Exists()) return null;
        if (GetTargetCell(target).NullIfDestroyed() is not { } cell || cell.Mechanic.NullIfDestroyed() is not { } mechanic) return target;
        return mechanic.CanReceivePowerUpAt(cell) ? cell : null;
    }

    /// <summary>Returns the targets that this bear can hit and that no other flying bear has chosen.</summary>
    public static IEnumerable<IMarmaladeTargetable> MarmaladeCondition(
        IEnumerable<IMarmaladeTargetable?> targets, SceneObject flight, ItemMarmalade bear) =>
        targets.Select(ExposedTarget).OfType<IMarmaladeTargetable>().Distinct().Where(target =>
            bear.GetRainbowBearGroup() is not { } volley || volley.CanTarget(target))
            .Where(target => (target.GetMarmaladeTarget.NullIfDestroyed() ?? flight) == flight
                && target != bear && (target is not Item piece || piece.IsVulnerableTo(bear)));
}
