namespace Tarnvik.Mechanics;

/// <summary>What is seen of an object. Nothing here changes the rules, the goals or the cells.</summary>
internal abstract class MechanicView
{
    /// <summary>Objects leave a thin gap to their neighbours.</summary>
    protected const float CellFillShare = 0.98f;

    /// <summary>Above the layers and pieces of the cells beside it.</summary>
    protected const int BodySortingOffset = 5;

    private const float RefusalSeconds = 0.12f;

    /// <summary>In front of all parts of the body, behind every cover.</summary>
    private const int ShadeSortingOffset = 30;

    private static readonly Color shadeTint = Color.White.WithAlpha(0.6f);

    /// <summary>A square of one unit for pictures that are missing.</summary>
    protected static readonly Sprite White = Sprite.Make("white", new Vector2(100));

    private readonly int layer;
    private SceneObject? coverShade;
    private float pulseUntil, refusalShakeUntil;

    protected MechanicView(MechanicInstance owner)
    {
        Owner = owner;
        var ground = owner.Cells[0].mainRenderer;
        layer = ground?.Layer ?? Layers.Default;
        Order = (ground?.Order ?? 0) + BodySortingOffset;
        Object = owner.Object.Add(new SceneObject("Visual"));
        Object.WorldPosition = Centre;
        RestPosition = Object.Position;
        Phase = owner.Placement.column * 1.17f + owner.Placement.row * 0.71f;
    }

    public static MechanicView Create(MechanicInstance owner) => owner.Definition.mode switch
    {
        MechanicMode.CoverGrid => CoverView.Create(owner),
        MechanicMode.JarShelf => new ShelfView(owner),
        MechanicMode.Blinds when owner.Skin is { blindPanel: not null } => new ClothBlindView(owner),
        MechanicMode.Blinds when owner.Skin is { } skin && skin.HasWholeBlindStates(owner.Size.Y) => new SpriteBlindView(owner),
        MechanicMode.Blinds or MechanicMode.Segmented => new SegmentView(owner),
        _ => new MechanicBodyView(owner),
    };

    // ---- what is given

    /// <summary>Everything seen hangs on it. It stands in the middle of the object.</summary>
    public SceneObject Object { get; }

    protected MechanicInstance Owner { get; }
    protected MechanicState State => Owner.State;
    protected MechanicSkin? Skin => Owner.Skin;
    protected int Order { get; }

    /// <summary>Neighbours don't breathe in step.</summary>
    protected float Phase { get; }

    protected Vector2 CellSize => new(Owner.Board.squareWidth, Owner.Board.squareHeight);

    /// <summary>The room that the object fills.</summary>
    protected Vector2 ObjectSize => CellSize * new Vector2(Owner.Size.X, Owner.Size.Y) * CellFillShare;

    protected Vector2 Centre => (Owner.Cells[0].Object.WorldPosition + Owner.Cells[^1].Object.WorldPosition) / 2;
    protected Vector2 CellPosition(int cell) => Owner.Cells[cell].Object.WorldPosition;
    protected Color Tint => Owner.Placement.tint * (Skin?.tint ?? Color.White);

    protected float HitDuration => Skin == null ? 0.16f : Math.Clamp(Skin.hitDuration, 0.08f, 0.3f);

    protected float CompletionDuration => Skin == null ? 0.24f : Math.Clamp(Skin.completionDuration, 0.12f, 0.4f);

    // ---- drawing

    /// <summary>A picture on an object of its own.</summary>
    /// <param name="above">How far in front of the body.</param>
    protected internal SpriteRenderer AddSprite(SceneObject parent, Sprite? sprite, int above = 0, string name = "")
    {
        var picture = new SpriteRenderer { Sprite = sprite, Layer = layer, Order = Order + above };
        parent.Add(new SceneObject(name) { Components = [picture] });
        return picture;
    }

    protected MeshRenderer AddMesh(Sheet? sheet, int above, string name)
    {
        var picture = new MeshRenderer { Sheet = sheet, Layer = layer, Order = Order + above };
        Object.Add(new SceneObject(name) { Components = [picture] });
        return picture;
    }

    /// <summary>The scale that gives a sprite's longer side this length.</summary>
    internal static float ScaleForLength(Sprite? sprite, float length)
    {
        var size = sprite?.WorldSize ?? Vector2.One;
        return length / MathF.Max(0.01f, MathF.Max(size.X, size.Y));
    }

    // ---- what happens

    /// <summary>Draws everything as the state says.</summary>
    public abstract void Refresh();

    /// <summary>While a cover lies on any of its cells nothing reaches the object: what looks out from under it is dark.</summary>
    public void RefreshShade()
    {
        coverShade?.Destroy();
        coverShade = Owner.ProtectedByCover ? Owner.Object.Add(new SceneObject("Shade")) : null;
        if (coverShade == null) return;
        foreach (var cell in Owner.Cells.Where(cell => cell.Mechanic == Owner))
        {
            var veil = AddSprite(coverShade, World.Current.Assets.Sprite("cell_dark"), ShadeSortingOffset);
            veil.Color = shadeTint;
            veil.Object.WorldPosition = cell.Object.WorldPosition;
            veil.Object.Scale = CellSize / veil.Sprite!.WorldSize;
        }
    }

    /// <summary>What breaks, and where.</summary>
    public virtual BreakInfo DescribeBreak(in HitOutcome change) =>
        new(Skin, change.Hit.EventId, change.IsCompleted, null, Object.WorldPosition, Owner.Size);

    /// <summary>Called before the picture follows the state.</summary>
    public virtual void OnHit(in HitOutcome change, float now) => StartHitPulse(now);

    /// <summary>Is pressed flat for a moment.</summary>
    public void StartHitPulse(float now) => pulseUntil = now + HitDuration;

    public virtual void OnTurnEnded(float now)
    {
        Refresh();
        StartHitPulse(now);
    }

    /// <summary>A hit that doesn't count.</summary>
    public void StartRefusalShake(float now) => refusalShakeUntil = now + RefusalSeconds;

    // ---- flights

    /// <summary>The content with this number leaves for its goal.</summary>
    public virtual GoalFlight? DetachContent(int index) => null;

    /// <param name="share">Of the height of a cell.</param>
    public GoalFlight CreateIconFlight(Vector2 place, float share)
    {
        var icon = Skin?.GetTargetIcon(Owner.Definition.mode) ?? White;
        return new GoalFlight(icon, place, new Vector2(ScaleForLength(icon, share * CellSize.Y)));
    }

    /// <summary>The whole object leaves for its goal.</summary>
    public GoalFlight CreateObjectFlight()
    {
        var sprite = (Skin is { flyToTargetOnComplete: true, completionSprite: { } own } ? own : Skin?.birdIdle)
            ?? Skin?.GetTargetIcon(Owner.Definition.mode) ?? White;
        return new GoalFlight(sprite, Object.WorldPosition, new Vector2(ScaleForLength(sprite, 0.88f * MathF.Min(ObjectSize.X, ObjectSize.Y))));
    }

    // ---- time

    public abstract bool Animate(float now, bool idleAllowed);

    /// <summary>The object has left the board; its picture may take a moment longer.</summary>
    /// <param name="takenAway">It flies to its goal: nothing is left here.</param>
    public virtual void OnLeftBoard(float now, bool takenAway)
    {
        LeftBoardAt = now;
        Refresh();
        Object.SetParent(Owner.Driver.Object);
        RestPosition = Object.Position;
        if (takenAway || !World.Current.Stage.HasGraphics) Object.Destroy();
    }

    /// <summary>Null while the object stands on the board.</summary>
    protected float? LeftBoardAt { get; private set; }

    /// <summary>Where the object hangs in its parent when nothing moves it.</summary>
    protected Vector2 RestPosition { get; private set; }

    /// <summary>Breathes, is squashed by a hit, and shakes its head at one that doesn't count.</summary>
    protected bool ApplyIdleAndHitMotion(float now, bool idleAllowed)
    {
        var idle = idleAllowed && Skin is { animateIdle: true };
        var amount = idle ? Skin!.idleAmount * MathF.Sin(Skin.idleSpeed * now + Phase) : 0;
        var (breathe, sway, bob) = Skin?.idleMotion switch
        {
            MechanicIdleMotion.Sway => (0, amount * 100, 0),
            MechanicIdleMotion.Bob => (0, 0, amount * CellSize.Y),
            _ => (amount, 0f, 0f),
        };
        var stretch = now < pulseUntil ? MechanicDebris.HitStretch(HitDuration - (pulseUntil - now), HitDuration) : 0;
        Object.Scale = new Vector2(1 - stretch / 2 + breathe, 1 + stretch + breathe);
        Object.Position = RestPosition + new Vector2(RefusalShakeOffset(now), bob);
        Object.Rotation = sway;
        return idle;
    }

    /// <summary>How far aside a refusal has moved it.</summary>
    protected float RefusalShakeOffset(float now) => now < refusalShakeUntil ? 0.025f * CellSize.X * MathF.Sin((refusalShakeUntil - now) * 110) : 0;

    /// <summary>Swells, rises and fades.</summary>
    /// <param name="fade">Gives all that is seen this share of its opacity; null for what fades by itself.</param>
    protected void FadeAway(float now, float duration, Action<float>? fade = null)
    {
        var t = Math.Clamp((now - LeftBoardAt!.Value) / duration, 0, 1);
        Object.Scale = new Vector2(1 + 0.12f * MathF.Sin(MathF.PI * t) - 0.35f * t);
        Object.Position = RestPosition + new Vector2(0, 0.16f * CellSize.Y * t);
        fade?.Invoke(1 - t);
        if (t >= 1) Object.Destroy();
    }
}
