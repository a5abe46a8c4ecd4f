/*
 * Decides how a wrapped piece goes off, after a swap through Check or on its own through Destroy.
 * An explosion adds a GameBlocker, sets destroying and hands over to ItemDestroyAnimation on the
 * same object, whose coroutine finishes the piece.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The wrapped piece, a special piece that explodes and clears the cells around it. Swapping two wrapped pieces causes a larger explosion.</summary>
public sealed partial class ItemPackage : Item, IItemInterface
{
    public override void Check(Item piece, Item? swapPartner)
    {
        switch (swapPartner.NullIfDestroyed())
        {
            // The partner's own Check handles these pairs, with the roles turned round.
            case ItemMulticolor or ItemStriped or ItemMarmalade:
                swapPartner!.Check(swapPartner, piece);
                break;
            case ItemPackage partner when PowerUpTrial.Enabled:
                ExplodeTogether(partner);
                break;
            case ItemPackage partner:
                ExplodeSeparately(partner);
                break;
        }
    }

    private void ExplodeTogether(ItemPackage partner)
    {
        // Setting both flags below makes a repeated call for the same pair stop here.
        if (destroying || partner.destroying) return;
        destroying = partner.destroying = true;
        Object.Add<GameBlocker>();
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        // The partner goes without a blast; this piece explodes for both, with doubleBombRadius.
        partner.NextType = ItemsTypes.NONE;
        partner.DestroyBehaviour();
        Object.GetOrAddComponent<ItemDestroyAnimation>().DestroyPackage(this, PowerUpTrial.Settings!.doubleBombRadius, isCombo: true);
    }

    public void Destroy(Item? piece, Item? swapPartner)
    {
        if (square.NullIfDestroyed() is not { } cell)
        {
            DestroyBehaviour();
            return;
        }
        // The hit is spent on the wire block, and no explosion starts.
        if (cell.type == SquareTypes.WireBlock)
        {
            cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
            StopDestroy();
            return;
        }
        Object.Add<GameBlocker>();
        destroying = true;
        Object.GetOrAddComponent<ItemDestroyAnimation>().DestroyPackage(this, ItemDestroyAnimation.UseRadiusFromSettings, isCombo: false);
    }
}
