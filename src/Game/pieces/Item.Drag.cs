using Tarnvik.Board;

namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>So far the pointer must go before a drag becomes a swap.</summary>
    private const float DragThreshold = 0.1f;

    /// <summary>The hand's piece is drawn this much in front of the others.</summary>
    internal const int DraggedOrderOffset = 2;

    private sealed class SwapPair
    {
        public Item? Dragged, Partner;
    }

    private static readonly WorldLocal<SwapPair> currentSwapPair = new(() => new SwapPair());

    /// <summary>The player drags this piece.</summary>
    public bool dragThis;

    /// <summary>The way of the pointer since the press, backwards: where it was minus where it is.</summary>
    public Vector2 deltaPos;

    /// <summary>The swap partner; after a destruction by another piece, that piece.</summary>
    private Item? switchItem;

    /// <summary>The two pieces of the swap in progress, until they have posed and begin to act.</summary>
    public static Item? usedItem { get => currentSwapPair.Value.Dragged; set => currentSwapPair.Value.Dragged = value; }
    public static Item? usedItemSecond { get => currentSwapPair.Value.Partner; set => currentSwapPair.Value.Partner = value; }

    // ---- the drag

    public void StartDragging()
    {
        dragThis = true;
        PlaySquash();
    }

    /// <summary>Under the finger, also where it can't go anywhere.</summary>
    public void PlaySquash()
    {
        if (!falling && !destroying) anim?.Trigger(PieceAnimations.Land);
    }

    public void StopDragging()
    {
        dragThis = false;
        usedItem = usedItemSecond = null;
    }

    /// <summary>The pointer moved while it holds this piece.</summary>
    public void OnMouseMove(Vector2 delta)
    {
        if (!dragThis || ExitSwapPending73 || LevelManager.THIS.findMatchesStarted) return;
        // One frame's movement is shorter the faster frames come: the way since the press decides.
        (usedItem, usedItemSecond) = SwitchDirection(deltaPos + delta);
    }

    /// <summary>Starts the swap with the neighbour that lies in the way of the pointer.</summary>
    /// <param name="delta">The way back: where the pointer was minus where it is.</param>
    public (Item? Dragged, Item? Partner) SwitchDirection(Vector2 delta)
    {
        deltaPos = delta;
        if (delta.Length() <= DragThreshold) return (null, null);
        var manager = LevelManager.THIS;
        manager.DragBlocked = true;
        // One axis is +1 or -1; both are 0 when the way lies between them.
        var switchDirection = MathF.Abs(delta.X) > MathF.Abs(delta.Y) ? new Vector2(MathF.Sign(delta.X), 0)
            : MathF.Abs(delta.Y) > MathF.Abs(delta.X) ? new Vector2(0, MathF.Sign(delta.Y))
            : Vector2.Zero;
        var neighborSquare = switchDirection switch
        {
            { X: > 0 } => square?.GetNeighborLeft(),
            { X: < 0 } => square?.GetNeighborRight(),
            { Y: > 0 } => square?.GetNeighborBottom(),
            { Y: < 0 } => square?.GetNeighborTop(),
            _ => null,
        };
        switchItem = neighborSquare?.Item;
        if (switchItem is not { ExitSwapPending73: false, square: { } theirs } || !theirs.CanGoOut())
        {
            ResetDrag();
            PlayBlockedSwap(-switchDirection);
            return (null, null);
        }
        dragThis = false;
        manager.Swap(this, switchItem, neighborSquare!);
        return (this, switchItem);
    }

    /// <summary>There is nothing to change places with.</summary>
    private void PlayBlockedSwap(Vector2 wall)
    {
        if (wall == Vector2.Zero) return;
        Audio.Play("wrongMatch");
        RunCoroutine(NudgeAndReturn(0.16f * wall, 0.18f));
    }

    /// <summary>Ends a drag without a swap.</summary>
    public void ResetDrag()
    {
        StopDragging();
        if (square != null) SnapToCell(square);
        switchItem = null;
        LevelManager.THIS.DragBlocked = false;
    }

    // ---- pairs

    public bool ContainsBoth(ItemsTypes type1, ItemsTypes type2) => switchItem is { } partner
        && (currentType == type1 && partner.currentType == type2 || currentType == type2 && partner.currentType == type1);

    public bool NotContainsBoth(ItemsTypes type1, ItemsTypes type2) => currentType != type1 && switchItem?.currentType != type2;

    internal bool ContainsMulticolor(Item partner) =>
        currentType == ItemsTypes.MULTICOLOR || partner.currentType == ItemsTypes.MULTICOLOR;

    /// <summary>The pair sets something off without a match.</summary>
    public bool IsSwitchBonus()
    {
        if (switchItem is not { } partner) return false;
        if (ContainsMulticolor(partner))
        {
            return Combinable || partner.Combinable || currentType == partner.currentType;
        }
        return currentType != ItemsTypes.NONE && partner.currentType != ItemsTypes.NONE
            && !(currentType == ItemsTypes.INGREDIENT || partner.currentType == ItemsTypes.INGREDIENT)
            && Combinable && partner.Combinable;
    }

    /// <summary>Of a pair that combines, the stronger piece is drawn in front.</summary>
    public static void BonusesAnimation(Item item1, Item item2)
    {
        if (!item1.Combinable || !item2.Combinable || !item1.CombinableWithBonus || !item2.CombinableWithBonus) return;
        if (item1.currentType == ItemsTypes.NONE || item2.currentType == ItemsTypes.NONE) return;
        var front = PieceTemplates.PriorityOf(item2.currentType) < PieceTemplates.PriorityOf(item1.currentType) ? item2 : item1;
        var behind = front == item1 ? item2 : item1;
        if (front.GetSpriteRenderer() is { } picture) picture.Order = (behind.GetSpriteRenderer()?.Order ?? picture.Order) + DraggedOrderOffset;
    }
}
