using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    private bool reachedTarget;

    /// <summary>
    /// Hits the flying bear's target. If the bear carries a bomb or another special piece, a plain target turns into that kind of piece and explodes.
    /// </summary>
    private void StrikeByStandardRules(Square cell, MechanicHit hit)
    {
        if (bearGroup != null && !bearGroup.TryHit(cell))
        {
            Object.Active = false;
            return;
        }
        if (MechanicInteractions.TryHitTop(cell, ref hit) || !TargetItem!.Object.IsActiveInHierarchy) return;
        if (TargetItem is Item piece)
        {
            reachedTarget = true;
            if (setJelly) cell.CoverWithJelly();
            StrikeTargetPiece(piece, hit);
        }
        else
        {
            cell.DestroyBlock(mechanicHit: hit);
            if (setJelly && !cell.Mechanic.Exists()) cell.CoverWithJelly();
        }
    }

    private void StrikeTargetPiece(Item piece, MechanicHit hit)
    {
        if (nextItemType == ItemsTypes.NONE || ShouldFireOwnEffect(piece))
        {
            piece.DestroyItem(showScore: true, destroyer: bearPiece, hit: hit);
            return;
        }
        piece.NextType = nextItemType;
        piece.ChangeType(newPiece => newPiece.NullIfDestroyed()?.DestroyItem(hit: hit));
        piece.DestroyItem(hit: hit);
    }

    /// <summary>True if the piece keeps its own effect when a flying bear hits it. Otherwise, the bear can turn the piece into a special piece.</summary>
    private static bool ShouldFireOwnEffect(Item piece) => piece.currentType switch
    {
        ItemsTypes.NONE or ItemsTypes.TimeBomb => false,
        ItemsTypes.MULTICOLOR => Manager.AdditionalSettings.MulticolorDestroyByBoostAndMarmalade,
        _ => true,
    };
}
