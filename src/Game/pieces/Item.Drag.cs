using Tarnvik.Board;

namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>How far the pointer must move before a drag swaps two pieces. In world units.</summary>
    private const float MinDragDistance = 0.1f;

    /// <summary>Added to the sorting order of one of two swapped pieces, so that this piece is drawn in front of the other.</summary>
    internal const int DraggedSortingOrderOffset = 2;

    private sealed class SwapPair
    {
        public Item? Dragged, Partner;
    }

    private static readonly PerWorldValue<SwapPair> activeSwapPair = new(() => new SwapPair());

    public bool dragThis;

    /// <summary>The pointer's movement since the press, with reversed sign: the start position minus the current position.</summary>
    public Vector2 deltaPos;

    /// <summary>
    /// The neighbour with which the player swaps this piece by dragging it. If a special piece destroys this piece, that special piece is stored here instead.
    /// </summary>
    private Item? switchItem;

    /// <summary>The piece that the player is swapping with <see cref="usedItemSecond"/>. Both are null when no swap is in progress.</summary>
    public static Item? usedItem { get => activeSwapPair.Value.Dragged; set => activeSwapPair.Value.Dragged = value; }
    public static Item? usedItemSecond { get => activeSwapPair.Value.Partner; set => activeSwapPair.Value.Partner = value; }

    // ---- dragging

    public void StartDragging()
    {
        dragThis = true;
        PlaySquashAnimation();
    }

    /// <summary>Squashes the piece for a moment. Used after a swap, and when the player touches a piece, even one that can't be moved.</summary>
    public void PlaySquashAnimation()
    {
        if (!falling && !destroying) anim?.PlayClip(PieceAnimations.LandAnimationName);
    }

    public void StopDragging()
    {
        dragThis = false;
        usedItem = usedItemSecond = null;
    }

    /// <summary>Starts a swap as soon as the player has dragged the piece far enough.</summary>
    public void OnMouseMove(Vector2 delta)
    {
        if (!dragThis || ExitSwapPending73 || LevelManager.THIS.findMatchesStarted) return;
        // Use the whole movement since the press. At a high frame rate, the movement in a single frame is too short to count as a drag.
        (usedItem, usedItemSecond) = SwitchDirection(deltaPos + delta);
    }

    /// <summary>Swaps the piece with its neighbour in the direction of the drag. Returns both pieces, or nulls if no swap started.</summary>
    /// <param name="reversedDragOffset">The pointer's start position minus its current position.</param>
    public (Item? Dragged, Item? Partner) SwitchDirection(Vector2 reversedDragOffset)
    {
        deltaPos = reversedDragOffset;
        if (reversedDragOffset.Length() <= MinDragDistance) return (null, null);
        var manager = LevelManager.THIS;
        manager.DragBlocked = true;
        // The main direction of the drag, with reversed sign. Zero for an exact diagonal, which swaps nothing.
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

    private void PlayBlockedSwapAnimation(Vector2 swapDirection)
    {
        if (swapDirection == Vector2.Zero) return;
        Audio.Play("wrongMatch");
        RunCoroutine(AnimateNudgeAndReturn(0.16f * swapDirection, 0.18f));
    }

    /// <summary>Ends a drag that didn't swap anything.</summary>
    public void ResetDrag()
    {
        StopDragging();
        if (square != null) SnapToCell(square);
        switchItem = null;
        LevelManager.THIS.DragBlocked = false;
    }

    // ---- pairs of swapped pieces

    public bool ContainsBoth(ItemsTypes type1, ItemsTypes type2) => switchItem is { } partner
        && (currentType == type1 && partner.currentType == type2 || currentType == type2 && partner.currentType == type1);

    public bool NotContainsBoth(ItemsTypes type1, ItemsTypes type2) => currentType != type1 && switchItem?.currentType != type2;

    internal bool IsColorBombPair(Item partner) =>
        currentType == ItemsTypes.MULTICOLOR || partner.currentType == ItemsTypes.MULTICOLOR;

    /// <summary>
    /// True if this piece can be swapped with its partner even without a match. Callers must also check <see cref="CombinableWithBonus"/>, which excludes time
    /// bombs.
    /// </summary>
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

    /// <summary>When two special pieces are swapped, draws the more powerful one in front.</summary>
    public static void BonusesAnimation(Item dragged, Item partner)
    {
        if (!dragged.Combinable || !partner.Combinable || !dragged.CombinableWithBonus || !partner.CombinableWithBonus) return;
        if (dragged.currentType == ItemsTypes.NONE || partner.currentType == ItemsTypes.NONE) return;
        var frontPiece = PieceCatalog.GetMatchPatternPriority(partner.currentType) < PieceCatalog.GetMatchPatternPriority(dragged.currentType)
            ? partner
            : dragged;
        var rearPiece = frontPiece == dragged ? partner : dragged;
        if (frontPiece.GetSpriteRenderer() is { } renderer)
            renderer.OrderInLayer = (rearPiece.GetSpriteRenderer()?.OrderInLayer ?? renderer.OrderInLayer) + DraggedSortingOrderOffset;
    }
}
