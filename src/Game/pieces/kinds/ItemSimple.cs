namespace Tarnvik.Pieces;

/// <summary>A plain sweet, which has no effect of its own.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>If the other piece of the swap is a special piece, triggers the effect of that piece.</summary>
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
