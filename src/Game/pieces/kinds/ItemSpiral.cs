namespace Tarnvik.Pieces;

/// <summary>A lump of caramel that breaks beside a match.</summary>
public sealed class ItemSpiral : Item, IItemInterface
{
    public void Destroy(Item? piece, Item? swapPartner) => DestroyBehaviour();
}
