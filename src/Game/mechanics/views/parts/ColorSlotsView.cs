namespace Tarnvik.Mechanics;

/// <summary>
/// Draws the small items on an object, each in its own slot. The items are either lamps that disappear one after the other, or bowls and glasses that are each
/// cleared by a match of their colour.
/// </summary>
internal sealed class ColorSlotsView : MechanicBodyPartView
{
    private readonly SpriteRenderer[] slotRenderers;
    private readonly CandyColorBadge[] slotBadges;
    private readonly bool hasCollectedSlots, areSlotsInOneRow;

    public ColorSlotsView(MechanicBodyView body) : base(body)
    {
        var mode = body.Owner.Definition.mode;
        hasCollectedSlots = mode != MechanicMode.CyclingLamps;
        areSlotsInOneRow = mode == MechanicMode.ColorRescue;
        slotRenderers = AddSpriteToBody("Lamp", 1, State.TotalSteps);
        slotBadges = hasCollectedSlots && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(slotRenderers, slotRenderer => new CandyColorBadge(body, slotRenderer.Object, "Slot"))
            : [];
    }

    public SpriteRenderer? GetSlotRenderer(int slotIndex) => slotIndex >= 0 && slotIndex < slotRenderers.Length ? slotRenderers[slotIndex] : null;

    public override void Refresh()
    {
        if (Skin == null) return;
        var slotSize = Skin.CollectionExtent(BodyView.BodySize.X, BodyView.BodySize.Y, slotRenderers.Length, areSlotsInOneRow);
        for (var i = 0; i < slotRenderers.Length; i++)
        {
            var slotRenderer = slotRenderers[i];
            slotRenderer.Enabled = hasCollectedSlots ? !State.SlotCollected(i) : i >= State.Progress;
            slotRenderer.Sprite = hasCollectedSlots ? Skin.CollectionSprite(i, State.SlotColorAt(i)) : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            SetPositionAndSize(slotRenderer, BodyView.BodySize * Skin.CollectionPosition(i, slotRenderers.Length, areSlotsInOneRow), slotSize);
            if (slotBadges.Length > 0) ShowSlotBadge(slotBadges[i], slotRenderer, State.SlotColorAt(i));
        }
    }

    /// <summary>Shows the colour of an item on a badge at its lower right. Hides the badge if the item is already cleared.</summary>
    private static void ShowSlotBadge(CandyColorBadge badge, SpriteRenderer slotRenderer, int color)
    {
        var size = slotRenderer.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        badge.Show(slotRenderer.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void SetOpacity(float alpha)
    {
        foreach (var slotRenderer in slotRenderers) slotRenderer.Color = Color.White.WithAlpha(alpha);
    }
}
