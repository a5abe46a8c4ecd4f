namespace Tarnvik.Mechanics;

/// <summary>A bar of pieces, each on its cell; or a blind of rows, of which the last one goes first.</summary>
internal sealed class SegmentView : MechanicView
{
    private const float SecondsOfBreaking = 0.18f;

    private readonly bool isBlind;
    private readonly SpriteRenderer[] segments;
    private readonly Vector2[] places, scales;

    /// <summary>When each began to break away; null while it stands, or when it is gone.</summary>
    private readonly float?[] breaking;

    public SegmentView(MechanicInstance owner) : base(owner)
    {
        isBlind = owner.Definition.mode == MechanicMode.Blinds;
        var count = isBlind ? owner.Size.Y : owner.Size.X;
        segments = [.. Enumerable.Range(0, count).Select(i => Draw(Object, Skin?.segmentSprites.ElementAtOrDefault(i), 1, $"Piece {i}"))];
        var fromMiddle = Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f);
        places = [.. fromMiddle.Select(at => CellSize * (isBlind ? new Vector2(0, -at) : new Vector2(at, 0)))];
        scales = new Vector2[count];
        breaking = new float?[count];
    }

    private bool Stands(int segment) => isBlind ? segment < State.Remaining : Owner.Pieces!.IsPresent(segment);

    public override void Refresh()
    {
        for (var i = 0; i < segments.Length; i++)
        {
            var size = Vector2.Max(segments[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            scales[i] = isBlind
                ? new Vector2(Room.X, Fill * CellSize.Y) / size
                : new Vector2(MathF.Min(Fill * CellSize.X / size.X, 0.96f * CellSize.Y / size.Y));
            segments[i].Enabled = Stands(i) || breaking[i] != null;
            Show(i, 0);
        }
    }

    /// <param name="gone">How far it has broken away.</param>
    private void Show(int segment, float gone)
    {
        var picture = segments[segment];
        picture.Color = Tint.WithAlpha(Tint.A * (1 - gone));
        picture.Object.Position = places[segment] + new Vector2(0, 0.2f * CellSize.Y * gone);
        var shrunk = isBlind ? new Vector2(1, 1 - gone) : new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * gone) - 0.4f * gone);
        picture.Object.Scale = scales[segment] * shrunk;
    }

    public override MechanicBreak Break(in MechanicChange change) => isBlind
        ? base.Break(change)
        : base.Break(change) with { Place = PlaceOf(change.Piece), Footprint = (1, 1) };

    public override void Struck(in MechanicChange change, float now)
    {
        base.Struck(change, now);
        breaking[isBlind ? State.Remaining : change.Piece] = now;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        for (var i = 0; i < segments.Length; i++)
        {
            if (breaking[i] is not { } since) continue;
            var gone = Math.Clamp((now - since) / SecondsOfBreaking, 0, 1);
            Show(i, gone);
            if (gone < 1) continue;
            segments[i].Enabled = false;
            breaking[i] = null;
        }
        if (LeftAt == null) return Live(now, idleAllowed);
        if (!isBlind) FadeAway(now, CompletionDuration);
        else if (Array.TrueForAll(breaking, static since => since == null)) Object.Destroy();
        return false;
    }
}
