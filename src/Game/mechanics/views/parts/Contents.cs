/*
 * Shows what is inside a container and the cover that lies over it. The state decides which items
 * are visible, and a compact layout replaces the skin's slots for some definitions. Open marks the
 * moment the lid starts to move, Animate carries the movement out, and Take gives up an item's
 * picture for a flight.
 */
namespace Tarnvik.Mechanics;

/// <summary>What a container holds, and its lid.</summary>
internal sealed class Contents : BodyPart
{
    private const float SecondsOfOpening = 0.18f;

    private readonly SpriteRenderer[] contents;
    private readonly SpriteRenderer lid;
    private readonly bool compact;
    private float? openedAt;

    public Contents(BodyView body) : base(body)
    {
        var count = State.ContentTotal;
        compact = MechanicCompactContainer.Uses(body.Owner.Definition);
        contents = [.. Enumerable.Range(0, count).Select(i =>
            Draw($"Collectible {i}", compact ? MechanicCompactContainer.SortingOffset(i, count) : 1, Skin?.containerContent))];
        lid = Draw("Removable cover", compact ? count + 1 : 2);
    }

    public override void Refresh()
    {
        if (State.HasCover) lid.Sprite = Skin?.GetCover(State.CoverRemaining);
        // The second condition keeps the lid on screen after the state has dropped its cover,
        // until Animate clears the time.
        lid.Enabled = State.HasCover || openedAt != null;
        lid.Color = Body.BodyColor;
        // The fallback gives a ratio of 1 when there is no lid sprite.
        var fit = Body.Size / (lid.Sprite?.WorldSize ?? Body.Size);
        lid.Object.Scale = Body.Owner.Size == (1, 1) ? new Vector2(MathF.Min(fit.X, fit.Y)) : fit;

        for (var i = 0; i < contents.Length; i++)
        {
            contents[i].Enabled = !State.HasCover && i >= State.CollectedContents && Skin is { containerOpenIsTarget: false };
            var place = compact
                ? MechanicCompactContainer.Position(i, contents.Length, Skin)
                : Skin?.GetContainerSlot(i, contents.Length) ?? Vector2.Zero;
            var share = compact ? MechanicCompactContainer.Extent(Skin) : Skin?.GetContentSize(contents.Length) ?? 1;
            // Place is a fraction of the body size and share a fraction of its shorter side, so a
            // share of 0.5 on a 3 by 2 body gives a size of 1.
            Place(contents[i], Body.Size * place, share * MathF.Min(Body.Size.X, Body.Size.Y));
        }
    }

    /// <summary>
    /// This just stores the time; the lid moves when Animate is next called, so both must use the
    /// same clock.
    /// </summary>
    public void Open(float now) => openedAt = now;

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
        var t = Math.Clamp((now - opened) / SecondsOfOpening, 0, 1);
        lid.Object.Position = new Vector2(0, 0.22f * Body.Size.Y * t);
        lid.Color = Body.BodyColor.WithAlpha(Body.BodyColor.A * (1 - t));
        if (t < 1) return;
        // Clearing the time ends the animation: later calls return at once, and Refresh no longer
        // holds the lid visible.
        openedAt = null;
        lid.Enabled = false;
    }
}
