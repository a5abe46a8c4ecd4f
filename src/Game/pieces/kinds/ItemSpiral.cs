namespace Tarnvik.Pieces;

/// <summary>A lump of liquorice on the board. It can't be matched, but a match next to it destroys it.</summary>
public sealed class ItemSpiral : Item, IItemInterface
{
    public void Destroy(Item? piece, Item? swapPartner) => DestroyBehaviour();
}
