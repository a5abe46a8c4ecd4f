/*
 * Lays out one sprite for each step of the owner and hides those already cleared. Depending on the
 * mode, an item is cleared by its own slot or in index order, and the same choice decides where
 * its sprite comes from.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws small items, such as lamps or bowls, on top of the object that holds them.</summary>
internal sealed class AttachedItemsView : BoardObjectPartView
{
    private readonly SpriteRenderer[] itemRenderers;
    private readonly CandyColorBadge[] itemColorBadges;
    private readonly bool canClearItemsInAnyOrder, areItemsInOneRow;

    public AttachedItemsView(MultiPartObjectView objectView) : base(objectView)
    {
        var mode = objectView.Owner.Definition.mode;
        canClearItemsInAnyOrder = mode != MechanicMode.CyclingLamps;
        areItemsInOneRow = mode == MechanicMode.ColorRescue;
        itemRenderers = AddSpriteToObject("Lamp", 1, State.TotalSteps);
        itemColorBadges = canClearItemsInAnyOrder && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(itemRenderers, slotRenderer => new CandyColorBadge(objectView, slotRenderer.Object, "Slot"))
            : [];
    }

    /// <summary>
    /// Gives null for an index outside the items instead of throwing.
    /// </summary>
    public SpriteRenderer? GetItemRenderer(int itemIndex) => itemIndex >= 0 && itemIndex < itemRenderers.Length ? itemRenderers[itemIndex] : null;

    public override void Refresh()
    {
        if (Skin == null) return;
        var itemSize = Skin.CollectionExtent(ObjectView.BodySize.X, ObjectView.BodySize.Y, itemRenderers.Length, areItemsInOneRow);
        for (var i = 0; i < itemRenderers.Length; i++)
        {
            var itemRenderer = itemRenderers[i];
            // In fixed order, progress 2 hides items 0 and 1. These items share one sprite, chosen
            // by the required colour, and get none if that colour has no entry.
            itemRenderer.Enabled = canClearItemsInAnyOrder ? !State.SlotCollected(i) : i >= State.Progress;
            itemRenderer.Sprite = canClearItemsInAnyOrder
                ? Skin.CollectionSprite(i, State.SlotColorAt(i))
                : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            SetPositionAndSize(itemRenderer, ObjectView.BodySize * Skin.CollectionPosition(i, itemRenderers.Length, areItemsInOneRow), itemSize);
            // Comes last because the badge reads the item's sprite and whether it is enabled.
            if (itemColorBadges.Length > 0) ShowItemColorBadge(itemColorBadges[i], itemRenderer, State.SlotColorAt(i));
        }
    }

    private static void ShowItemColorBadge(CandyColorBadge badge, SpriteRenderer itemRenderer, int color)
    {
        // The badge is a child of the item, so its sizes are in the sprite's own unscaled units.
        // For a 2 by 1 sprite the side is 1, and the badge sits at (0.31, -0.26), to the lower
        // right.
        var size = itemRenderer.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        badge.Show(itemRenderer.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void SetOpacity(float alpha)
    {
        foreach (var itemRenderer in itemRenderers) itemRenderer.Color = Color.White.WithAlpha(alpha);
    }
}
