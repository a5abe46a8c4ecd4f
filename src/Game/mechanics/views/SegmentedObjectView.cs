/*
 * Shows an object as a row or column of sprites that vanish one at a time, each on its own clock,
 * so that several can be breaking at once. OnHitAccepted starts the clock of the lost segment,
 * Animate advances it through UpdateSegment, and clearing the entry ends it. Refresh lays out
 * intact segments and leaves the look of breaking ones to Animate. Once the object is removed,
 * Animate also ends the view.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws an object whose segments disappear one by one. The segments are the cells of a bar, or the rows of a roller blind.</summary>
internal sealed class SegmentedObjectView : BoardObjectView
{
    private const float SegmentBreakSeconds = 0.18f;

    private readonly bool isRollerBlind;
    private readonly SpriteRenderer[] segmentRenderers;
    private readonly Vector2[] segmentPositions, segmentScales;

    /// <summary>The time when each segment began to break away. Null if the segment is intact or already gone.</summary>
    private readonly float?[] segmentBreakStartTimes;

    public SegmentedObjectView(MechanicInstance owner) : base(owner)
    {
        isRollerBlind = owner.Definition.mode == MechanicMode.Blinds;
        var count = isRollerBlind ? owner.Size.Y : owner.Size.X;
        segmentRenderers = [.. Enumerable.Range(0, count).Select(i => AddSprite(RootObject, Skin?.segmentSprites.ElementAtOrDefault(i), 1, $"Piece {i}"))];
        var fromMiddle = Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f);
        segmentPositions = [.. fromMiddle.Select(at => CellSize * (isRollerBlind ? new Vector2(0, -at) : new Vector2(at, 0)))];
        segmentScales = new Vector2[count];
        segmentBreakStartTimes = new float?[count];
    }

    /// <summary>
    /// A roller blind loses rows from the highest index down, so a count is enough. A bar can lose
    /// any piece, so its pieces are asked one by one.
    /// </summary>
    private bool IsPresent(int segmentIndex) => isRollerBlind ? segmentIndex < State.Remaining : Owner.RemovablePieces!.IsPresent(segmentIndex);

    public override void Refresh()
    {
        for (var i = 0; i < segmentRenderers.Length; i++)
        {
            var size = Vector2.Max(segmentRenderers[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            // A blind row is stretched to the full width of the object. A bar piece takes the
            // smaller of two ratios for both axes, so it fits its cell without distortion.
            segmentScales[i] = isRollerBlind
                ? new Vector2(SizeOnBoard.X, CellFillRatio * CellSize.Y) / size
                : new Vector2(MathF.Min(CellFillRatio * CellSize.X / size.X, 0.96f * CellSize.Y / size.Y));
            segmentRenderers[i].Enabled = IsPresent(i) || segmentBreakStartTimes[i] != null;
            // Resetting a breaking segment to 0 here would make it look whole again until the next
            // Animate.
            if (segmentBreakStartTimes[i] == null) UpdateSegment(i, 0);
        }
    }

    /// <param name="breakProgress">0 if the segment is intact, 1 if it has disappeared.</param>
    private void UpdateSegment(int segmentIndex, float breakProgress)
    {
        var renderer = segmentRenderers[segmentIndex];
        renderer.Color = Tint.WithAlpha(Tint.A * (1 - breakProgress));
        // The segment rises by up to a fifth of a cell while it fades; at progress 0.5 it is a
        // tenth of a cell up and at half its alpha.
        renderer.Object.Position = segmentPositions[segmentIndex] + new Vector2(0, 0.2f * CellSize.Y * breakProgress);
        var breakScale = isRollerBlind ? new Vector2(1, 1 - breakProgress) : new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * breakProgress) - 0.4f * breakProgress);
        renderer.Object.Scale = segmentScales[segmentIndex] * breakScale;
    }

    /// <summary>
    /// A bar's effect covers just the cell of the removed piece, while a blind keeps what the base
    /// class describes.
    /// </summary>
    public override BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome) => isRollerBlind
        ? base.CreateBreakEffectInfo(outcome)
        : base.CreateBreakEffectInfo(outcome) with { Position = GetCellPosition(outcome.RemovedPieceCellIndex), Footprint = (1, 1) };

    public override void OnHitAccepted(in BoardObjectHitOutcome outcome, float now)
    {
        base.OnHitAccepted(outcome, now);
        segmentBreakStartTimes[isRollerBlind ? State.Remaining : outcome.RemovedPieceCellIndex] = now;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < segmentRenderers.Length; i++)
        {
            if (segmentBreakStartTimes[i] is not { } startTime) continue;
            var breakProgress = Math.Clamp((now - startTime) / SegmentBreakSeconds, 0, 1);
            UpdateSegment(i, breakProgress);
            // Only a finished segment gets past this point. Its renderer is hidden and its time
            // cleared, which the check for removing a blind relies on.
            if (breakProgress < 1) continue;
            segmentRenderers[i].Enabled = false;
            segmentBreakStartTimes[i] = null;
        }
        if (RemovalTime == null) return ApplyIdleAndHitMotion(now, idleAllowed);
        if (!isRollerBlind) AnimateFadeOut(now, ObjectFadeOutSeconds);
        else if (Array.TrueForAll(segmentBreakStartTimes, static startTime => startTime == null)) RootObject.Destroy();
        return false;
    }
}
