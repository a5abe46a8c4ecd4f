using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>
/// A piece on a board. What all kinds have in common lives here, split by job: the looks, the drag, the fall, the destruction,
/// the change into another kind, the way to the pool and back. A piece is busy while any of <see cref="destroying"/>, <see cref="falling"/>,
/// <see cref="needFall"/>, <see cref="destroyNext"/> or its fall's ownership is set, and a busy piece holds the turn.
/// </summary>
public partial class Item : ItemComponentBase, ISquareItemCommon, IField, IColorChangable, IMarmaladeTargetable
{
    private const int NoCombinationId = -1;

    // ---- how its kind behaves

    public ItemsTypes currentType { get; protected set; }

    /// <summary>Takes part in matches and pairs; a piece that doesn't has a colour of its own.</summary>
    public bool Combinable { get; private set; }

    /// <summary>A swap with a special piece sets the pair off.</summary>
    public bool CombinableWithBonus { get; private set; }

    /// <summary>Breaks when something beside it is matched.</summary>
    public bool DestroyByNeighbour { get; private set; }

    /// <summary>Hits and blasts destroy it.</summary>
    public bool ActivateByExplosion { get; private set; }
    public int scoreForItem { get; init; } = 10;

    /// <summary>How many of these a board may hold at once; of plain pieces: how many may carry a +5.</summary>
    public int SpawnAmount { get; private set; }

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
    private bool destroycoroutineStarted;
    public bool dontDestroyOnThisMove { get; init; }

    /// <summary>Just born from a match that it must survive.</summary>
    public bool dontDestroyForThisCombine { get; private set; }

    /// <summary>The special piece whose effect destroys this one.</summary>
    public Item? explodedItem { get; private set; }

    /// <summary>That piece's colour as it struck. Whoever asks later may find another piece in it.</summary>
    protected int? DestroyerColor { get; private set; }

    /// <summary>What it turns into when it is destroyed.</summary>
    public ItemsTypes NextType { get; set; }

    /// <summary>The kind asked for from outside; the piece turns into it when it differs from its own.</summary>
    public ItemsTypes debugType;
    public ItemForEditor? itemForEditor;

    // ---- who has to do with it

    /// <summary>Other for each use of a pooled piece.</summary>
    public int Juice24Generation;

    /// <summary>For work that spans frames: it tells later whether this is still the same piece.</summary>
    public PieceHandle CurrentHandle => new(this, Juice24Generation);

    /// <summary>Not 0 while a fall moves the piece.</summary>
    public int fallingID;

    /// <summary>What it belongs to: a match in destruction, or the special piece that made it; -1 for nothing.</summary>
    public int combinationID = NoCombinationId;
    public RainbowBoosterAttempt? RainbowSequenceAttempt;
    public bool RainbowSequenceDispatched;
    public RainbowBearVolley? RainbowBearGroup;
    public SceneObject? marmaladeTarget;
    internal PieceSwap? exitSwapOwner73;

    /// <summary>The hit that this piece's destruction carries to its cell.</summary>
    public MechanicHit MechanicImpact;
    private MechanicHit mechanicPowerUpImpact;

    /// <summary>A lesson is about it, or the level's maker has hidden it until now.</summary>
    public bool tutorialItem;

    /// <summary>The first touch of the running lesson may be on it.</summary>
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

    // ---- what others ask

    public int instanceID => Id;

    /// <summary>A swap owns the piece: no exit and no second swap may take it.</summary>
    public bool ExitSwapPending73 => exitSwapOwner73 != null;
    public Item? Juice24SwitchPartner => switchItem;
    public SceneObject? GetMarmaladeTarget { get => marmaladeTarget; set => marmaladeTarget = value; }
    public Item? GetItem => this;
    public FieldBoard? GetField() => field;

    /// <summary>On its way or about to vanish: the turn waits for it.</summary>
    public bool IsBusy => destroying || falling || needFall || destroyNext || fallingID != 0;

    internal bool IsOnJelly => square.NullIfDestroyed()?.type == SquareTypes.JellyBlock;

    public bool IsBottom() => square != null && square.IsCollectionExit69();
    public Item? GetLeftItem() => square?.GetNeighborLeft()?.Item;
    public Item? GetTopItem() => square?.GetNeighborTop()?.Item;

    public IItemInterface? GetTopItemInterface() => Get<IItemInterface>();
    public bool Explodable => GetTopItemInterface()?.IsExplodable ?? false;

    /// <summary>The piece that stands on the board: another one when this is only a part of it.</summary>
    private Item ParentItem => GetTopItemInterface()?.GetParentItem() ?? this;

    public RainbowBearVolley? GetRainbowBearGroup() => ParentItem.RainbowBearGroup;
    public MechanicHit GetMechanicImpact() => MechanicImpact;

    /// <summary>One event for all that this piece's effect destroys, the same for the rest of its life.</summary>
    public MechanicHit GetMechanicPowerUpHit()
    {
        if (ParentItem is var rootItem && rootItem != this) return rootItem.GetMechanicPowerUpHit();
        if (RainbowBearGroup != null) return RainbowBearGroup.Hit;
        if (mechanicPowerUpImpact.EventId == 0) mechanicPowerUpImpact = MechanicHits.New(MechanicHitKind.PowerUp, color);
        return mechanicPowerUpImpact;
    }

    // ---- what the kinds have in common, as far as they don't say otherwise

    public virtual bool IsExplodable => ActivateByExplosion;

    public virtual Item GetParentItem() => this;

    /// <summary>What a swap of this piece with another does besides the match; the dragged piece comes first.</summary>
    public virtual void Check(Item piece, Item swapPartner)
    {
    }

    /// <summary>The piece has landed and has looked for its matches.</summary>
    public virtual void OnStopFall()
    {
    }
}
