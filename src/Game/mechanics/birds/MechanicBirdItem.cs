using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>The piece that carries a bird. It falls like other pieces, but nothing can destroy it.</summary>
public sealed class MechanicBirdItem : Item, IItemInterface
{
    public MechanicBirdItem() => currentType = ItemsTypes.INGREDIENT;

    public override bool IsExplodable => false;

    // Only fruits leave the board by this rule. When a bird reaches an exit, MechanicBird.TryCollect makes the bird fly to its goal.
    protected override bool CanLeaveAtExits => false;

    public void Destroy(Item? piece, Item? swapPartner)
    {
    }

    public override void SetOrder(int sortingOrder)
    {
        if (GetSpriteRenderer() is { } renderer) renderer.OrderInLayer = sortingOrder;
    }

    public override void OnStopFall() => Get<MechanicBird>()?.TryCollect();
}
