using Tarnvik.Board;

namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>So far the pointer must go before a drag becomes a swap.</summary>
    private const float MinDragDistance = 0.1f;

    /// <summary>The hand's piece is drawn this much in front of the others.</summary>
    internal const int DraggedSortingOrderOffset = 2;

    private sealed class SwapPair
    {
        public Item? Dragged, Partner;
    }

    private static readonly PerWorldValue<SwapPair> activeSwapPair = new(() => new SwapPair());

    /// <summary>The player drags this piece.</summary>
    public bool dragThis;

    /// <summary>The way of the pointer since the press, backwards: where it was minus where it is.</summary>
    public Vector2 deltaPos;

    /// <summary>The swap partner; after a destruction by another piece, that piece.</summary>
    private Item? switchItem;

    /// <summary>The two pieces of the swap in progress, until they have posed and begin to act.</summary>
    public static Item? usedItem { get => activeSwapPair.Value.Dragged; set => activeSwapPair.Value.Dragged = value; }
    public static Item? usedItemSecond { get => activeSwapPair.Value.Partner; set => activeSwapPair.Value.Partner = value; }

    // ---- the drag

    public void StartDragging()
    {
        dragThis = true;
        PlaySquashAnimation();
    }

    /// <summary>Under the finger, also where it can't go anywhere.</summary>
    public void PlaySquashAnimation()
    {
        if (!falling && !destroying) anim?.PlayClip(PieceAnimations.LandAnimationName);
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
    /// <param name="reversedDragOffset">The way back: where the pointer was minus where it is.</param>
    public (Item? Dragged, Item? Partner) SwitchDirection(Vector2 reversedDragOffset)
    {
        deltaPos = reversedDragOffset;
        if (reversedDragOffset.Length() <= MinDragDistance) return (null, null);
        var manager = LevelManager.THIS;
        manager.DragBlocked = true;
        // One axis is +1 or -1; both are 0 when the way lies between them.
        var switchDirection = MathF.Abs(reversedDragOffset.X) > MathF.Abs(reversedDragOffset.Y) ? new Vector2(MathF.Sign(reversedDragOffset.X), 0)
            : MathF.Abs(reversedDragOffset.Y) > MathF.Abs(reversedDragOffset.X) ? new Vector2(0, MathF.Sign(reversedDragOffset.Y))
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
        if (switchItem is not { ExitSwapPending73: false, square: { } partnerCell } || !partnerCell.CanGoOut())
        {
            ResetDrag();
            PlayBlockedSwapAnimation(-switchDirection);
            return (null, null);
        }
        dragThis = false;
        manager.Swap(this, switchItem, neighborSquare!);
        return (this, switchItem);
    }

    /// <summary>There is nothing to change places with.</summary>
    private void PlayBlockedSwapAnimation(Vector2 swapDirection)
    {
        if (swapDirection == Vector2.Zero) return;
        Audio.Play("wrongMatch");
        RunCoroutine(AnimateNudgeAndReturn(0.16f * swapDirection, 0.18f));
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

    internal bool IsColorBombPair(Item partner) =>
        currentType == ItemsTypes.MULTICOLOR || partner.currentType == ItemsTypes.MULTICOLOR;

    /// <summary>The pair sets something off without a match.</summary>
    public bool IsSwitchBonus()
    {
        if (switchItem is not { } partner) return false;
        if (IsColorBombPair(partner))
        {
            return Combinable || partner.Combinable || currentType == partner.currentType;
        }
        return currentType != ItemsTypes.NONE && partner.currentType != ItemsTypes.NONE
            && !(currentType == ItemsTypes.INGREDIENT || partner.currentType == ItemsTypes.INGREDIENT)
            && Combinable && partner.Combinable;
    }

    /// <summary>Of a pair that combines, the stronger piece is drawn in front.</summary>
    public static void BonusesAnimation(Item dragged, Item partner)
    {
        if (!dragged.Combinable || !partner.Combinable || !dragged.CombinableWithBonus || !partner.CombinableWithBonus) return;
        if (dragged.currentType == ItemsTypes.NONE || partner.currentType == ItemsTypes.NONE) return;
        var frontPiece = PieceTemplates.GetMatchPriority(partner.currentType) < PieceTemplates.GetMatchPriority(dragged.currentType) ? partner : dragged;
        var rearPiece = frontPiece == dragged ? partner : dragged;
        if (frontPiece.GetSpriteRenderer() is { } renderer) renderer.OrderInLayer = (rearPiece.GetSpriteRenderer()?.OrderInLayer ?? renderer.OrderInLayer) + DraggedSortingOrderOffset;
    }
}
