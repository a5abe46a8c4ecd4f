namespace Tarnvik.Pieces;

/// <summary>A plain sweet.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>A special partner decides what the swap does.</summary>
    public override void Check(Item piece, Item swapPartner)
    {
        if (swapPartner.currentType != ItemsTypes.NONE) swapPartner.Check(swapPartner, piece);
    }

    public void Destroy(Item? piece, Item? swapPartner)
    {
        square?.DestroyBlock(false, MechanicImpact);
        DestroyBehaviour();
    }
}
