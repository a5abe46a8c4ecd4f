namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>The player drags this piece.</summary>
    public bool dragThis;
    public Vector2 deltaPos;

    /// <summary>One axis is +1 or -1 while a swap is pending.</summary>
    public Vector2 switchDirection;
    public Square? neighborSquare;

    /// <summary>The swap partner; after a destruction by another piece, that piece.</summary>
    public Item? switchItem;

    /// <summary>The two pieces of the drag in progress.</summary>
    public static Item? usedItem { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }
    public static Item? usedItemSecond { get => throw new NotImplementedException(); set => throw new NotImplementedException(); }

    public void StartDragging() => dragThis = true;
    public void StopDragging() => throw new NotImplementedException();

    /// <param name="delta">The way back: where the pointer was minus where it is.</param>
    public (Item? Dragged, Item? Partner) SwitchDirection(Vector2 delta) => throw new NotImplementedException();
    public void ResetDrag() => throw new NotImplementedException();
    public IEnumerator Switching() => throw new NotImplementedException();
    public bool ContainsBoth(ItemsTypes type1, ItemsTypes type2) => throw new NotImplementedException();
    public bool NotContainsBoth(ItemsTypes type1, ItemsTypes type2) => throw new NotImplementedException();

    /// <summary>The pair sets something off without a match.</summary>
    public bool IsSwitchBonus() => throw new NotImplementedException();
    public static void BonusesAnimation(Item item1, Item item2) => throw new NotImplementedException();
}
