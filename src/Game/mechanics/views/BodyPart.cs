/*
 * Draws the things that belong to a body, such as a caged animal, slots, contents or badges, as
 * sprites under the body's scene object. Each part creates its renderers once, in its constructor,
 * and Refresh then sets visibility, picture and place anew from the current state and skin.
 * Animate and Fade change only the look between two refreshes. Some parts keep values for this:
 * OrderedSweets stores its scales and opacities in Refresh, so Refresh has to run before the other
 * two.
 */
namespace Tarnvik.Mechanics;

/// <summary>Something that stands or hangs on a body.</summary>
internal abstract class BodyPart(BodyView body)
{
    protected BodyView Body => body;
    protected MechanicState State => body.Owner.State;
    protected MechanicSkin? Skin => body.Owner.Skin;

    protected SpriteRenderer Draw(string name, int above, Sprite? sprite = null) => body.Draw(body.Object, sprite, above, name);

    /// <summary>
    /// These renderers start without a picture; the Refresh of the part supplies it.
    /// </summary>
    protected SpriteRenderer[] Draw(string name, int above, int count) =>
        [.. Enumerable.Range(0, count).Select(number => Draw($"{name} {number}", above))];

    public abstract void Refresh();

    public virtual void Animate(float now, bool idleAllowed)
    {
    }

    /// <summary>The body fades away.</summary>
    public virtual void Fade(float alpha)
    {
    }

    /// <summary>
    /// The scale is worked out from the picture's present sprite, so assign the sprite before
    /// calling this.
    /// </summary>
    protected static void Place(SpriteRenderer picture, Vector2 place, float size)
    {
        picture.Object.Position = place;
        picture.Object.Scale = new Vector2(MechanicView.Fit(picture.Sprite, size));
    }
}

/// <summary>The animal in a cage, behind the wire.</summary>
internal sealed class Captive : BodyPart
{
    private readonly SpriteRenderer animal;

    /// <summary>
    /// The picture is chosen once, here. Refresh only shows, hides and places it. The order of -1
    /// puts it behind the body.
    /// </summary>
    public Captive(BodyView body) : base(body) => animal = Draw("Trapped target", -1, Skin!.GetIdleTarget());

    public override void Refresh()
    {
        animal.Enabled = !State.IsComplete;
        Place(animal, Vector2.Zero, 0.82f * MathF.Min(Body.Size.X, Body.Size.Y));
    }
}

/// <summary>Lamps that are lit one by one, or bowls and glasses that are each taken by their own colour.</summary>
internal sealed class Slots : BodyPart
{
    private readonly SpriteRenderer[] lamps;
    private readonly Badge[] badges;
    private readonly bool collects, oneRow;

    public Slots(BodyView body) : base(body)
    {
        var mode = body.Owner.Definition.mode;
        // Everything except cycling lamps is treated as a collection, where slots can empty in any
        // order.
        collects = mode != MechanicMode.CyclingLamps;
        oneRow = mode == MechanicMode.ColorRescue;
        lamps = Draw("Lamp", 1, State.TotalSteps);
        // Without badges the array is empty, and Refresh takes its length as the sign of whether
        // to show them.
        badges = collects && Skin is { showCollectionCandyBadges: true }
            ? Array.ConvertAll(lamps, lamp => new Badge(body, lamp.Object, "Slot"))
            : [];
    }

    public SpriteRenderer? At(int slot) => slot >= 0 && slot < lamps.Length ? lamps[slot] : null;

    public override void Refresh()
    {
        if (Skin == null) return;
        var extent = Skin.CollectionExtent(Body.Size.X, Body.Size.Y, lamps.Length, oneRow);
        for (var i = 0; i < lamps.Length; i++)
        {
            var lamp = lamps[i];
            // Collected slots vanish one by one, wherever they are. Lamps go from the front: at
            // progress 2 of 5, lamps 0 and 1 are hidden and 2 to 4 remain.
            lamp.Enabled = collects ? !State.SlotCollected(i) : i >= State.Progress;
            // All remaining lamps show the colour wanted now. ElementAtOrDefault gives no sprite,
            // rather than an exception, if the skin has none for that colour.
            lamp.Sprite = collects ? Skin.CollectionSprite(i, State.SlotColorAt(i)) : Skin.lampSprites.ElementAtOrDefault(State.RequiredColor);
            Place(lamp, Body.Size * Skin.CollectionPosition(i, lamps.Length, oneRow), extent);
            if (badges.Length > 0) ShowBadge(badges[i], lamp, State.SlotColorAt(i));
        }
    }

    /// <summary>At the lower right of its slot.</summary>
    private static void ShowBadge(Badge badge, SpriteRenderer lamp, int color)
    {
        // Measured in the sprite's own size, without the lamp's scale, because the badge was
        // created on the lamp's object. A sprite of 2 by 1 gives a side of 1 and a plate of 0.6.
        var size = lamp.Sprite?.WorldSize ?? Vector2.One;
        var side = MathF.Min(size.X, size.Y);
        badge.Show(lamp.Enabled ? color : -1, new Vector2(0.31f, -0.26f) * side, 0.6f * side, 0.48f * side);
    }

    public override void Fade(float alpha)
    {
        foreach (var lamp in lamps) lamp.Color = Color.White.WithAlpha(alpha);
    }
}

/// <summary>What a container holds, and its lid.</summary>
internal sealed class Contents : BodyPart
{
    private const float SecondsOfOpening = 0.18f;

    private readonly SpriteRenderer[] contents;
    private readonly SpriteRenderer lid;
    private readonly bool compact;
    /// <summary>
    /// Set only while the lid is opening. It keeps the lid visible after the state has lost its
    /// cover.
    /// </summary>
    private float? openedAt;

    public Contents(BodyView body) : base(body)
    {
        var count = State.ContentTotal;
        compact = MechanicCompactContainer.Uses(body.Owner.Definition);
        contents = [.. Enumerable.Range(0, count).Select(i =>
            Draw($"Collectible {i}", compact ? MechanicCompactContainer.SortingOffset(i, count) : 1, Skin?.containerContent))];
        // Compact contents have drawing orders that depend on their number, so the lid's order
        // grows with it: 6 for five items.
        lid = Draw("Removable cover", compact ? count + 1 : 2);
    }

    public override void Refresh()
    {
        // Once the cover is gone, the last picture stays, so that the opening lid still has
        // something to show.
        if (State.HasCover) lid.Sprite = Skin?.GetCover(State.CoverRemaining);
        lid.Enabled = State.HasCover || openedAt != null;
        lid.Color = Body.BodyColor;
        var fit = Body.Size / (lid.Sprite?.WorldSize ?? Body.Size);
        // On a single cell the lid keeps its proportions by using the smaller factor. On larger
        // bodies it is stretched to fill both directions.
        lid.Object.Scale = Body.Owner.Size == (1, 1) ? new Vector2(MathF.Min(fit.X, fit.Y)) : fit;

        for (var i = 0; i < contents.Length; i++)
        {
            // Items are taken in order of index: with one of four collected, items 1 to 3 are
            // shown. Nothing is shown under a cover, without a skin, or if the open container is
            // itself the target.
            contents[i].Enabled = !State.HasCover && i >= State.CollectedContents && Skin is { containerOpenIsTarget: false };
            var place = compact
                ? MechanicCompactContainer.Position(i, contents.Length, Skin)
                : Skin?.GetContainerSlot(i, contents.Length) ?? Vector2.Zero;
            var share = compact ? MechanicCompactContainer.Extent(Skin) : Skin?.GetContentSize(contents.Length) ?? 1;
            Place(contents[i], Body.Size * place, share * MathF.Min(Body.Size.X, Body.Size.Y));
        }
    }

    /// <summary>
    /// Call this before the Refresh that follows the loss of the cover. Otherwise Refresh hides the
    /// lid, and Animate doesn't turn it on again.
    /// </summary>
    public void Open(float now) => openedAt = now;

    /// <summary>
    /// The flight starts from the item's place and scale in the world, so it takes over where the
    /// item disappears. The index must not be negative; one past the end, or an item without a
    /// sprite, gives null. The next Refresh decides the visibility again from CollectedContents.
    /// </summary>
    public MechanicFlight? Take(int index)
    {
        if (index >= contents.Length || contents[index].Sprite is not { } sprite) return null;
        contents[index].Enabled = false;
        return new MechanicFlight(sprite, contents[index].Object.WorldPosition, contents[index].Object.WorldScale);
    }

    /// <summary>The lid rises and fades.</summary>
    public override void Animate(float now, bool idleAllowed)
    {
        if (openedAt is not { } opened) return;
        // At 0.09 seconds t is 0.5: the lid has risen by 0.11 of the body's height and has half
        // its opacity.
        var t = Math.Clamp((now - opened) / SecondsOfOpening, 0, 1);
        lid.Object.Position = new Vector2(0, 0.22f * Body.Size.Y * t);
        lid.Color = Body.BodyColor.WithAlpha(Body.BodyColor.A * (1 - t));
        if (t < 1) return;
        openedAt = null;
        lid.Enabled = false;
    }
}

/// <summary>One piece on each cell; the nearest one goes first.</summary>
internal sealed class Heap : BodyPart
{
    private readonly SpriteRenderer[] pieces;

    /// <summary>
    /// The index of a piece is also the index of its cell, and Refresh relies on this when it asks
    /// Pieces and FromMiddle.
    /// </summary>
    public Heap(BodyView body, Sprite piece) : base(body) =>
        pieces = [.. body.Owner.Cells.Select((_, i) => Draw($"Directional content {i}", 1, piece))];

    public override void Refresh()
    {
        var lift = new Vector2(0, Body.Size.Y * Skin!.directionalPieceYOffset);
        for (var i = 0; i < pieces.Length; i++)
        {
            pieces[i].Enabled = Body.Owner.Pieces!.IsPresent(i);
            var size = pieces[i].Sprite!.WorldSize;
            pieces[i].Object.Position = Body.FromMiddle(i) + lift;
            // The smaller factor keeps the proportions. In a cell of 1 by 1, a sprite of 2 by 1
            // gets min(0.41, 0.64) = 0.41.
            pieces[i].Object.Scale = new Vector2(MathF.Min(0.82f * Body.CellSize.X / size.X, 0.64f * Body.CellSize.Y / size.Y));
        }
    }
}

/// <summary>Three sweets of an order: those that were brought are pale, the one that is wanted now is clear.</summary>
internal sealed class OrderedSweets : BodyPart
{
    public const int Shown = 3;

    private readonly SpriteRenderer[] sweets;
    /// <summary>
    /// The scale and opacity that Refresh last gave each sweet. Animate and Fade multiply these
    /// instead of the current values, so repeated calls don't add up.
    /// </summary>
    private readonly Vector2[] scales = new Vector2[Shown];
    private readonly float[] alphas = new float[Shown];

    public OrderedSweets(BodyView body) : base(body) => sweets = Draw("Order candy", 1, Shown);

    public override void Refresh()
    {
        // After completion the last step is used, so that the final three stay in view. With six
        // steps this gives 5 and a first step of 3, where a progress of 6 would lead to an empty
        // group.
        var done = State.IsComplete ? State.TotalSteps - 1 : State.Progress;
        // Integer division finds the start of the group: at progress 4 it is 3, and steps 3, 4 and
        // 5 are shown.
        var first = done / Shown * Shown;
        var size = Body.Size.Y * Math.Clamp(Skin!.orderCandySize, 0.2f, 0.8f);
        for (var i = 0; i < Shown; i++)
        {
            var sweet = sweets[i];
            var step = first + i;
            var color = State.SequenceColorAt(step);
            sweet.Enabled = color >= 0;
            // A negative colour means that the order has no such step, as when its length is not a
            // multiple of three.
            if (color < 0) continue;
            Badge.Paint(sweet, Body.Owner.Driver, color);
            alphas[i] = step < State.Progress ? 0.32f : step == State.Progress ? 1 : 0.55f;
            sweet.Color = sweet.Color.WithAlpha(alphas[i]);
            Place(sweet, new Vector2(Body.Size.X * (i - 1) * Math.Clamp(Skin.orderSlotSpacing, 0.15f, 0.4f), 0.01f * Body.Size.Y), size);
            // Read after Place, which has just overwritten the scale.
            scales[i] = sweet.Object.Scale;
        }
    }

    public override void Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < Shown; i++)
        {
            // The remainder turns the progress into a place within the group: at progress 4 the
            // middle sweet pulses. The others return to their stored scale.
            var wanted = idleAllowed && Skin is { animateIdle: true } && i == State.Progress % Shown;
            sweets[i].Object.Scale = scales[i] * (wanted ? 1 + 0.07f * MathF.Sin(3 * now) : 1);
        }
    }

    public override void Fade(float alpha)
    {
        for (var i = 0; i < Shown; i++) sweets[i].Color = sweets[i].Color.WithAlpha(alphas[i] * alpha);
    }
}

/// <summary>The sweet that is wanted, at the upper right.</summary>
internal sealed class RequiredBadge : BodyPart
{
    private readonly Badge badge;

    public RequiredBadge(BodyView body) : base(body) => badge = new Badge(body, body.Object, "Required");

    public override void Refresh()
    {
        var cell = Body.CellSize;
        var size = Body.Owner.Size;
        badge.Show(State.IsComplete ? -1 : State.RequiredColor, MechanicReadability.BadgePlace(cell, size),
            MechanicReadability.BadgeSize * MathF.Min(cell.X, cell.Y), MechanicReadability.IconSize * MathF.Min(cell.X, cell.Y));
    }

    /// <summary>
    /// The badge disappears at the first step of the fade, whatever the opacity.
    /// </summary>
    public override void Fade(float alpha) => badge.Show(-1, default, 1, 1);
}

/// <summary>
/// The colour that will be wanted next, at the lower right, unless the object shows it anyway. It is only a dot:
/// a sweet on a plate says what is wanted now.
/// </summary>
internal sealed class NextSweet(BodyView body) : BodyPart(body)
{
    private readonly Badge badge = new(body, body.Object, "Next") { IsDot = true };

    public override void Refresh()
    {
        // The next sweet is on the tray only if it falls in the same group of three. At progress 0
        // it does, so no dot is needed; at progress 2 the next step opens a new group, and the dot
        // appears.
        var isOnTray = Skin is { drawOrderContents: true } && (State.Progress + 1) % OrderedSweets.Shown != 0;
        var cell = MathF.Min(Body.CellSize.X, Body.CellSize.Y);
        // Starts almost at the lower right corner and moves inwards. For a body of 2 by 1 cells of
        // size 1, this gives (0.74, -0.25).
        var corner = new Vector2(Body.Owner.Size.X, -Body.Owner.Size.Y) * Body.CellSize * 0.49f + new Vector2(-0.24f, 0.24f) * cell;
        badge.Show(isOnTray ? -1 : State.NextRequiredColor, corner, 0.46f * cell, 0.31f * cell);
    }

    public override void Fade(float alpha) => badge.Show(-1, default, 1, 1);
}
