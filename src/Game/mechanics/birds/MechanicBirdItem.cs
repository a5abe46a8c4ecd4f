using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>The piece that carries a bird: it falls with the others, and nothing destroys it.</summary>
public sealed class MechanicBirdItem : Item, IItemInterface
{
    public MechanicBirdItem() => currentType = ItemsTypes.INGREDIENT;

    public override bool IsExplodable => false;

    // A bird takes off by itself.
    protected override bool LeavesAtExits => false;

    public void Destroy(Item? item1, Item? item2)
    {
    }

    public override void SetOrder(int order)
    {
        if (GetSpriteRenderer() is { } picture) picture.Order = order;
    }

    public override void OnStopFall() => Get<MechanicBird>()?.TryCollect();
}
