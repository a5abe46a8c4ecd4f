/*
 * Draws the items in a container under a lid that can open. Refresh derives visibility, sprites
 * and layout from the state; StartOpeningLid records a time, and Animate turns the time since then
 * into movement and fading. CreateItemFlightToGoal hands an item's picture over to a flight. While
 * the start time is set, Refresh keeps the lid visible and leaves its colour to Animate.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws a container's lid and the items inside. The first hits open the lid, and further hits take out the items.</summary>
internal sealed class ContainerContentsView : BoardObjectPartView
{
    private const float LidOpeningSeconds = 0.18f;

    private readonly SpriteRenderer[] contentRenderers;
    private readonly SpriteRenderer lidRenderer;
    private readonly bool hasCompactLayout;
    private float? lidOpeningStartTime;

    public ContainerContentsView(MultiPartObjectView objectView) : base(objectView)
    {
        var count = State.ContentTotal;
        hasCompactLayout = MechanicCompactContainer.Uses(objectView.Owner.Definition);
        contentRenderers = [.. Enumerable.Range(0, count).Select(i =>
            AddSpriteToObject($"Collectible {i}", hasCompactLayout ? MechanicCompactContainer.SortingOffset(i, count) : 1, Skin?.containerContent))];
        lidRenderer = AddSpriteToObject("Removable cover", hasCompactLayout ? count + 1 : 2);
    }

    public override void Refresh()
    {
        // The sprite is not replaced after the last cover layer goes, because the lid that rises
        // and fades must still have its picture.
        if (State.HasCover) lidRenderer.Sprite = Skin?.GetCover(State.CoverRemaining);
        lidRenderer.Enabled = State.HasCover || lidOpeningStartTime != null;
        // During the opening Animate lowers the alpha. Setting the body colour here would make the
        // lid flash back to full opacity when a refresh falls within the fade.
        if (lidOpeningStartTime == null) lidRenderer.Color = ObjectView.BodyColor;
        // Without a lid sprite the body size is divided by itself, which gives a neutral scale of
        // 1 and avoids a null size.
        var scale = ObjectView.BodySize / (lidRenderer.Sprite?.WorldSize ?? ObjectView.BodySize);
        lidRenderer.Object.Scale = ObjectView.Owner.Size == (1, 1) ? new Vector2(MathF.Min(scale.X, scale.Y)) : scale;

        for (var i = 0; i < contentRenderers.Length; i++)
        {
            // Items are taken from the lowest index up: with CollectedContents at 1, index 0 is
            // hidden and index 1 is the next to go.
            contentRenderers[i].Enabled = !State.HasCover && i >= State.CollectedContents && Skin is { containerOpenIsTarget: false };
            var position = hasCompactLayout
                ? MechanicCompactContainer.Position(i, contentRenderers.Length, Skin)
                : Skin?.GetContainerSlot(i, contentRenderers.Length) ?? Vector2.Zero;
            var sizeRatio = hasCompactLayout ? MechanicCompactContainer.Extent(Skin) : Skin?.GetContentSize(contentRenderers.Length) ?? 1;
            SetPositionAndSize(contentRenderers[i], ObjectView.BodySize * position, sizeRatio * MathF.Min(ObjectView.BodySize.X, ObjectView.BodySize.Y));
        }
    }

    public void StartOpeningLid(float now) => lidOpeningStartTime = now;

    public SpriteFlyingToGoal? CreateItemFlightToGoal(int itemIndex)
    {
        // Null means there is nothing to fly, either because the index is past the last item or
        // because the item has no sprite. Callers must handle it.
        if (itemIndex >= contentRenderers.Length || contentRenderers[itemIndex].Sprite is not { } sprite) return null;
        contentRenderers[itemIndex].Enabled = false;
        return new SpriteFlyingToGoal(sprite, contentRenderers[itemIndex].Object.WorldPosition, contentRenderers[itemIndex].Object.WorldScale);
    }

    public override void Animate(float now, bool idleAllowed)
    {
        if (lidOpeningStartTime is not { } startTime) return;
        // Clamping makes a late frame end exactly at 1. At 0.09 seconds progress is 0.5, so the
        // lid is raised by 0.11 of the body height at half its alpha.
        var progress = Math.Clamp((now - startTime) / LidOpeningSeconds, 0, 1);
        lidRenderer.Object.Position = new Vector2(0, 0.22f * ObjectView.BodySize.Y * progress);
        lidRenderer.Color = ObjectView.BodyColor.WithAlpha(ObjectView.BodyColor.A * (1 - progress));
        if (progress < 1) return;
        lidOpeningStartTime = null;
        lidRenderer.Enabled = false;
    }
}
