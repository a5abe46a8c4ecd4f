namespace Tarnvik.Pieces;

/// <summary>A plain sweet, which has no effect of its own.</summary>
public sealed class ItemSimple : Item, IItemInterface
{
    /// <summary>
    /// Lets the other piece react to the swap, unless that piece is plain too. A colour bomb then destroys all pieces of this piece's colour.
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
