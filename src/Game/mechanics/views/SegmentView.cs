/*
 * Draws a bar or a blind as a line of sprites and lets them break away singly. OnHit stamps a
 * start time for the lost segment, and Animate turns that time into progress and passes it to
 * UpdateSegment until the segment is hidden. Refresh works out the rest scales, which are zero
 * until it has run, and keeps a breaking segment enabled although the state no longer counts it.
 */
namespace Tarnvik.Mechanics;

/// <summary>A bar of pieces, each on its cell; or a blind of rows, of which the last one goes first.</summary>
internal sealed class SegmentView : MechanicView
{
    private const float BreakingSeconds = 0.18f;

    private readonly bool isBlind;
    private readonly SpriteRenderer[] segments;
    private readonly Vector2[] restPositions, restScales;

    /// <summary>When each began to break away; null while it stands, or when it is gone.</summary>
    private readonly float?[] breakStartedAt;

    public SegmentView(MechanicInstance owner) : base(owner)
    {
        isBlind = owner.Definition.mode == MechanicMode.Blinds;
        var count = isBlind ? owner.Size.Y : owner.Size.X;
        segments = [.. Enumerable.Range(0, count).Select(i => AddSprite(Object, Skin?.segmentSprites.ElementAtOrDefault(i), 1, $"Piece {i}"))];
        // Offsets in cells around the middle: 3 segments give -1, 0, 1 and 4 give -1.5 to 1.5. A
        // blind negates them, so row 0 hangs at the top.
        var fromMiddle = Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f);
        restPositions = [.. fromMiddle.Select(at => CellSize * (isBlind ? new Vector2(0, -at) : new Vector2(at, 0)))];
        restScales = new Vector2[count];
        breakStartedAt = new float?[count];
    }

    private bool IsPresent(int segment) => isBlind ? segment < State.Remaining : Owner.Pieces!.IsPresent(segment);

    public override void Refresh()
    {
        for (var i = 0; i < segments.Length; i++)
        {
            // The lower bound keeps the divisions below from dividing by zero.
            var size = Vector2.Max(segments[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            restScales[i] = isBlind
                ? new Vector2(ObjectSize.X, CellFillShare * CellSize.Y) / size
                : new Vector2(MathF.Min(CellFillShare * CellSize.X / size.X, 0.96f * CellSize.Y / size.Y));
            segments[i].Enabled = IsPresent(i) || breakStartedAt[i] != null;
            UpdateSegment(i, 0);
        }
    }

    /// <param name="gone">How far it has broken away.</param>
    private void UpdateSegment(int segment, float gone)
    {
        var picture = segments[segment];
        picture.Color = Tint.WithAlpha(Tint.A * (1 - gone));
        picture.Object.Position = restPositions[segment] + new Vector2(0, 0.2f * CellSize.Y * gone);
        // A blind row loses only height, down to nothing. A bar piece scales evenly, to 0.9
        // halfway and 0.6 at the end.
        var shrunk = isBlind ? new Vector2(1, 1 - gone) : new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * gone) - 0.4f * gone);
        picture.Object.Scale = restScales[segment] * shrunk;
    }

    public override BreakInfo DescribeBreak(in HitOutcome change) => isBlind
        ? base.DescribeBreak(change)
        : base.DescribeBreak(change) with { Position = CellPosition(change.RemovedPieceCell), Footprint = (1, 1) };

    public override void OnHit(in HitOutcome change, float now)
    {
        base.OnHit(change, now);
        // For a blind, Remaining must already be lowered: when 3 rows become 2, index 2 is the row
        // that just went.
        breakStartedAt[isBlind ? State.Remaining : change.RemovedPieceCell] = now;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < segments.Length; i++)
        {
            if (breakStartedAt[i] is not { } since) continue;
            var gone = Math.Clamp((now - since) / BreakingSeconds, 0, 1);
            UpdateSegment(i, gone);
            if (gone < 1) continue;
            segments[i].Enabled = false;
            breakStartedAt[i] = null;
        }
        if (LeftBoardAt == null) return ApplyIdleAndHitMotion(now, idleAllowed);
        // A blind waits until its last row has rolled away, since destroying it sooner would cut
        // that motion short.
        if (!isBlind) FadeAway(now, CompletionDuration);
        else if (Array.TrueForAll(breakStartedAt, static since => since == null)) Object.Destroy();
        return false;
    }
}
