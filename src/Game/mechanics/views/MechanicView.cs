namespace Tarnvik.Mechanics;

/// <summary>What is seen of an object. Nothing here changes the rules, the goals or the cells.</summary>
internal abstract class MechanicView
{
    /// <summary>Objects leave a thin gap to their neighbours.</summary>
    protected const float CellFillRatio = 0.98f;

    /// <summary>Above the layers and pieces of the cells beside it.</summary>
    protected const int BodySortingOffset = 5;

    private const float RejectedHitShakeSeconds = 0.12f;

    /// <summary>In front of all parts of the body, behind every cover.</summary>
    private const int CoverShadeSortingOffset = 30;

    private static readonly Color coverShadeColor = Color.White.WithAlpha(0.6f);

    /// <summary>A square of one unit for pictures that are missing.</summary>
    protected static readonly Sprite WhiteSprite = Sprite.Create("white", new Vector2(100));

    private readonly int renderLayer;
    private SceneObject? coverShadeObject;
    private float hitPulseEndTime, rejectedHitShakeEndTime;

    protected MechanicView(MechanicInstance owner)
    {
        Owner = owner;
        var cellRenderer = owner.Cells[0].mainRenderer;
        renderLayer = cellRenderer?.Layer ?? Layers.Default;
        BodySortingOrder = (cellRenderer?.OrderInLayer ?? 0) + BodySortingOffset;
        ViewObject = owner.Object.Add(new SceneObject("Visual"));
        ViewObject.WorldPosition = CenterPosition;
        RestPosition = ViewObject.Position;
        IdleAnimationPhase = owner.Placement.column * 1.17f + owner.Placement.row * 0.71f;
    }

    public static MechanicView Create(MechanicInstance owner) => owner.Definition.mode switch
    {
        MechanicMode.CoverGrid => CellCoverView.Create(owner),
        MechanicMode.JarShelf => new ShelfView(owner),
        MechanicMode.Blinds when owner.Skin is { blindPanel: not null } => new ClothRollerBlindView(owner),
        MechanicMode.Blinds when owner.Skin is { } skin && skin.HasWholeBlindStates(owner.Size.Y) => new SpriteRollerBlindView(owner),
        MechanicMode.Blinds or MechanicMode.Segmented => new SegmentedObjectView(owner),
        _ => new MechanicBodyView(owner),
    };

    // ---- what is given

    /// <summary>Everything seen hangs on it. It stands in the middle of the object.</summary>
    public SceneObject ViewObject { get; }

    protected MechanicInstance Owner { get; }
    protected MechanicState State => Owner.State;
    protected MechanicSkin? Skin => Owner.Skin;
    protected int BodySortingOrder { get; }

    /// <summary>Neighbours don't breathe in step.</summary>
    protected float IdleAnimationPhase { get; }

    protected Vector2 CellSize => new(Owner.Board.squareWidth, Owner.Board.squareHeight);

    /// <summary>The room that the object fills.</summary>
    protected Vector2 SizeOnBoard => CellSize * new Vector2(Owner.Size.X, Owner.Size.Y) * CellFillRatio;

    protected Vector2 CenterPosition => (Owner.Cells[0].Object.WorldPosition + Owner.Cells[^1].Object.WorldPosition) / 2;
    protected Vector2 GetCellPosition(int cellIndex) => Owner.Cells[cellIndex].Object.WorldPosition;
    protected Color Tint => Owner.Placement.tint * (Skin?.tint ?? Color.White);

    protected float HitAnimationSeconds => Skin == null ? 0.16f : Math.Clamp(Skin.hitDuration, 0.08f, 0.3f);

    protected float CompletionAnimationSeconds => Skin == null ? 0.24f : Math.Clamp(Skin.completionDuration, 0.12f, 0.4f);

    // ---- drawing

    /// <summary>A picture on an object of its own.</summary>
    /// <param name="sortingOffset">How far in front of the body.</param>
    protected internal SpriteRenderer AddSprite(SceneObject parent, Sprite? sprite, int sortingOffset = 0, string name = "")
    {
        var renderer = new SpriteRenderer { Sprite = sprite, Layer = renderLayer, OrderInLayer = BodySortingOrder + sortingOffset };
        parent.Add(new SceneObject(name) { Components = [renderer] });
        return renderer;
    }

    protected MeshRenderer AddMesh(SpriteSheet? sheet, int sortingOffset, string name)
    {
        var renderer = new MeshRenderer { Sheet = sheet, Layer = renderLayer, OrderInLayer = BodySortingOrder + sortingOffset };
        ViewObject.Add(new SceneObject(name) { Components = [renderer] });
        return renderer;
    }

    /// <summary>The scale that gives a sprite's longer side this length.</summary>
    internal static float GetScaleForLength(Sprite? sprite, float longerSideLength)
    {
        var size = sprite?.WorldSize ?? Vector2.One;
        return longerSideLength / MathF.Max(0.01f, MathF.Max(size.X, size.Y));
    }

    // ---- what happens

    /// <summary>Draws everything as the state says.</summary>
    public abstract void Refresh();

    /// <summary>While a cover lies on any of its cells nothing reaches the object: what looks out from under it is dark.</summary>
    public void RefreshCoverShade()
    {
        coverShadeObject?.Destroy();
        coverShadeObject = Owner.ProtectedByCover ? Owner.Object.Add(new SceneObject("Shade")) : null;
        if (coverShadeObject == null) return;
        foreach (var cell in Owner.Cells.Where(cell => cell.Mechanic == Owner))
        {
            var shadeRenderer = AddSprite(coverShadeObject, World.Current.Assets.GetSprite("cell_dark"), CoverShadeSortingOffset);
            shadeRenderer.Color = coverShadeColor;
            shadeRenderer.Object.WorldPosition = cell.Object.WorldPosition;
            shadeRenderer.Object.Scale = CellSize / shadeRenderer.Sprite!.WorldSize;
        }
    }

    /// <summary>What breaks, and where.</summary>
    public virtual BreakEffectInfo CreateBreakEffectInfo(in MechanicHitOutcome outcome) =>
        new(Skin, outcome.Hit.EventId, outcome.IsCompleted, null, ViewObject.WorldPosition, Owner.Size);

    /// <summary>Called before the picture follows the state.</summary>
    public virtual void OnHitAccepted(in MechanicHitOutcome outcome, float now) => StartHitPulseAnimation(now);

    /// <summary>Is pressed flat for a moment.</summary>
    public void StartHitPulseAnimation(float now) => hitPulseEndTime = now + HitAnimationSeconds;

    public virtual void OnTurnEnded(float now)
    {
        Refresh();
        StartHitPulseAnimation(now);
    }

    /// <summary>A hit that doesn't count.</summary>
    public void StartRejectedHitShake(float now) => rejectedHitShakeEndTime = now + RejectedHitShakeSeconds;

    // ---- flights

    /// <summary>The content with this number leaves for its goal.</summary>
    public virtual GoalFlightStart? DetachContentForFlight(int contentIndex) => null;

    /// <param name="sizeInCells">Of the height of a cell.</param>
    public GoalFlightStart CreateGoalIconFlight(Vector2 position, float sizeInCells)
    {
        var icon = Skin?.GetTargetIcon(Owner.Definition.mode) ?? WhiteSprite;
        return new GoalFlightStart(icon, position, new Vector2(GetScaleForLength(icon, sizeInCells * CellSize.Y)));
    }

    /// <summary>The whole object leaves for its goal.</summary>
    public GoalFlightStart CreateWholeObjectFlight()
    {
        var sprite = (Skin is { flyToTargetOnComplete: true, completionSprite: { } own } ? own : Skin?.birdIdle)
            ?? Skin?.GetTargetIcon(Owner.Definition.mode) ?? WhiteSprite;
        return new GoalFlightStart(sprite, ViewObject.WorldPosition, new Vector2(GetScaleForLength(sprite, 0.88f * MathF.Min(SizeOnBoard.X, SizeOnBoard.Y))));
    }

    // ---- time

    public abstract bool Animate(float now, bool idleAllowed);

    /// <summary>The object has left the board; its picture may take a moment longer.</summary>
    /// <param name="fliesToGoal">It flies to its goal: nothing is left here.</param>
    public virtual void OnLeftBoard(float now, bool fliesToGoal)
    {
        LeaveBoardTime = now;
        Refresh();
        ViewObject.SetParent(Owner.BoardMechanics.Object);
        RestPosition = ViewObject.Position;
        if (fliesToGoal || !World.Current.WorldRenderer.CanDraw) ViewObject.Destroy();
    }

    /// <summary>Null while the object stands on the board.</summary>
    protected float? LeaveBoardTime { get; private set; }

    /// <summary>Where the object hangs in its parent when nothing moves it.</summary>
    protected Vector2 RestPosition { get; private set; }

    /// <summary>Breathes, is squashed by a hit, and shakes its head at one that doesn't count.</summary>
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
        ViewObject.Scale = new Vector2(1 - stretch / 2 + breathe, 1 + stretch + breathe);
        ViewObject.Position = RestPosition + new Vector2(GetRejectedHitShakeOffset(now), bob);
        ViewObject.Rotation = sway;
        return isIdle;
    }

    /// <summary>How far aside a refusal has moved it.</summary>
    protected float GetRejectedHitShakeOffset(float now) => now < rejectedHitShakeEndTime ? 0.025f * CellSize.X * MathF.Sin((rejectedHitShakeEndTime - now) * 110) : 0;

    /// <summary>Swells, rises and fades.</summary>
    /// <param name="setOpacity">Gives all that is seen this share of its opacity; null for what fades by itself.</param>
    protected void AnimateFadeOut(float now, float duration, Action<float>? setOpacity = null)
    {
        var progress = Math.Clamp((now - LeaveBoardTime!.Value) / duration, 0, 1);
        ViewObject.Scale = new Vector2(1 + 0.12f * MathF.Sin(MathF.PI * progress) - 0.35f * progress);
        ViewObject.Position = RestPosition + new Vector2(0, 0.16f * CellSize.Y * progress);
        setOpacity?.Invoke(1 - progress);
        if (progress >= 1) ViewObject.Destroy();
    }
}
