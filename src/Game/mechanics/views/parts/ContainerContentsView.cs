namespace Tarnvik.Mechanics;

/// <summary>Draws the items in a container, and its lid.</summary>
internal sealed class ContainerContentsView : MechanicBodyPartView
{
    private const float LidOpeningSeconds = 0.18f;

    private readonly SpriteRenderer[] contentRenderers;
    private readonly SpriteRenderer lidRenderer;
    private readonly bool hasCompactLayout;
    private float? lidOpeningStartTime;

    public ContainerContentsView(MechanicBodyView body) : base(body)
    {
        var count = State.ContentTotal;
        hasCompactLayout = MechanicCompactContainer.Uses(body.Owner.Definition);
        contentRenderers = [.. Enumerable.Range(0, count).Select(i =>
            AddSpriteToBody($"Collectible {i}", hasCompactLayout ? MechanicCompactContainer.SortingOffset(i, count) : 1, Skin?.containerContent))];
        lidRenderer = AddSpriteToBody("Removable cover", hasCompactLayout ? count + 1 : 2);
    }

    public override void Refresh()
    {
        if (State.HasCover) lidRenderer.Sprite = Skin?.GetCover(State.CoverRemaining);
        lidRenderer.Enabled = State.HasCover || lidOpeningStartTime != null;
        lidRenderer.Color = BodyView.BodyColor;
        var scale = BodyView.BodySize / (lidRenderer.Sprite?.WorldSize ?? BodyView.BodySize);
        lidRenderer.Object.Scale = BodyView.Owner.Size == (1, 1) ? new Vector2(MathF.Min(scale.X, scale.Y)) : scale;

        for (var i = 0; i < contentRenderers.Length; i++)
        {
            contentRenderers[i].Enabled = !State.HasCover && i >= State.CollectedContents && Skin is { containerOpenIsTarget: false };
            var position = hasCompactLayout
                ? MechanicCompactContainer.Position(i, contentRenderers.Length, Skin)
                : Skin?.GetContainerSlot(i, contentRenderers.Length) ?? Vector2.Zero;
            var sizeRatio = hasCompactLayout ? MechanicCompactContainer.Extent(Skin) : Skin?.GetContentSize(contentRenderers.Length) ?? 1;
            SetPositionAndSize(contentRenderers[i], BodyView.BodySize * position, sizeRatio * MathF.Min(BodyView.BodySize.X, BodyView.BodySize.Y));
        }
    }

    public void StartOpeningLid(float now) => lidOpeningStartTime = now;

    public GoalFlightStart? DetachContentForFlight(int contentIndex)
    {
        if (contentIndex >= contentRenderers.Length || contentRenderers[contentIndex].Sprite is not { } sprite) return null;
        contentRenderers[contentIndex].Enabled = false;
        return new GoalFlightStart(sprite, contentRenderers[contentIndex].Object.WorldPosition, contentRenderers[contentIndex].Object.WorldScale);
    }

    /// <summary>Animates the opening of the container: the lid rises and fades out.</summary>
    public override void Animate(float now, bool idleAllowed)
    {
        if (lidOpeningStartTime is not { } startTime) return;
        var progress = Math.Clamp((now - startTime) / LidOpeningSeconds, 0, 1);
        lidRenderer.Object.Position = new Vector2(0, 0.22f * BodyView.BodySize.Y * progress);
        lidRenderer.Color = BodyView.BodyColor.WithAlpha(BodyView.BodyColor.A * (1 - progress));
        if (progress < 1) return;
        lidOpeningStartTime = null;
        lidRenderer.Enabled = false;
    }
}
