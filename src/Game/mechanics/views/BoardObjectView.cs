namespace Tarnvik.Mechanics;

/// <summary>Base class for the views that draw the objects on a board. Views never change the state of the game.</summary>
internal abstract class BoardObjectView
{
    /// <summary>The fraction of a cell's width and height that an object fills. The rest is a thin gap between neighbouring objects.</summary>
    protected const float CellFillRatio = 0.98f;

    /// <summary>The drawing order relative to the cell's background. High enough to be in front of neighbouring cells and their pieces.</summary>
    protected const int BodySortingOffset = 5;

    private const float RejectedHitShakeSeconds = 0.12f;

    /// <summary>The drawing order relative to the object's body: in front of the object, but behind every cover.</summary>
    private const int DarkOverlaySortingOffset = 30;

    private static readonly Color darkOverlayColor = Color.White.WithAlpha(0.6f);

    /// <summary>A white square with a side length of one unit. Used as a plain background, and if a sprite is missing.</summary>
    protected static readonly Sprite WhiteSprite = Sprite.Create("white", new Vector2(100));

    private readonly int renderLayer;
    private SceneObject? darkOverlay;
    private float hitPulseEndTime, rejectedHitShakeEndTime;

    protected BoardObjectView(MechanicInstance owner)
    {
        Owner = owner;
        var cellRenderer = owner.Cells[0].mainRenderer;
        renderLayer = cellRenderer?.Layer ?? Layers.Default;
        BodySortingOrder = (cellRenderer?.OrderInLayer ?? 0) + BodySortingOffset;
        RootObject = owner.Object.Add(new SceneObject("Visual"));
        RootObject.WorldPosition = CenterPosition;
        RestPosition = RootObject.Position;
        IdleAnimationPhase = owner.Placement.column * 1.17f + owner.Placement.row * 0.71f;
    }

    public static BoardObjectView Create(MechanicInstance owner) => owner.Definition.mode switch
    {
        MechanicMode.CoverGrid => CellCoverView.Create(owner),
        MechanicMode.JarShelf => new ShelfOrConveyorView(owner),
        MechanicMode.Blinds when owner.Skin is { blindPanel: not null } => new ClothRollerBlindView(owner),
        MechanicMode.Blinds when owner.Skin is { } skin && skin.HasWholeBlindStates(owner.Size.Y) => new SpriteRollerBlindView(owner),
        MechanicMode.Blinds or MechanicMode.Segmented => new SegmentedObjectView(owner),
        _ => new MultiPartObjectView(owner),
    };

    // ---- properties

    /// <summary>The parent of the object's sprites and meshes. Their positions are relative to the middle of the object.</summary>
    public SceneObject RootObject { get; }

    protected MechanicInstance Owner { get; }
    protected MechanicState State => Owner.State;
    protected MechanicSkin? Skin => Owner.Skin;
    protected int BodySortingOrder { get; }

    /// <summary>An offset for the idle animation, so that neighbouring objects don't move in unison.</summary>
    protected float IdleAnimationPhase { get; }

    protected Vector2 CellSize => new(Owner.Board.squareWidth, Owner.Board.squareHeight);

    protected Vector2 SizeOnBoard => CellSize * new Vector2(Owner.Size.X, Owner.Size.Y) * CellFillRatio;

    protected Vector2 CenterPosition => (Owner.Cells[0].Object.WorldPosition + Owner.Cells[^1].Object.WorldPosition) / 2;
    protected Vector2 GetCellPosition(int cellIndex) => Owner.Cells[cellIndex].Object.WorldPosition;
    protected Color Tint => Owner.Placement.tint * (Skin?.tint ?? Color.White);

    protected float HitAnimationSeconds => Skin == null ? 0.16f : Math.Clamp(Skin.hitDuration, 0.08f, 0.3f);

    protected float ObjectFadeOutSeconds => Skin == null ? 0.24f : Math.Clamp(Skin.completionDuration, 0.12f, 0.4f);

    // ---- drawing

    /// <param name="sortingOffset">The drawing order relative to the object's body. Higher values are in front.</param>
    protected internal SpriteRenderer AddSprite(SceneObject parent, Sprite? sprite, int sortingOffset = 0, string name = "")
    {
        var renderer = new SpriteRenderer { Sprite = sprite, Layer = renderLayer, OrderInLayer = BodySortingOrder + sortingOffset };
        parent.Add(new SceneObject(name) { Components = [renderer] });
        return renderer;
    }

    protected MeshRenderer AddMesh(SpriteSheet? sheet, int sortingOffset, string name)
    {
        var renderer = new MeshRenderer { Sheet = sheet, Layer = renderLayer, OrderInLayer = BodySortingOrder + sortingOffset };
        RootObject.Add(new SceneObject(name) { Components = [renderer] });
        return renderer;
    }

    internal static float GetScaleToFitSquare(Sprite? sprite, float squareSize)
    {
        var size = sprite?.WorldSize ?? Vector2.One;
        return squareSize / MathF.Max(0.01f, MathF.Max(size.X, size.Y));
    }

    // ---- changes of the object

    /// <summary>Redraws the object. Called after its state has changed.</summary>
    public abstract void Refresh();

    /// <summary>Darkens the visible cells of a partly covered object, to show that the object can't be hit yet.</summary>
    public void RefreshDarkOverlay()
    {
        darkOverlay?.Destroy();
        darkOverlay = Owner.ProtectedByCover ? Owner.Object.Add(new SceneObject("Shade")) : null;
        if (darkOverlay == null) return;
        foreach (var cell in Owner.Cells.Where(cell => cell.Mechanic == Owner))
        {
            var overlayRenderer = AddSprite(darkOverlay, World.Current.Assets.GetSprite("cell_dark"), DarkOverlaySortingOffset);
            overlayRenderer.Color = darkOverlayColor;
            overlayRenderer.Object.WorldPosition = cell.Object.WorldPosition;
            overlayRenderer.Object.Scale = CellSize / overlayRenderer.Sprite!.WorldSize;
        }
    }

    public virtual BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome) =>
        new(Skin, outcome.Hit.EventId, outcome.IsCompleted, null, RootObject.WorldPosition, Owner.Size);

    /// <summary>Called after a successful hit, before <see cref="Refresh"/> shows the new state.</summary>
    public virtual void OnHitAccepted(in BoardObjectHitOutcome outcome, float now) => StartHitPulseAnimation(now);

    public void StartHitPulseAnimation(float now) => hitPulseEndTime = now + HitAnimationSeconds;

    public virtual void OnTurnEnded(float now)
    {
        Refresh();
        StartHitPulseAnimation(now);
    }

    public void StartRejectedHitShake(float now) => rejectedHitShakeEndTime = now + RejectedHitShakeSeconds;

    // ---- flights

    /// <summary>Hides a collected item and returns a copy that flies to the goal. Null if the object shows no item with this index.</summary>
    public virtual SpriteFlyingToGoal? CreateItemFlightToGoal(int itemIndex) => null;

    /// <param name="sizeInCells">The size of the flying icon, as a fraction of a cell's height.</param>
    public SpriteFlyingToGoal CreateIconFlightToGoal(Vector2 position, float sizeInCells)
    {
        var icon = Skin?.GetTargetIcon(Owner.Definition.mode) ?? WhiteSprite;
        return new SpriteFlyingToGoal(icon, position, new Vector2(GetScaleToFitSquare(icon, sizeInCells * CellSize.Y)));
    }

    /// <summary>Creates the animation in which a completed object flies to its goal. If the object contains an animal, only the animal flies.</summary>
    public SpriteFlyingToGoal CreateObjectFlightToGoal()
    {
        var sprite = (Skin is { flyToTargetOnComplete: true, completionSprite: { } own } ? own : Skin?.birdIdle)
            ?? Skin?.GetTargetIcon(Owner.Definition.mode) ?? WhiteSprite;
        return new SpriteFlyingToGoal(
            sprite, RootObject.WorldPosition, new Vector2(GetScaleToFitSquare(sprite, 0.88f * MathF.Min(SizeOnBoard.X, SizeOnBoard.Y))));
    }

    // ---- animation

    public abstract bool Animate(float now, bool idleAllowed);

    /// <summary>Called when the object has left the board. The view can stay a little longer, for example to fade out.</summary>
    /// <param name="fliesToGoal">True if the object flies to its goal. A separate sprite shows the flight, so this view is destroyed immediately.</param>
    public virtual void OnRemovedFromBoard(float now, bool fliesToGoal)
    {
        RemovalTime = now;
        Refresh();
        RootObject.SetParent(Owner.BoardMechanics.Object);
        RestPosition = RootObject.Position;
        if (fliesToGoal || !World.Current.WorldRenderer.CanShowVisualEffects) RootObject.Destroy();
    }

    /// <summary>The time when the object left the board. Null while the object is still on the board.</summary>
    protected float? RemovalTime { get; private set; }

    /// <summary>The position of the view relative to its parent, without any animation.</summary>
    protected Vector2 RestPosition { get; private set; }

    /// <returns>True if the idle motion was applied.</returns>
    protected bool ApplyIdleAndHitMotion(float now, bool idleAllowed)
    {
        var isIdle = idleAllowed && Skin is { animateIdle: true };
        var amount = isIdle ? Skin!.idleAmount * MathF.Sin(Skin.idleSpeed * now + IdleAnimationPhase) : 0;
        var (breathe, sway, bob) = Skin?.idleMotion switch
        {
            MechanicIdleMotion.Sway => (0, amount * 100, 0),
            MechanicIdleMotion.Bob => (0, 0, amount * CellSize.Y),
            _ => (amount, 0f, 0f),
        };
        var stretch = now < hitPulseEndTime ? MechanicDebris.HitStretch(HitAnimationSeconds - (hitPulseEndTime - now), HitAnimationSeconds) : 0;
        RootObject.Scale = new Vector2(1 - stretch / 2 + breathe, 1 + stretch + breathe);
        RootObject.Position = RestPosition + new Vector2(GetRejectedHitShakeOffset(now), bob);
        RootObject.Rotation = sway;
        return isIdle;
    }

    protected float GetRejectedHitShakeOffset(float now) =>
        now < rejectedHitShakeEndTime ? 0.025f * CellSize.X * MathF.Sin((rejectedHitShakeEndTime - now) * 110) : 0;

    /// <summary>Animates an object that has left the board: it rises, shrinks and fades out.</summary>
    /// <param name="setOpacity">Sets the opacity of everything in the view, from 0 to 1. Null if the parts fade out by themselves.</param>
    protected void AnimateFadeOut(float now, float duration, Action<float>? setOpacity = null)
    {
        var progress = Math.Clamp((now - RemovalTime!.Value) / duration, 0, 1);
        RootObject.Scale = new Vector2(1 + 0.12f * MathF.Sin(MathF.PI * progress) - 0.35f * progress);
        RootObject.Position = RestPosition + new Vector2(0, 0.16f * CellSize.Y * progress);
        setOpacity?.Invoke(1 - progress);
        if (progress >= 1) RootObject.Destroy();
    }
}
