using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>This part of the class prepares pieces for use. Removed pieces are reused later, so <see cref="InitItem"/> must reset their state.</summary>
public partial class Item
{
    private PieceUpdateScheduler? periodicUpdater;

    /// <summary>The game time at which <see cref="PieceUpdateScheduler"/> checks this piece next.</summary>
    internal double nextUpdateTime;

    protected Item()
    {
        fallMovement = new PieceFallMovement(this);
        destroyCoroutine = new ReusableCoroutine(this, DestroyCor);
        fadeCoroutine = new ReusableCoroutine(this, SmoothDestroyCor);
    }

    /// <summary>Copies the properties of this kind of piece from its template. Called only once, when the pool creates the piece.</summary>
    internal void ApplyTemplate(PieceTemplate template)
    {
        currentType = debugType = template.PieceType;
        Combinable = template.Combinable;
        CombinableWithBonus = template.CombinableWithBonus;
        ActivateByExplosion = template.ActivateByExplosion;
        DestroyByNeighbour = template.DestroyByNeighbour;
        SpawnAmount = template.MaxPiecesOnBoard;
    }

    protected override void OnCreated()
    {
        colorableComponent = Get<IColorableComponent>();
        anim = Get<Animator>();
        if (anim != null) anim.OnClipEvent = OnAnimationEvent;
        spriteRenderers = [.. Object.GetAllComponents<SpriteRenderer>()];
        mainRenderer = GetSpriteRenderer();
        itemAnimTransform = Object.Children.Count > 0 ? Object.Children[0] : Object;
        Object.Name = $"item {currentType} {Id}";
    }

    protected override void OnEnabled()
    {
        InitItem();
        if (currentType.IsBooster()) anim?.SetIdleClipEnabled(PieceAnimations.IdleAnimationName, true);
        if (currentType == ItemsTypes.INGREDIENT)
        {
            anim?.SetParameter(PieceAnimations.IngredientSwayPhaseParameter, World.Current.EffectsRandom.NextFraction);
            anim?.SetIdleClipEnabled(PieceAnimations.IngredientSwayAnimationName, true);
        }
        periodicUpdater = PieceUpdateScheduler.Current;
        periodicUpdater.Add(this);
    }

    protected override void OnDisabled()
    {
        RainbowBearGroup = null;
        Juice24Generation++;
        RainbowBoosterSequence.ItemReset(this);
        periodicUpdater?.Remove(this);
    }

    public void PrepareForPoolUse77()
    {
        LegacyCashRainbowCounted77 = DailyRainbowCounted78 = CashRainbowCounted = false;
        if (plusTimeObj.Exists() && plusTimeObj.Parent == itemAnimTransform) plusTimeObj.Destroy();
        plusTimeObj = null;
        // Reset the drawing order, scale and rotation, because the piece may have been removed during a drag or an animation.
        SetOrder(0);
        Object.Scale = new Vector2(PieceCatalog.PieceObjectScale);
        Object.Rotation = 0;
    }

    /// <summary>Resets this piece when it is used again. <see cref="PrepareForPoolUse77"/> has already reset the scale, rotation and drawing order.</summary>
    public virtual void InitItem()
    {
        Juice24Generation++;
        RainbowBoosterSequence.ItemReset(this);
        exitSwapOwner73 = null;
        MechanicImpact = mechanicPowerUpImpact = default;
        NextType = ItemsTypes.NONE;
        RainbowBearGroup = null;
        ChallengeProgressRecorded = CashComboCounted = false;
        cellsLeftBySliding.Clear();
        if (!Object.IsActiveInHierarchy) return;

        if (anim != null) anim.Enabled = true;
        anim?.StopClipsAndResetPose();
        HideSprites(false);
        ResetAnimTransform();
        destroycoroutineStarted = destroying = destroyNext = globalExplEffect = false;
        falling = false;
        fallingID = 0;
        tutorialItem = tutorialUsableItem = dragThis = false;
        previousSquare = null;
        marmaladeTarget = null;
        explodedItem = null;
        DestroyerColor = null;
        switchItem = null;
        deltaPos = Vector2.Zero;
        debugType = currentType;
        dontDestroyForThisCombine = false;
        combinationID = NoCombinationId;
    }

    // ---- extra seconds on a piece

    private const int AveragePiecesPerPlusFiveAtStart = 5, AveragePiecesPerPlusFiveInPlay = 30;

    /// <summary>
    /// In levels with a time limit, decides at random whether this piece gets a badge. Only plain pieces can have one. Destroying a piece with a badge gives
    /// five more seconds.
    /// </summary>
    public void CheckPlusFive()
    {
        var manager = LevelManager.THIS;
        var piecesPerPlusFive = manager.GameStatus == GameState.PrepareGame ? AveragePiecesPerPlusFiveAtStart : AveragePiecesPerPlusFiveInPlay;
        if (currentType != ItemsTypes.NONE || manager.levelData is not { limitType: LIMIT.TIME }) return;
        // An escape (a timed level with rising syrup) has its own clock, to which no seconds can be added.
        if (manager.chalesh_fararZur_Active) return;
        if (World.Current.GameplayRandom.NextInRange(0, piecesPerPlusFive) != 1 || field == null) return;
        if (field.GetItems().Count(static piece => piece.plusTimeObj.Exists()) >= SpawnAmount) return;
        plusTimeObj = itemAnimTransform.Add(PlusFiveBonus.Create(this));
    }
}
