using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The wrapped bomb: swells for a moment, then clears what is around it. Two of them go off as one.</summary>
public sealed partial class ItemPackage : Item, IItemInterface
{
    public override void Check(Item item1, Item? item2)
    {
        switch (item2.Live())
        {
            case ItemMulticolor or ItemStriped or ItemMarmalade:
                item2!.Check(item2, item1);
                break;
            case ItemPackage partner when PowerUpTrial.Enabled:
                BlastTogether(partner);
                break;
            case ItemPackage partner:
                BlastEach(partner);
                break;
        }
    }

    private void BlastTogether(ItemPackage partner)
    {
        if (destroying || partner.destroying) return;
        destroying = partner.destroying = true;
        Object.Add<GameBlocker>();
        GoalReporter.CheckItems(this, partner);
        partner.NextType = ItemsTypes.NONE;
        partner.DestroyBehaviour();
        Object.GetOrAdd<ItemDestroyAnimation>().DestroyPackage(this, PowerUpTrial.Settings!.doubleBombRadius, isCombo: true);
    }

    public void Destroy(Item? item1, Item? item2)
    {
        if (square.Live() is not { } cell)
        {
            DestroyBehaviour();
            return;
        }
        if (cell.type == SquareTypes.WireBlock)
        {
            cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
            StopDestroy();
            return;
        }
        Object.Add<GameBlocker>();
        destroying = true;
        Object.GetOrAdd<ItemDestroyAnimation>().DestroyPackage(this, ItemDestroyAnimation.DefaultRadius, isCombo: false);
    }
}
