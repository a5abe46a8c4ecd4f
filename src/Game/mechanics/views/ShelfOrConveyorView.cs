/*
 * Shows what each cell of a shelf holds and, on a conveyor, slides the items one cell on after a
 * turn. Refresh reads the hits left in each cell and picks sprites and sizes.
 * UpdateContentRenderers turns these and the running timers into position, opacity and scale,
 * called both by Refresh and by Animate. OnTurnEnded starts a shift from what is on screen and
 * then refreshes. The times passed in as now must run on the same clock as
 * World.Current.Clock.GameTime, because the two are compared.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws a shelf with one item in each cell. Some shelves are conveyors: after each turn, their items move to the next cell.</summary>
internal sealed class ShelfOrConveyorView : BoardObjectView
{
    private const float ShelfShiftDuration = 0.22f;
    private const float HitPulseSeconds = 0.16f;
    private const float ShelfFrameFadeOutSeconds = 0.24f;

    /// <summary>The fraction of the conveyor's animation after which the last item has faded out. The item then fades in again in the first cell.</summary>
    private const float ShiftProgressWhenContentFadedOut = 0.45f;

    private static readonly Color conveyorArrowColor = new(1, 0.91f, 0.67f);

    private readonly MeshRenderer? frame;
    private readonly Sprite? frameSprite;
    private readonly SpriteRenderer[] contentRenderers, conveyorArrowRenderers;
    private readonly Vector2[] contentRestPositions, contentStartPositions;
    /// <summary>
    /// The scales leave out pulse and fade, which are multiplied in at each update. Pulse times
    /// start at negative infinity, so the age is infinite and no pulse shows before the first hit.
    /// </summary>
    private readonly float[] contentScales, hitPulseStartTimes;

    /// <summary>Draws a conveyor's last item while the item fades out, before it reappears in the first cell. Null if the shelf isn't a conveyor.</summary>
    private readonly SpriteRenderer? exitingContentRenderer;

    /// <summary>
    /// Copied when a shift starts, because the last cell's own renderer is then reused for the item
    /// that arrives there.
    /// </summary>
    private Vector2 exitingContentScale;
    private float? conveyorShiftStartTime;

    public ShelfOrConveyorView(MechanicInstance owner) : base(owner)
    {
        var count = owner.Cells.Count;
        // The frame and its sprite are set together, so RebuildFrameMesh can rely on the sprite
        // whenever there is a frame.
        if (Skin is { hideShelfFrame: false, progressSprites: [var sprite, ..] })
        {
            frameSprite = sprite;
            frame = AddMesh(sprite.Sheet, 1, "Shared shelf frame");
        }
        // Must be set before the arrows and rest positions are made, as both depend on it. A
        // single cell has no next cell, so such a shelf stays still.
        IsConveyor = owner.Definition.rotateContents && count > 1;
        contentRenderers = [.. Enumerable.Range(0, count).Select(i => AddSprite(RootObject, null, 2, $"Breakable shelf content {i}"))];
        conveyorArrowRenderers = IsConveyor
            ? [.. Enumerable.Range(0, count)
                .Select(i => AddSprite(RootObject, World.Current.Assets.GetSprite("shelf_arrow"), 3, $"Moving shelf direction {i}"))]
            : [];
        exitingContentRenderer = IsConveyor ? AddSprite(RootObject, null, 2, "Shelf wrap exit") : null;
        if (exitingContentRenderer != null) exitingContentRenderer.Enabled = false;
        contentRestPositions = [.. Enumerable.Range(0, count).Select(i => GetCellPosition(i) - CenterPosition + ContentOffsetFromCellCenter)];
        contentStartPositions = [.. contentRestPositions];
        contentScales = new float[count];
        hitPulseStartTimes = [.. Enumerable.Repeat(float.NegativeInfinity, count)];
    }

    private bool IsConveyor { get; }
    private bool IsVertical => Owner.Size.X == 1;

    /// <summary>Moves a conveyor's items away from the middle of their cells, to make space for the arrows.</summary>
    private Vector2 ContentOffsetFromCellCenter =>
        !IsConveyor ? Vector2.Zero : 0.035f * (IsVertical ? new Vector2(CellSize.X, 0) : new Vector2(0, CellSize.Y));

    private float ContentSizeInCells => frame == null ? CellFillRatio : IsConveyor ? 0.74f : 0.8f;

    public override void Refresh()
    {
        for (var i = 0; i < contentRenderers.Length; i++)
        {
            var remainingHits = State.CellRemaining(i);
            contentRenderers[i].Enabled = remainingHits > 0;
            // With 3 initial hits and 3 sprites, 3 hits left gives index 0 and 1 hit left gives
            // index 2. The clamp keeps the last sprite when there are fewer sprites than hits.
            contentRenderers[i].Sprite = remainingHits > 0 && Skin is { collectionSprites: { Length: > 0 } sprites }
                ? sprites[Math.Clamp(State.InitialCellHits - remainingHits, 0, sprites.Length - 1)]
                : null;
            // The smaller ratio keeps the item's proportions and fits it both ways. Without a
            // sprite the cell size is used, and the 0.01 floor prevents division by zero.
            var scale = CellSize * ContentSizeInCells / Vector2.Max(contentRenderers[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            contentScales[i] = MathF.Min(scale.X, scale.Y);
        }
        UpdateContentRenderers((float)World.Current.Clock.GameTime);
        // An empty shelf has no cells to draw a frame around, so its frame keeps the last shape while it fades out.
        if (frame != null && !State.IsComplete) RebuildFrameMesh(frame.Mesh);
    }

    private void RebuildFrameMesh(Mesh mesh)
    {
        var size = Owner.Size;
        var corner = new Vector2(-size.X, size.Y) * CellSize / 2;
        // Cells must be listed row by row: on a shelf 3 wide, column 1 of row 1 is Cells[4].
        ShelfFrameGeometry.BuildFrameMesh(
            mesh, frameSprite!, size, (column, row) => Owner.IsOccupyingCell(Owner.Cells[column + row * size.X]), corner, CellSize);
    }

    /// <summary>
    /// Takes the sprite on screen at the time of the call. Refresh sets it to null in an emptied
    /// cell, so a later call would get no sprite.
    /// </summary>
    public override BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome) =>
        new(Skin, outcome.Hit.EventId, State.LastClearedCells > 0, contentRenderers[State.LastCell].Sprite, GetCellPosition(State.LastCell), (1, 1));

    public override void OnHitAccepted(in BoardObjectHitOutcome outcome, float now) => hitPulseStartTimes[State.LastCell] = now;

    // ---- movement of the conveyor

    public override void OnTurnEnded(float now)
    {
        // The shift must begin before Refresh, which overwrites the sprites and scales that
        // BeginCellShift copies.
        if (exitingContentRenderer != null) BeginCellShift(exitingContentRenderer, now);
        Refresh();
    }

    private void BeginCellShift(SpriteRenderer leavingRenderer, float now)
    {
        var lastContent = contentRenderers[^1];
        var lastPulse = hitPulseStartTimes[^1];
        leavingRenderer.Sprite = lastContent.Enabled ? lastContent.Sprite : null;
        leavingRenderer.Object.Position = lastContent.Object.Position;
        exitingContentScale = lastContent.Object.Scale;
        // Runs from the end so that each pulse time is read before it is overwritten, and a pulse
        // travels with its item. Starting at current positions avoids a jump if an earlier shift
        // is still running.
        for (var i = contentRenderers.Length - 1; i > 0; i--)
        {
            contentStartPositions[i] = contentRenderers[i - 1].Object.Position;
            hitPulseStartTimes[i] = hitPulseStartTimes[i - 1];
        }
        contentStartPositions[0] = contentRestPositions[0];
        hitPulseStartTimes[0] = lastPulse;
        conveyorShiftStartTime = now;
    }

    private void UpdateContentRenderers(float now)
    {
        var shiftProgress = conveyorShiftStartTime is { } startTime ? Math.Clamp((now - startTime) / ShelfShiftDuration, 0, 1) : 1;
        var easedProgress = Easings.SmoothStartAndEnd(shiftProgress);
        for (var i = 0; i < contentRenderers.Length; i++)
        {
            var age = now - hitPulseStartTimes[i];
            // Half a sine wave: after 0.08 s the pulse peaks at 0.1, which makes the item 1.1
            // times as wide and 0.94 times as high.
            var pulse = age is >= 0 and < HitPulseSeconds ? 0.1f * MathF.Sin(MathF.PI * age / HitPulseSeconds) : 0;
            // The first cell's item stays invisible until 0.45 of the shift has passed. At
            // progress 0.725 its opacity is 0.275 / 0.55 = 0.5.
            var opacity = i == 0 && conveyorShiftStartTime != null
                ? Math.Clamp((shiftProgress - ShiftProgressWhenContentFadedOut) / (1 - ShiftProgressWhenContentFadedOut), 0, 1)
                : 1;
            contentRenderers[i].Object.Position = Vector2.Lerp(contentStartPositions[i], contentRestPositions[i], easedProgress);
            contentRenderers[i].Color = Color.White.WithAlpha(opacity);
            contentRenderers[i].Object.Scale = new Vector2(1 + pulse, 1 - 0.6f * pulse) * (contentScales[i] * (0.82f + 0.18f * opacity));
        }
        if (exitingContentRenderer != null)
        {
            var leavingOpacity = conveyorShiftStartTime == null ? 0 : Math.Clamp(1 - shiftProgress / ShiftProgressWhenContentFadedOut, 0, 1);
            exitingContentRenderer.Enabled = leavingOpacity > 0 && exitingContentRenderer.Sprite != null && !State.IsComplete;
            exitingContentRenderer.Color = Color.White.WithAlpha(leavingOpacity);
            exitingContentRenderer.Object.Scale = exitingContentScale * (0.82f + 0.18f * leavingOpacity);
        }
        // Cleared after the update at progress 1, which has already hidden the exiting copy and
        // made the first item opaque.
        if (shiftProgress >= 1) conveyorShiftStartTime = null;
    }

    private void AnimateConveyorArrows(float now)
    {
        // One cycle takes about 1.43 s. The opacity is zero at both ends of it, so the jump back
        // from +0.13 to -0.13 cells isn't seen.
        var cycle = 0.7f * now % 1;
        var color = conveyorArrowColor.WithAlpha(State.IsComplete ? 0 : 0.88f * MathF.Sin(MathF.PI * cycle));
        var arrowOffset = (cycle - 0.5f) * 0.26f;
        for (var i = 0; i < conveyorArrowRenderers.Length; i++)
        {
            conveyorArrowRenderers[i].Color = color;
            conveyorArrowRenderers[i].Object.Position = contentRestPositions[i]
                - ContentOffsetFromCellCenter + CellSize * (IsVertical ? new Vector2(-0.42f, -arrowOffset) : new Vector2(arrowOffset, -0.42f));
            conveyorArrowRenderers[i].Object.Rotation = IsVertical ? -90 : 0;
            conveyorArrowRenderers[i].Object.Scale = new Vector2(0.22f, 0.12f) * CellSize / conveyorArrowRenderers[i].Sprite!.WorldSize;
        }
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        UpdateContentRenderers(now);
        AnimateConveyorArrows(now);
        RootObject.Position = RestPosition + new Vector2(GetRejectedHitShakeOffset(now), 0);
        if (RemovalTime is not { } leaveTime) return false;
        // Without a frame nothing fades here, but the root object still stays until the 0.24 s are
        // over.
        var fadeProgress = Math.Clamp((now - leaveTime) / ShelfFrameFadeOutSeconds, 0, 1);
        if (frame != null) frame.Tint = Color.White.WithAlpha(1 - fadeProgress);
        if (fadeProgress >= 1) RootObject.Destroy();
        return false;
    }
}
