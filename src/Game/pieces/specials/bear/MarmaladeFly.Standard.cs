using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class MarmaladeFly
{
    /// <summary>It struck a piece, which is felt when it lands.</summary>
    private bool reachedTarget;

    /// <summary>A piece takes the kind that the bear brought, and goes off as such.</summary>
    private void StrikeStandard(Square cell, MechanicHit hit)
    {
        if (bearGroup != null && !bearGroup.TryHit(cell))
        {
            Object.Active = false;
            return;
        }
        if (MechanicInteractions.TryHitTop(cell, ref hit) || !TargetItem!.Object.ActiveInHierarchy) return;
        if (TargetItem is Item piece)
        {
            reachedTarget = true;
            if (setJelly) cell.SpreadJelly();
            StrikePiece(piece, hit);
        }
        else
        {
            cell.DestroyBlock(mechanicHit: hit);
            if (setJelly && !cell.Mechanic.Exists()) cell.SpreadJelly();
        }
    }

    private void StrikePiece(Item piece, MechanicHit hit)
    {
        if (nextItemType == ItemsTypes.NONE || FiresOwnEffect(piece))
        {
            piece.DestroyItem(showScore: true, explodedItem: sourceBear, hit: hit);
            return;
        }
        piece.NextType = nextItemType;
        piece.ChangeType(fresh => fresh.Live()?.DestroyItem(hit: hit));
        piece.DestroyItem(hit: hit);
    }

    /// <summary>A special piece fires its own effect instead of taking the one that was brought.</summary>
    private static bool FiresOwnEffect(Item piece) => piece.currentType switch
    {
        ItemsTypes.NONE or ItemsTypes.TimeBomb => false,
        ItemsTypes.MULTICOLOR => Manager.AdditionalSettings.MulticolorDestroyByBoostAndMarmalade,
        _ => true,
    };
}
