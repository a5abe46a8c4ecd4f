/*
 * Keeps a row or group of slot sprites in step with the mechanic's state. The mode, read once in
 * the constructor, decides whether slots clear in order or independently, and whether they share
 * one row. Refresh applies visibility, sprite, place and badge for each slot, while SetOpacity
 * changes just the slot sprites' colour.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws the small items on an object, such as lamps or bowls, each in its own slot.</summary>
internal sealed class ColorSlotsView : ObjectPartView
{
    private readonly SpriteRenderer[] slotRenderers;
    private readonly CandyColorBadge[] slotBadges;
    private readonly bool canClearSlotsInAnyOrder, areSlotsInOneRow;

    public ColorSlotsView(MultiPartObjectView objectView) : base(objectView)
    {
        var mode = objectView.Owner.Definition.mode;
        canClearSlotsInAnyOrder = mode != MechanicMode.CyclingLamps;
        areSlotsInOneRow = mode == MechanicMode.ColorRescue;
        slotRenderers = AddSpriteToObject("Lamp", 1, State.TotalSteps);
        // The array is either empty or as long as slotRenderers, so Refresh can test its length
        // once and then use the same index for both.
        slotBadges = canClearSlotsInAnyOrder && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(slotRenderers, slotRenderer => new CandyColorBadge(objectView, slotRenderer.Object, "Slot"))
            : [];
    }

    public SpriteRenderer? GetSlotRenderer(int slotIndex) => slotIndex >= 0 && slotIndex < slotRenderers.Length ? slotRenderers[slotIndex] : null;

    public override void Refresh()
    {
        if (Skin == null) return;
        var slotSize = Skin.CollectionExtent(ObjectView.BodySize.X, ObjectView.BodySize.Y, slotRenderers.Length, areSlotsInOneRow);
        for (var i = 0; i < slotRenderers.Length; i++)
        {
            var slotRenderer = slotRenderers[i];
            // In the ordered mode the slots below Progress are hidden, so Progress 3 of 5 leaves
            // indices 3 and 4. Otherwise the slot's own flag decides.
            slotRenderer.Enabled = canClearSlotsInAnyOrder ? !State.SlotCollected(i) : i >= State.Progress;
            slotRenderer.Sprite = canClearSlotsInAnyOrder
                ? Skin.CollectionSprite(i, State.SlotColorAt(i))
                : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            // The position is a fraction of the body size. The sprite has to be assigned first,
            // because the size is applied to the sprite that the slot shows now.
            SetPositionAndSize(slotRenderer, ObjectView.BodySize * Skin.CollectionPosition(i, slotRenderers.Length, areSlotsInOneRow), slotSize);
            if (slotBadges.Length > 0) ShowSlotBadge(slotBadges[i], slotRenderer, State.SlotColorAt(i));
        }
    }

    /// <summary>Shows an item's colour on a badge at the lower right of the item. Hides the badge if the item is already cleared.</summary>
    private static void ShowSlotBadge(CandyColorBadge badge, SpriteRenderer slotRenderer, int color)
    {
        var size = slotRenderer.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        // A hidden slot passes -1, which hides its badge too. This relies on Refresh setting
        // Enabled before it calls this method.
        badge.Show(slotRenderer.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void SetOpacity(float alpha)
    {
        foreach (var slotRenderer in slotRenderers) slotRenderer.Color = Color.White.WithAlpha(alpha);
    }
}
