namespace Tarnvik.Pieces;

/// <summary>A plain sweet.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>A special partner decides what the swap does.</summary>
    public override void Check(Item item1, Item item2)
    {
        if (item2.currentType != ItemsTypes.NONE) item2.Check(item2, item1);
    }

    public void Destroy(Item? item1, Item? item2)
    {
        square?.DestroyBlock(false, MechanicImpact);
        DestroyBehaviour();
    }
}
