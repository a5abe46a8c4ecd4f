namespace Tarnvik.Mechanics;

/// <summary>A shelf with one thing on each cell. On a conveyor they move on by one cell at the end of each turn.</summary>
internal sealed class ShelfView : MechanicView
{
    private const float ShelfShiftDuration = 0.22f;
    private const float SecondsOfPulse = 0.16f;
    private const float SecondsOfFading = 0.24f;

    /// <summary>The last thing is gone, and comes back in front, after this share of the way.</summary>
    private const float Wrap = 0.45f;

    private static readonly Color arrowColor = new(1, 0.91f, 0.67f);

    private readonly MeshRenderer? frame;
    private readonly Sprite? framePicture;
    private readonly SpriteRenderer[] contents, arrows;
    private readonly Vector2[] places, starts;
    private readonly float[] scales, pulses;

    /// <summary>The thing that leaves at the end while it comes back in front.</summary>
    private readonly SpriteRenderer? leaving;

    private Vector2 leavingScale;
    private float? movedAt;

    public ShelfView(MechanicInstance owner) : base(owner)
    {
        var count = owner.Cells.Count;
        if (Skin is { hideShelfFrame: false, progressSprites: [var picture, ..] })
        {
            framePicture = picture;
            frame = DrawMesh(picture.Sheet, 1, "Shared shelf frame");
        }
        Moves = owner.Definition.rotateContents && count > 1;
        contents = [.. Enumerable.Range(0, count).Select(i => Draw(Object, null, 2, $"Breakable shelf content {i}"))];
        arrows = Moves
            ? [.. Enumerable.Range(0, count).Select(i => Draw(Object, World.Current.Assets.Sprite("shelf_arrow"), 3, $"Moving shelf direction {i}"))]
            : [];
        leaving = Moves ? Draw(Object, null, 2, "Shelf wrap exit") : null;
        if (leaving != null) leaving.Enabled = false;
        places = [.. Enumerable.Range(0, count).Select(i => PlaceOf(i) - Middle + Lift)];
        starts = [.. places];
        scales = new float[count];
        pulses = [.. Enumerable.Repeat(float.NegativeInfinity, count)];
    }

    private bool Moves { get; }
    private bool IsColumn => Owner.Size.X == 1;

    /// <summary>Makes room for the arrows.</summary>
    private Vector2 Lift => !Moves ? Vector2.Zero : 0.035f * (IsColumn ? new Vector2(CellSize.X, 0) : new Vector2(0, CellSize.Y));

    private float ShareOfCell => frame == null ? Fill : Moves ? 0.74f : 0.8f;

    public override void Refresh()
    {
        for (var i = 0; i < contents.Length; i++)
        {
            var points = State.CellRemaining(i);
            contents[i].Enabled = points > 0;
            contents[i].Sprite = points > 0 && Skin is { collectionSprites: { Length: > 0 } pictures }
                ? pictures[Math.Clamp(State.InitialCellHits - points, 0, pictures.Length - 1)]
                : null;
            var room = CellSize * ShareOfCell / Vector2.Max(contents[i].Sprite?.WorldSize ?? CellSize, new Vector2(0.01f));
            scales[i] = MathF.Min(room.X, room.Y);
        }
        Move((float)World.Current.Clock.Time);
        // Once nothing is left, the frame fades as it last was.
        if (frame != null && !State.IsComplete) CutFrame(frame.Mesh);
    }

    private void CutFrame(Mesh mesh)
    {
        var size = Owner.Size;
        var corner = new Vector2(-size.X, size.Y) * CellSize / 2;
        ShelfFrame.Cut(mesh, framePicture!, size, (column, row) => Owner.Occupies(Owner.Cells[column + row * size.X]), corner, CellSize);
    }

    public override MechanicBreak Break(in MechanicChange change) =>
        new(Skin, change.Hit.EventId, State.LastClearedCells > 0, contents[State.LastCell].Sprite, PlaceOf(State.LastCell), (1, 1));

    public override void Struck(in MechanicChange change, float now) => pulses[State.LastCell] = now;

    // ---- moving on

    public override void TurnEnded(float now)
    {
        if (leaving != null) BeginCellShift(leaving, now);
        Refresh();
    }

    private void BeginCellShift(SpriteRenderer leaving, float now)
    {
        var last = contents[^1];
        var lastPulse = pulses[^1];
        leaving.Sprite = last.Enabled ? last.Sprite : null;
        leaving.Object.Position = last.Object.Position;
        leavingScale = last.Object.Scale;
        for (var i = contents.Length - 1; i > 0; i--)
        {
            starts[i] = contents[i - 1].Object.Position;
            pulses[i] = pulses[i - 1];
        }
        starts[0] = places[0];
        pulses[0] = lastPulse;
        movedAt = now;
    }

    private void Move(float now)
    {
        var passed = movedAt is { } since ? Math.Clamp((now - since) / ShelfShiftDuration, 0, 1) : 1;
        var eased = Eases.Smooth(passed);
        for (var i = 0; i < contents.Length; i++)
        {
            var age = now - pulses[i];
            var pulse = age is >= 0 and < SecondsOfPulse ? 0.1f * MathF.Sin(MathF.PI * age / SecondsOfPulse) : 0;
            var seen = i == 0 && movedAt != null ? Math.Clamp((passed - Wrap) / (1 - Wrap), 0, 1) : 1;
            contents[i].Object.Position = Vector2.Lerp(starts[i], places[i], eased);
            contents[i].Color = Color.White.WithAlpha(seen);
            contents[i].Object.Scale = new Vector2(1 + pulse, 1 - 0.6f * pulse) * (scales[i] * (0.82f + 0.18f * seen));
        }
        if (leaving != null)
        {
            var left = movedAt == null ? 0 : Math.Clamp(1 - passed / Wrap, 0, 1);
            leaving.Enabled = left > 0 && leaving.Sprite != null && !State.IsComplete;
            leaving.Color = Color.White.WithAlpha(left);
            leaving.Object.Scale = leavingScale * (0.82f + 0.18f * left);
        }
        if (passed >= 1) movedAt = null;
    }

    /// <summary>Arrows glide the way things go, and fade in and out.</summary>
    private void PointTheWay(float now)
    {
        var cycle = 0.7f * now % 1;
        var color = arrowColor.WithAlpha(State.IsComplete ? 0 : 0.88f * MathF.Sin(MathF.PI * cycle));
        var along = (cycle - 0.5f) * 0.26f;
        for (var i = 0; i < arrows.Length; i++)
        {
            arrows[i].Color = color;
            arrows[i].Object.Position = places[i] - Lift + CellSize * (IsColumn ? new Vector2(-0.42f, -along) : new Vector2(along, -0.42f));
            arrows[i].Object.Rotation = IsColumn ? -90 : 0;
            arrows[i].Object.Scale = new Vector2(0.22f, 0.12f) * CellSize / arrows[i].Sprite!.WorldSize;
        }
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        Move(now);
        PointTheWay(now);
        Object.Position = RestPlace + new Vector2(Shake(now), 0);
        if (LeftAt is not { } left) return false;
        var t = Math.Clamp((now - left) / SecondsOfFading, 0, 1);
        if (frame != null) frame.Tint = Color.White.WithAlpha(1 - t);
        if (t >= 1) Object.Destroy();
        return false;
    }
}
