/*
 * Draws a body's lamps or collectable slots, one for each step. The mode is read once, in the
 * constructor, and sets how a slot is judged done and how the slots are laid out. Refresh brings
 * the sprites and their badges in line with the state, and At lets other code reach a slot's
 * sprite by index.
 */
namespace Tarnvik.Mechanics;

/// <summary>Lamps that are lit one by one, or bowls and glasses that are each taken by their own colour.</summary>
internal sealed class Slots : BodyPart
{
    private readonly SpriteRenderer[] lamps;
    private readonly Badge[] badges;
    private readonly bool collects, oneRow;

    public Slots(BodyView body) : base(body)
    {
        var mode = body.Owner.Definition.mode;
        collects = mode != MechanicMode.CyclingLamps;
        oneRow = mode == MechanicMode.ColorRescue;
        lamps = Draw("Lamp", 1, State.TotalSteps);
        badges = collects && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(lamps, lamp => new Badge(body, lamp.Object, "Slot"))
            : [];
    }

    /// <summary>
    /// An index outside the array gives null, so callers need not know the number of steps.
    /// </summary>
    public SpriteRenderer? At(int slot) => slot >= 0 && slot < lamps.Length ? lamps[slot] : null;

    public override void Refresh()
    {
        // Layout and sprites both come from the skin, so without one the lamps are left as they
        // are.
        if (Skin == null) return;
        var extent = Skin.CollectionExtent(Body.Size.X, Body.Size.Y, lamps.Length, oneRow);
        for (var i = 0; i < lamps.Length; i++)
        {
            var lamp = lamps[i];
            lamp.Enabled = collects ? !State.SlotCollected(i) : i >= State.Progress;
            // A required colour with no lamp sprite gives null here instead of an exception.
            lamp.Sprite = collects ? Skin.CollectionSprite(i, State.SlotColorAt(i)) : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            Place(lamp, Body.Size * Skin.CollectionPosition(i, lamps.Length, oneRow), extent);
            if (badges.Length > 0) ShowBadge(badges[i], lamp, State.SlotColorAt(i));
        }
    }

    /// <summary>At the lower right of its slot.</summary>
    private static void ShowBadge(Badge badge, SpriteRenderer lamp, int color)
    {
        var size = lamp.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        // Offset and sizes are shares of the shorter side, which keeps the badge in proportion on
        // wide and tall sprites alike.
        badge.Show(lamp.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void Fade(float alpha)
    {
        foreach (var lamp in lamps) lamp.Color = Color.White.WithAlpha(alpha);
    }
}
