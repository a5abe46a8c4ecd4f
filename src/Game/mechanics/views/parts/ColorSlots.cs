/*
 * Draws one sprite for each step of a mechanic and hides them as the steps are done. The
 * constructor fixes the mode flags and creates the sprites and the optional badges; Refresh then
 * reads the state and updates them. One index links a sprite, its badge and its slot in the state.
 */
namespace Tarnvik.Mechanics;

/// <summary>Lamps that are lit one by one, or bowls and glasses that are each taken by their own colour.</summary>
internal sealed class ColorSlots : MechanicBodyPart
{
    private readonly SpriteRenderer[] slotRenderers;
    private readonly ColorBadge[] badges;
    private readonly bool isCollection, isOneRow;

    public ColorSlots(MechanicBodyView body) : base(body)
    {
        var mode = body.Owner.Definition.mode;
        isCollection = mode != MechanicMode.CyclingLamps;
        isOneRow = mode == MechanicMode.ColorRescue;
        slotRenderers = AddSprite("Lamp", 1, State.TotalSteps);
        badges = isCollection && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(slotRenderers, lamp => new ColorBadge(body, lamp.Object, "Slot"))
            : [];
    }

    public SpriteRenderer? RendererAt(int slot) => slot >= 0 && slot < slotRenderers.Length ? slotRenderers[slot] : null;

    public override void Refresh()
    {
        if (Skin == null) return;
        var extent = Skin.CollectionExtent(Body.BodySize.X, Body.BodySize.Y, slotRenderers.Length, isOneRow);
        for (var i = 0; i < slotRenderers.Length; i++)
        {
            var lamp = slotRenderers[i];
            // Cycling lamps go out in order: with Progress at 2, indices 0 and 1 are hidden. In
            // the other modes each slot has its own collected flag, so gaps can appear anywhere.
            lamp.Enabled = isCollection ? !State.SlotCollected(i) : i >= State.Progress;
            lamp.Sprite = isCollection ? Skin.CollectionSprite(i, State.SlotColorAt(i)) : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            Place(lamp, Body.BodySize * Skin.CollectionPosition(i, slotRenderers.Length, isOneRow), extent);
            if (badges.Length > 0) ShowBadge(badges[i], lamp, State.SlotColorAt(i));
        }
    }

    /// <summary>At the lower right of its slot.</summary>
    private static void ShowBadge(ColorBadge badge, SpriteRenderer lamp, int color)
    {
        // The badge is a child of the lamp, so it is measured against the lamp's sprite. A shorter
        // side of 2 gives the place (0.62, -0.52) and a plate of 1.2.
        var size = lamp.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        badge.Show(lamp.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void Fade(float alpha)
    {
        foreach (var lamp in slotRenderers) lamp.Color = Color.White.WithAlpha(alpha);
    }
}
