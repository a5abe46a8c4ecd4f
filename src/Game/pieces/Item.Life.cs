using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>How a piece comes from its pool, and goes back there to be used again as another one.</summary>
public partial class Item
{
    private PeriodicPieceChecker? periodicChecker;

    /// <summary>When the watch looks after it again.</summary>
    internal double nextCheckTime;

    protected Item()
    {
        fallMovement = new PieceFallMovement(this);
        destroyCoroutine = new ReusableCoroutine(this, DestroyCor);
        fadeCoroutine = new ReusableCoroutine(this, SmoothDestroyCor);
    }

    /// <summary>Once, when its pool makes it.</summary>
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
        spriteRenderers = [.. Object.GetAllInChildren<SpriteRenderer>()];
        mainRenderer = GetSpriteRenderer();
        itemAnimTransform = Object.Children.Count > 0 ? Object.Children[0] : Object;
        Object.Name = $"item {currentType} {Id}";
    }

    protected override void OnEnabled()
    {
        InitItem();
        if (currentType.IsBooster()) anim?.SetFlag(PieceAnimations.IdleAnimationName, true);
        if (currentType == ItemsTypes.INGREDIENT)
        {
            anim?.SetNumber(PieceAnimations.IngredientIdlePhaseParameterName, World.Current.EffectsRandom.NextFraction);
            anim?.SetFlag(PieceAnimations.IngredientIdleAnimationName, true);
        }
        periodicChecker = PeriodicPieceChecker.Current;
        periodicChecker.Add(this);
    }

    protected override void OnDisabled()
    {
        RainbowBearGroup = null;
        Juice24Generation++;
        RainbowBoosterSequence.ItemReset(this);
        periodicChecker?.Remove(this);
    }

    /// <summary>Called by the pool before the piece is used again.</summary>
    public void PrepareForPoolUse77()
    {
        LegacyCashRainbowCounted77 = DailyRainbowCounted78 = CashRainbowCounted = false;
        if (plusTimeObj.Exists() && plusTimeObj.Parent == itemAnimTransform) plusTimeObj.Destroy();
        plusTimeObj = null;
        // It may have been lifted in front of others, or gone while it was squashed.
        SetOrder(0);
        Object.Scale = new Vector2(PieceTemplates.PieceObjectScale);
    }

    /// <summary>As new: everything that a former use of the piece has left behind is cleared.</summary>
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
        anim?.ResetClipAndFlags();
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

    // ---- what it may bring along

    private const int AveragePiecesPerPlusFiveAtStart = 5, AveragePiecesPerPlusFiveInPlay = 30;

    /// <summary>In levels against the clock some plain pieces carry five seconds.</summary>
    public void CheckPlusFive()
    {
        var manager = LevelManager.THIS;
        var piecesPerPlusFive = manager.GameStatus == GameState.PrepareGame ? AveragePiecesPerPlusFiveAtStart : AveragePiecesPerPlusFiveInPlay;
        if (currentType != ItemsTypes.NONE || manager.levelData is not { limitType: LIMIT.TIME }) return;
        // An escape has a clock of its own, which nothing puts back.
        if (manager.chalesh_fararZur_Active) return;
        if (World.Current.GameplayRandom.NextInRange(0, piecesPerPlusFive) != 1 || field == null) return;
        if (field.GetItems().Count(static piece => piece.plusTimeObj.Exists()) >= SpawnAmount) return;
        plusTimeObj = itemAnimTransform.Add(PlusFiveBonus.Create(this));
    }
}
