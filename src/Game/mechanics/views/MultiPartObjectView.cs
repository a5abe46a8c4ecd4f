namespace Tarnvik.Mechanics;

/// <summary>Draws an object as one body with additional parts, such as lamps, badges or a lid.</summary>
internal sealed class MultiPartObjectView : BoardObjectView
{
    private const float MaxSecondsUntilDamageShown = 0.15f;

    private readonly SpriteRenderer bodyRenderer;
    private readonly List<BoardObjectPartView> parts = [];

    /// <summary>The sprite from before the last hit. It stays visible until <see cref="damageRevealAt"/>.</summary>
    private Sprite? bodySpriteBeforeHit;
    private float damageRevealAt;

    /// <summary>True if the last hit has broken the body, or the last item on it, into fragments. The body then fades out faster.</summary>
    private bool isBodyBroken;

    public MultiPartObjectView(MechanicInstance owner) : base(owner)
    {
        bodyRenderer = AddSprite(RootObject, null, name: "Body");
        if (Mode == MechanicMode.CagedFalling && Skin is { renderTargetUnderCover: true }) parts.Add(new CagedAnimalView(this));
        if (Mode is MechanicMode.CyclingLamps or MechanicMode.ColorCollection or MechanicMode.ColorRescue)
            parts.Add(AttachedItemsPart = new AttachedItemsView(this));
        if (Mode == MechanicMode.Container) parts.Add(ContainerContentsPart = new ContainerContentsView(this));
        if (Mode == MechanicMode.Layers && Skin is { directionalPieceSprite: { } piece }) parts.Add(RemovablePiecesPart = new RemovablePiecesView(this, piece));
        if (Mode == MechanicMode.Sequence && Skin is { drawOrderContents: true }) parts.Add(RequiredCandySequencePart = new RequiredCandySequenceView(this));
        else if (Mode is MechanicMode.Sequence or MechanicMode.ColorLock) parts.Add(new RequiredColorBadge(this));
        if (Mode is MechanicMode.Sequence or MechanicMode.CyclingLamps) parts.Add(new NextColorBadge(this));
    }

    private MechanicMode Mode => Owner.Definition.mode;
    private AttachedItemsView? AttachedItemsPart { get; }
    private ContainerContentsView? ContainerContentsPart { get; }
    private RemovablePiecesView? RemovablePiecesPart { get; }
    private RequiredCandySequenceView? RequiredCandySequencePart { get; }

    // ---- used by the parts

    public new MechanicInstance Owner => base.Owner;
    public new Vector2 CellSize => base.CellSize;
    public new float IdleAnimationPhase => base.IdleAnimationPhase;

    /// <summary>The size of the object's main sprite on the board. The positions of smaller parts, such as lamps, are fractions of this size.</summary>
    public Vector2 BodySize { get; private set; }

    public Color BodyColor => bodyRenderer.Color;

    public Vector2 GetCellOffsetFromCenter(int cellIndex) => GetCellPosition(cellIndex) - CenterPosition;

    // ---- drawing

    public override void Refresh()
    {
        var sprite = World.Current.Clock.GameTime < damageRevealAt && !State.IsComplete ? bodySpriteBeforeHit : GetBodySpriteForProgress(State.Progress);
        bodyRenderer.Sprite = sprite;
        bodyRenderer.Color = Tint;
        if (!State.IsOpen && Skin?.closedSprite == null) bodyRenderer.Color *= new Color(0.55f, 0.55f, 0.55f);

        // The size of a cage always comes from its first sprite, so that it stays the same when the sprite changes.
        var spriteSize = (Mode == MechanicMode.CagedFalling ? Skin?.progressSprites.FirstOrDefault() : null)?.WorldSize ?? sprite?.WorldSize ?? Vector2.One;
        var scale = SizeOnBoard / Vector2.Max(spriteSize, new Vector2(0.01f));
        if (Owner.Size == (1, 1)) scale = new Vector2(MathF.Min(scale.X, scale.Y));
        bodyRenderer.Object.Scale = scale;
        BodySize = spriteSize * scale;
        bodyRenderer.Enabled = !(State.HasCover && Skin is { coverIncludesBody: true });
        foreach (var part in parts) part.Refresh();
    }

    private Sprite? GetBodySpriteForProgress(int completedSteps)
    {
        if (Skin == null) return WhiteSprite;
        if (Mode == MechanicMode.Mailbox) return State.IsComplete ? Skin.closedSprite : Skin.GetSprite(0, 1, isOpen: true);
        if (AttachedItemsPart != null) return Skin.GetSprite(0, 1, isOpen: true);
        if (ContainerContentsPart != null) return Skin.containerOpen;
        if (State.RequiresPowerUp && Skin.closedSprite != null) return Skin.closedSprite;
        // Normally, the body's sprite shows the object's progress. If other parts, such as removable pieces, already show the progress, keep the body's first
        // sprite.
        return Skin.GetSprite(RequiredCandySequencePart != null || RemovablePiecesPart != null ? 0 : completedSteps, State.TotalSteps, State.IsOpen);
    }

    // ---- hits

    public override BreakEffectInfo CreateBreakEffectInfo(in BoardObjectHitOutcome outcome)
    {
        var slot = State.LastCollectedSlot >= 0 ? State.LastCollectedSlot : outcome.ProgressBefore;
        if (AttachedItemsPart != null && AttachedItemsPart.GetItemRenderer(slot) is { } lamp)
        {
            return CreateBreakEffectForCell(outcome, State.LastCollectedSlot >= 0 ? lamp.Sprite : null, lamp.Object.WorldPosition);
        }
        if (RemovablePiecesPart != null)
            return CreateBreakEffectForCell(
                outcome, Owner.RemovablePieces!.LastRemoved ? Skin!.directionalPieceSprite : null, GetCellPosition(outcome.RemovedPieceCellIndex));
        return new BreakEffectInfo(Skin, outcome.Hit.EventId, outcome.IsCompleted, GetBrokenSurfaceSprite(outcome), RootObject.WorldPosition, Owner.Size);
    }

    private BreakEffectInfo CreateBreakEffectForCell(in BoardObjectHitOutcome outcome, Sprite? surfaceSprite, Vector2 position) =>
        new(Skin, outcome.Hit.EventId, outcome.IsCompleted, surfaceSprite, position, (1, 1));

    private Sprite? GetBrokenSurfaceSprite(in BoardObjectHitOutcome outcome)
    {
        if (Mode == MechanicMode.Layers && Skin is { layerBreakSprites: { Length: > 0 } layers })
            return layers[Math.Clamp(outcome.ProgressBefore + Skin.progressSprites.Length - State.TotalSteps, 0, layers.Length - 1)];
        var isBodyBroken = outcome.IsCompleted && !Owner.Definition.fallsAfterRelease && Skin is not { animateIdle: true }
            && Mode is MechanicMode.Layers or MechanicMode.ColorLock or MechanicMode.FocusCluster;
        return isBodyBroken ? bodyRenderer.Sprite : null;
    }

    public override void OnHitAccepted(in BoardObjectHitOutcome outcome, float now)
    {
        base.OnHitAccepted(outcome, now);
        isBodyBroken = outcome.IsCompleted && RemovablePiecesPart == null && CreateBreakEffectInfo(outcome).SurfaceSprite != null;
        if (outcome.IsCoverRemoved) ContainerContentsPart!.StartOpeningLid(now);
        if (Mode == MechanicMode.ColorRescue && State.LastCollectedSlot >= 0) StartFoodBite(AttachedItemsPart!.GetItemRenderer(State.LastCollectedSlot)!, now);
        if (Mode != MechanicMode.Layers || outcome.IsCompleted || Skin is not { damageRevealDelay: > 0 }) return;
        bodySpriteBeforeHit = GetBodySpriteForProgress(outcome.ProgressBefore);
        damageRevealAt = now + MathF.Min(Skin.damageRevealDelay, MaxSecondsUntilDamageShown);
    }

    public override SpriteFlyingToGoal? CreateItemFlightToGoal(int itemIndex) => ContainerContentsPart?.CreateItemFlightToGoal(itemIndex);

    // ---- eating

    private const float AnimalEatingSeconds = 0.34f;
    private const float FoodFlightToAnimalSeconds = 0.28f;
    private const float AnimalBlinkIntervalSeconds = 3.7f;
    private const float AnimalEyesClosedSeconds = 0.13f;

    private float feedingUntil;

    /// <summary>
    /// Shows how food flies from a bowl to the animal's mouth. The food is a child of the board, so it stays visible if the animal disappears.
    /// </summary>
    private void StartFoodBite(SpriteRenderer bowlRenderer, float now)
    {
        feedingUntil = now + AnimalEatingSeconds;
        if (!World.Current.WorldRenderer.CanShowVisualEffects) return;
        var foodObject = AddSprite(Owner.BoardMechanics.Object, bowlRenderer.Sprite, 4, "Food hop to mouth").Object;
        var startPosition = bowlRenderer.Object.WorldPosition;
        var scale = bowlRenderer.Object.WorldScale;
        var mouthPosition = RootObject.WorldPosition + new Vector2(0.24f, 0.12f) * SizeOnBoard.X;
        World.Current.Tweens.Start(FoodFlightToAnimalSeconds, UpdateFlyingFood, foodObject).OnCompleted(foodObject.Destroy);
        // Set the start position now, because a frame can be drawn before the first update of the animation.
        UpdateFlyingFood(0);

        void UpdateFlyingFood(float progress)
        {
            foodObject.WorldPosition = Vector2.Lerp(startPosition, mouthPosition, progress)
                + new Vector2(0, 0.1f * SizeOnBoard.X * MathF.Sin(MathF.PI * progress));
            foodObject.Scale = scale * (1 - 0.85f * progress);
        }
    }

    private void UpdateAnimalFace(float now, bool isIdle)
    {
        if (Mode != MechanicMode.ColorRescue || Skin is not { closedSprite: { } eyesClosedSprite }) return;
        bodyRenderer.Sprite = now < feedingUntil && Skin.feedingSprite != null ? Skin.feedingSprite
            : isIdle && (IdleAnimationPhase + now) % AnimalBlinkIntervalSeconds < AnimalEyesClosedSeconds ? eyesClosedSprite
            : Skin.GetSprite(0, 1, isOpen: true);
    }

    // ---- animation

    public override bool Animate(float now, bool idleAllowed)
    {
        if (bodySpriteBeforeHit != null && now >= damageRevealAt)
        {
            bodySpriteBeforeHit = null;
            if (RemovalTime == null) Refresh();
        }
        foreach (var part in parts) part.Animate(now, idleAllowed);
        if (RemovalTime == null)
        {
            // A completed object that stays on the board, such as an empty mailbox, isn't animated.
            if (State.IsComplete) return false;
            var isIdle = ApplyIdleAndHitMotion(now, idleAllowed);
            UpdateAnimalFace(now, isIdle);
            return isIdle;
        }
        AnimateFadeOut(now, isBodyBroken ? 0.1f : ObjectFadeOutSeconds, alpha =>
        {
            bodyRenderer.Color = Tint.WithAlpha(Tint.A * alpha);
            foreach (var part in parts) part.SetOpacity(alpha);
        });
        return false;
    }

    public override void OnRemovedFromBoard(float now, bool fliesToGoal)
    {
        base.OnRemovedFromBoard(now, fliesToGoal);
        if (Skin?.completionSprite is { } completionSprite) bodyRenderer.Sprite = completionSprite;
    }
}
