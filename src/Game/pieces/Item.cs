namespace Tarnvik.Pieces;

/// <summary>
/// A piece on a board. What all kinds have in common lives here, split by job: the swap, the fall, the destruction,
/// the change into another kind. A piece is busy while any of <see cref="destroying"/>, <see cref="falling"/>,
/// <see cref="needFall"/>, <see cref="destroyNext"/> or its fall's ownership is set, and a busy piece holds the turn.
/// </summary>
public partial class Item : ItemComponentBase, ISquareItemCommon, IField, IColorChangable, IMarmaladeTargetable
{
    private const int NoCombination = -1;

    // ---- how its kind behaves

    public ItemsTypes currentType;

    /// <summary>Takes part in matches and pairs; a piece that doesn't has a colour of its own.</summary>
    public bool Combinable;

    /// <summary>A swap with a special piece sets the pair off.</summary>
    public bool CombinableWithBonus;

    /// <summary>Breaks when something beside it is matched.</summary>
    public bool DestroyByNeighbour;
    public int scoreForItem = 10;
    public SpawnAmountObj? SpawnAmount;

    // ---- where it is

    /// <summary>The cell it belongs to; while it falls, the one it falls to.</summary>
    public Square? square;
    public Square? previousSquare;
    public FieldBoard? field;

    // ---- what it is about to do

    /// <summary>Moved to another cell, but not fallen there yet.</summary>
    public bool needFall;
    public bool falling;
    public bool destroying;

    /// <summary>Marked for destruction by an effect that is still running.</summary>
    public bool destroyNext;
    public bool destroycoroutineStarted;
    public bool dontDestroyOnThisMove;

    /// <summary>Just born from a match that it must survive.</summary>
    public bool dontDestroyForThisCombine;

    /// <summary>The special piece whose effect destroys this one.</summary>
    public Item? explodedItem;
    public ItemsTypes nextType;

    /// <summary>The kind asked for from outside; the piece turns into it when it differs from its own.</summary>
    public ItemsTypes debugType;
    public ItemForEditor? itemForEditor;

    // ---- who has to do with it

    /// <summary>Other for each use of a pooled piece: work that spans frames compares it and drops what is stale.</summary>
    public int Juice24Generation;
    public uint fallRevision39;
    public int fallingID;

    /// <summary>What it belongs to: a match in destruction, or the special piece that made it; -1 for nothing.</summary>
    public int combinationID = NoCombination;
    public RainbowBoosterAttempt? RainbowSequenceAttempt;
    public bool RainbowSequenceDispatched;
    public RainbowBearVolley? RainbowBearGroup;
    public SceneObject? marmaladeTarget;
    public object? exitSwapOwner73;

    /// <summary>The hit that this piece's destruction carries to its cell.</summary>
    public MechanicHit MechanicImpact;

    public bool tutorialItem;
    public bool tutorialUsableItem;
    public bool globalExplEffect;

    /// <summary>The +5 badge it carries.</summary>
    public SceneObject? plusTimeObj;

    // ---- counted once by the challenges

    public bool ChallengeProgressRecorded;
    public bool CashRainbowCounted;
    public bool CashComboCounted;
    public bool LegacyCashRainbowCounted77;
    public bool DailyRainbowCounted78;

    // ---- its picture

    public Animator? anim;
    public SpriteRenderer? mainRenderer;
    public IColorableComponent? colorableComponent;

    /// <summary>The node that animations move.</summary>
    public SceneObject itemAnimTransform = null!;

    public int instanceID => Id;
    public int COLOR { get; private set; }

    public int color
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    public ItemsTypes NextType
    {
        get => nextType;
        set => nextType = value;
    }

    /// <summary>Still above the board: drawn only where the board is.</summary>
    public bool JustCreatedItem
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    /// <summary>A swap owns the piece: no exit and no second swap may take it.</summary>
    public bool ExitSwapPending73 => exitSwapOwner73 != null;
    public Item? Juice24SwitchPartner => switchItem;
    public SceneObject? GetMarmaladeTarget { get => marmaladeTarget; set => marmaladeTarget = value; }
    public Item? GetItem => this;
    public FieldBoard? GetField() => field;

    /// <summary>Hits and blasts destroy it.</summary>
    public bool Explodable => throw new NotImplementedException();
    public IItemInterface? GetTopItemInterface() => throw new NotImplementedException();
    public SpriteRenderer[] GetSpriteRenderers() => throw new NotImplementedException();
    public SpriteRenderer? GetSpriteRenderer() => throw new NotImplementedException();
    public Sprite? GetSprite() => throw new NotImplementedException();
    public bool IsBottom() => throw new NotImplementedException();
    public Item? GetLeftItem() => throw new NotImplementedException();
    public Item? GetTopItem() => throw new NotImplementedException();
    public RainbowBearVolley? GetRainbowBearGroup() => throw new NotImplementedException();
    public MechanicHit GetMechanicImpact() => MechanicImpact;

    /// <summary>One event for all that this piece's effect destroys, the same for the rest of its life.</summary>
    public MechanicHit GetMechanicPowerUpHit() => throw new NotImplementedException();

    public virtual void OnColorChanged(int color) => COLOR = color;
    public void Hide(bool hide) => Object.Active = !hide;
    public void HideSprites(bool hide) => throw new NotImplementedException();
    public void ResetAnimTransform() => throw new NotImplementedException();
    public void PrepareForPoolUse77() => throw new NotImplementedException();
    public void SetAppeared() => throw new NotImplementedException();
    public void SetDissapeared() => SmoothDestroy();
    public virtual void InitItem() => throw new NotImplementedException();

    /// <summary>What a swap of this piece with another does besides the match; the dragged piece comes first.</summary>
    public virtual void Check(Item item1, Item item2)
    {
    }

    /// <summary>The piece has landed and found its matches.</summary>
    public virtual void OnStopFall()
    {
    }

    // ---- colours and extras

    public void GenColor(IColorGenerator generator) => throw new NotImplementedException();
    public void CheckPlusFive() => throw new NotImplementedException();
}

/// <summary>The most of a kind that a board may hold at once.</summary>
public sealed class SpawnAmountObj(int amount)
{
    public int SpawnAmount { get; } = amount;
}
