/*
 * Draws a container's items and the lid over them, and plays the lid's opening. Refresh takes the
 * cover and the collected count from the state, OpenLid starts the animation, and Animate moves
 * the lid until it is gone. The start time is shared by all three: while it is set, the lid stays
 * visible even if the state has no cover left.
 */
namespace Tarnvik.Mechanics;

/// <summary>What a container holds, and its lid.</summary>
internal sealed class ContainerContents : MechanicBodyPart
{
    private const float OpeningSeconds = 0.18f;

    private readonly SpriteRenderer[] contents;
    private readonly SpriteRenderer lid;
    private readonly bool isCompact;
    private float? lidOpenedAt;

    public ContainerContents(MechanicBodyView body) : base(body)
    {
        var count = State.ContentTotal;
        isCompact = MechanicCompactContainer.Uses(body.Owner.Definition);
        contents = [.. Enumerable.Range(0, count).Select(i =>
            AddSprite($"Collectible {i}", isCompact ? MechanicCompactContainer.SortingOffset(i, count) : 1, Skin?.containerContent))];
        lid = AddSprite("Removable cover", isCompact ? count + 1 : 2);
    }

    public override void Refresh()
    {
        // Once the cover is gone the last sprite is kept, so the opening animation still has a lid
        // to show.
        if (State.HasCover) lid.Sprite = Skin?.GetCover(State.CoverRemaining);
        lid.Enabled = State.HasCover || lidOpenedAt != null;
        lid.Color = Body.BodyColor;
        var fit = Body.BodySize / (lid.Sprite?.WorldSize ?? Body.BodySize);
        // A one-cell owner uses the smaller ratio, which keeps the lid's proportions. On larger
        // owners the lid is stretched to the body on both axes.
        lid.Object.Scale = Body.Owner.Size == (1, 1) ? new Vector2(MathF.Min(fit.X, fit.Y)) : fit;

        for (var i = 0; i < contents.Length; i++)
        {
            // With two items collected, indices 0 and 1 stay hidden. A null skin, or one where the
            // open container is itself the target, shows no items.
            contents[i].Enabled = !State.HasCover && i >= State.CollectedContents && Skin is { containerOpenIsTarget: false };
            var place = isCompact
                ? MechanicCompactContainer.Position(i, contents.Length, Skin)
                : Skin?.GetContainerSlot(i, contents.Length) ?? Vector2.Zero;
            var share = isCompact ? MechanicCompactContainer.Extent(Skin) : Skin?.GetContentSize(contents.Length) ?? 1;
            Place(contents[i], Body.BodySize * place, share * MathF.Min(Body.BodySize.X, Body.BodySize.Y));
        }
    }

    public void OpenLid(float now) => lidOpenedAt = now;

    public GoalFlight? DetachContent(int index)
    {
        if (index >= contents.Length || contents[index].Sprite is not { } sprite) return null;
        // The item is hidden at once because the returned flight takes over its picture, from the
        // same world position and scale.
        contents[index].Enabled = false;
        return new GoalFlight(sprite, contents[index].Object.WorldPosition, contents[index].Object.WorldScale);
    }

    /// <summary>The lid rises and fades.</summary>
    public override void Animate(float now, bool idleAllowed)
    {
        if (lidOpenedAt is not { } opened) return;
        var t = Math.Clamp((now - opened) / OpeningSeconds, 0, 1);
        lid.Object.Position = new Vector2(0, 0.22f * Body.BodySize.Y * t);
        lid.Color = Body.BodyColor.WithAlpha(Body.BodyColor.A * (1 - t));
        if (t < 1) return;
        lidOpenedAt = null;
        lid.Enabled = false;
    }
}
