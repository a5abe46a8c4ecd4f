namespace Tarnvik.Pieces;

/// <summary>A plain sweet, which has no effect of its own.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>
    /// A plain sweet has no effect when swapped, but its partner may have one. For example, a colour bomb destroys the pieces of this sweet's colour.
    /// </summary>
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
