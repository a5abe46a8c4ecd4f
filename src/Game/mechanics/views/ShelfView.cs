/*
 * Shows the things on a shelf and, if it is a conveyor, carries them one cell further when a turn
 * ends. The constructor makes one renderer for each cell, and Refresh fills them from the state.
 * Animate moves, pulses and fades them through UpdateContents, which Refresh also calls so that
 * new sprites get their place and scale at once. A shift lives in shiftStartedAt and
 * startPositions, which BeginCellShift sets and UpdateContents plays back.
 */
namespace Tarnvik.Mechanics;

/// <summary>A shelf with one thing on each cell. On a conveyor they move on by one cell at the end of each turn.</summary>
internal sealed class ShelfView : MechanicView
{
    private const float ShelfShiftDuration = 0.22f;
    private const float PulseSeconds = 0.16f;
    private const float FadeSeconds = 0.24f;

    /// <summary>The last thing is gone, and comes back in front, after this share of the way.</summary>
    private const float WrapShare = 0.45f;

    private static readonly Color arrowColor = new(1, 0.91f, 0.67f);

    private readonly MeshRenderer? frame;
    private readonly Sprite? frameSprite;
    private readonly SpriteRenderer[] contents, arrows;
    /// <summary>
    /// Both are relative to the shelf's centre. Outside a shift the eased way is taken at progress
    /// 1, so the start positions matter only while things move.
    /// </summary>
    private readonly Vector2[] restPositions, startPositions;
    private readonly float[] scales, pulseStartedAt;

    /// <summary>The thing that leaves at the end while it comes back in front.</summary>
    private readonly SpriteRenderer? wrappingContent;

    private Vector2 wrappingScale;
    /// <summary>
    /// Null when no shift is running. UpdateContents then treats the way as fully passed.
    /// </summary>
    private float? shiftStartedAt;

    public ShelfView(MechanicInstance owner) : base(owner)
    {
        var count = owner.Cells.Count;
        if (Skin is { hideShelfFrame: false, progressSprites: [var picture, ..] })
        {
            frameSprite = picture;
            frame = AddMesh(picture.Sheet, 1, "Shared shelf frame");
        }
        // Read by ContentOffset, so it has to be known before the rest positions are worked out.
        IsConveyor = owner.Definition.rotateContents && count > 1;
        contents = [.. Enumerable.Range(0, count).Select(i => AddSprite(Object, null, 2, $"Breakable shelf content {i}"))];
        arrows = IsConveyor
            ? [.. Enumerable.Range(0, count).Select(i => AddSprite(Object, World.Current.Assets.Sprite("shelf_arrow"), 3, $"Moving shelf direction {i}"))]
            : [];
        wrappingContent = IsConveyor ? AddSprite(Object, null, 2, "Shelf wrap exit") : null;
        if (wrappingContent != null) wrappingContent.Enabled = false;
        restPositions = [.. Enumerable.Range(0, count).Select(i => CellPosition(i) - Centre + ContentOffset)];
        startPositions = [.. restPositions];
        scales = new float[count];
        pulseStartedAt = [.. Enumerable.Repeat(float.NegativeInfinity, count)];
    }

    private bool IsConveyor { get; }
    private bool IsColumn => Owner.Size.X == 1;

    /// <summary>Makes room for the arrows.</summary>
    private Vector2 ContentOffset => !IsConveyor ? Vector2.Zero : 0.035f * (IsColumn ? new Vector2(CellSize.X, 0) : new Vector2(0, CellSize.Y));

    /// <summary>
    /// Things on a framed shelf are drawn smaller on a conveyor, at 0.74 of a cell instead of 0.8.
    /// Without a frame the general share for cells applies.
    /// </summary>
    private float ContentCellShare => frame == null ? CellFillShare : IsConveyor ? 0.74f : 0.8f;

    public override void Refresh()
    {
        for (var i = 0; i < contents.Length; i++)
        {
            var points = State.CellRemaining(i);
            contents[i].Enabled = points > 0;
            // Counts the points already lost: with 2 points at first and 1 left, the second
            // picture is used. An empty cell or a skin without pictures gives null.
            contents[i].Sprite = points > 0 && Skin is { collectionSprites: { Length: > 0 } pictures }
                ? pictures[Math.Clamp(State.InitialCellHits - points, 0, pictures.Length - 1)]
                : null;
            var room = CellSize * ContentCellShare / Vector2.Max(contents[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            scales[i] = MathF.Min(room.X, room.Y);
        }
        UpdateContents((float)World.Current.Clock.Time);
        // Once nothing is left, the frame fades as it last was.
        if (frame != null && !State.IsComplete) RebuildFrame(frame.Mesh);
    }

    /// <summary>
    /// Called only when there is a frame, and so a frameSprite. The corner is the upper left one:
    /// for 3 by 2 cells of size 1 it lies at (-1.5, 1) from the centre.
    /// </summary>
    private void RebuildFrame(Mesh mesh)
    {
        var size = Owner.Size;
        var corner = new Vector2(-size.X, size.Y) * CellSize / 2;
        ShelfFrame.BuildMesh(mesh, frameSprite!, size, (column, row) => Owner.Occupies(Owner.Cells[column + row * size.X]), corner, CellSize);
    }

    public override BreakInfo DescribeBreak(in HitOutcome change) =>
        new(Skin, change.Hit.EventId, State.LastClearedCells > 0, contents[State.LastCell].Sprite, CellPosition(State.LastCell), (1, 1));

    /// <summary>
    /// Stores just the start time. UpdateContents works out the pulse from its age, so another hit
    /// on the same cell restarts it.
    /// </summary>
    public override void OnHit(in HitOutcome change, float now) => pulseStartedAt[State.LastCell] = now;

    // ---- moving on

    public override void OnTurnEnded(float now)
    {
        if (wrappingContent != null) BeginCellShift(wrappingContent, now);
        Refresh();
    }

    private void BeginCellShift(SpriteRenderer leaving, float now)
    {
        var last = contents[^1];
        var lastPulse = pulseStartedAt[^1];
        // If the last cell is empty there is nothing to carry around, and the null sprite keeps
        // the leaving copy hidden.
        leaving.Sprite = last.Enabled ? last.Sprite : null;
        // Position and scale are taken as drawn, so the copy takes over from the last thing
        // without a visible step, even in the middle of a pulse.
        leaving.Object.Position = last.Object.Position;
        wrappingScale = last.Object.Scale;
        for (var i = contents.Length - 1; i > 0; i--)
        {
            startPositions[i] = contents[i - 1].Object.Position;
            pulseStartedAt[i] = pulseStartedAt[i - 1];
        }
        // The thing that comes back in front appears in its place instead of sliding there across
        // the whole shelf.
        startPositions[0] = restPositions[0];
        // The last pulse time was saved before the loop, which overwrites that entry; it now
        // follows its thing to the front.
        pulseStartedAt[0] = lastPulse;
        shiftStartedAt = now;
    }

    private void UpdateContents(float now)
    {
        var passed = shiftStartedAt is { } since ? Math.Clamp((now - since) / ShelfShiftDuration, 0, 1) : 1;
        var eased = Eases.Smooth(passed);
        for (var i = 0; i < contents.Length; i++)
        {
            var age = now - pulseStartedAt[i];
            var pulse = age is >= 0 and < PulseSeconds ? 0.1f * MathF.Sin(MathF.PI * age / PulseSeconds) : 0;
            var seen = i == 0 && shiftStartedAt != null ? Math.Clamp((passed - WrapShare) / (1 - WrapShare), 0, 1) : 1;
            contents[i].Object.Position = Vector2.Lerp(startPositions[i], restPositions[i], eased);
            contents[i].Color = Color.White.WithAlpha(seen);
            // Opacity also affects size: a thing grows from 0.82 of its scale when invisible to
            // full scale when opaque.
            contents[i].Object.Scale = new Vector2(1 + pulse, 1 - 0.6f * pulse) * (scales[i] * (0.82f + 0.18f * seen));
        }
        if (wrappingContent != null)
        {
            // Falls from 1 to 0 over the first 0.45 of the way. At progress 0.225, about 0.05 s
            // in, the copy is half faded.
            var left = shiftStartedAt == null ? 0 : Math.Clamp(1 - passed / WrapShare, 0, 1);
            wrappingContent.Enabled = left > 0 && wrappingContent.Sprite != null && !State.IsComplete;
            wrappingContent.Color = Color.White.WithAlpha(left);
            wrappingContent.Object.Scale = wrappingScale * (0.82f + 0.18f * left);
        }
        if (passed >= 1) shiftStartedAt = null;
    }

    /// <summary>Arrows glide the way things go, and fade in and out.</summary>
    private void AnimateArrows(float now)
    {
        var cycle = 0.7f * now % 1;
        var color = arrowColor.WithAlpha(State.IsComplete ? 0 : 0.88f * MathF.Sin(MathF.PI * cycle));
        var along = (cycle - 0.5f) * 0.26f;
        for (var i = 0; i < arrows.Length; i++)
        {
            arrows[i].Color = color;
            // Taking off ContentOffset returns to the middle of the cell. From there the arrows
            // lie along the left edge of a column, gliding down, or along the lower edge of a row,
            // gliding right.
            arrows[i].Object.Position = restPositions[i] - ContentOffset + CellSize * (IsColumn ? new Vector2(-0.42f, -along) : new Vector2(along, -0.42f));
            arrows[i].Object.Rotation = IsColumn ? -90 : 0;
            arrows[i].Object.Scale = new Vector2(0.22f, 0.12f) * CellSize / arrows[i].Sprite!.WorldSize;
        }
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        UpdateContents(now);
        AnimateArrows(now);
        Object.Position = RestPosition + new Vector2(RefusalShakeOffset(now), 0);
        if (LeftBoardAt is not { } left) return false;
        // Starts at the time the shelf left the board: 0.06 s later t is 0.25 and the frame's
        // opacity 0.75. At 1 the whole object is destroyed.
        var t = Math.Clamp((now - left) / FadeSeconds, 0, 1);
        if (frame != null) frame.Tint = Color.White.WithAlpha(1 - t);
        if (t >= 1) Object.Destroy();
        return false;
    }
}
