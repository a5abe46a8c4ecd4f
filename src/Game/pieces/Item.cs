using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>
/// A piece on a match-three board. This base class has the behaviour that all kinds of pieces share. Each of the files <c>Item.*.cs</c> contains one part, such
/// as dragging, falling or being destroyed. While a piece is falling or being destroyed, or will be soon, <see cref="IsBusy"/> is true and the turn can't end.
/// </summary>
public partial class Item : ItemComponentBase, ISquareItemCommon, IField, IColorChangable, IMarmaladeTargetable
{
    private const int NoCombinationId = -1;

    // ---- properties of its kind

    public ItemsTypes currentType { get; protected set; }

    /// <summary>True if the piece can be part of a match. If false, its colour is a unique number, so that it matches no other piece.</summary>
    public bool Combinable { get; private set; }

    /// <summary>False if swapping this piece with a special piece is only allowed when the swap makes a match.</summary>
    public bool CombinableWithBonus { get; private set; }

    /// <summary>True if a match next to the piece destroys it.</summary>
    public bool DestroyByNeighbour { get; private set; }

    /// <summary>True if hits and explosions can destroy the piece.</summary>
    public bool ActivateByExplosion { get; private set; }
    public int scoreForItem { get; init; } = 10;

    /// <summary>
    /// The maximum number of pieces of this kind on a board. For plain pieces, the maximum number that carry a badge with five extra seconds.
    /// </summary>
    public int SpawnAmount { get; private set; }

    // ---- position

    /// <summary>The cell of the piece. While the piece is falling, the cell that it is falling to.</summary>
    public Square? square;
    public Square? previousSquare;
    public FieldBoard? field;

    // ---- state

    /// <summary>True if another cell was assigned to the piece, but the fall to that cell hasn't started yet.</summary>
    public bool needFall;
    public bool falling;
    public bool destroying;

    /// <summary>True if an effect that is still running will destroy this piece.</summary>
    public bool destroyNext;
    private bool destroycoroutineStarted;
    public bool dontDestroyOnThisMove { get; init; }

    /// <summary>True for a new special piece while the match that created it is still being destroyed. The piece must survive that match.</summary>
    public bool dontDestroyForThisCombine { get; private set; }

    /// <summary>The special piece whose effect destroys this one. Null if a match or a booster destroys it.</summary>
    public Item? explodedItem { get; private set; }

    /// <summary>
    /// The colour that <see cref="explodedItem"/> had when it hit this piece. Stored separately, because that piece may have been reused from the pool since
    /// then.
    /// </summary>
    protected int? DestroyerColor { get; private set; }

    /// <summary>The kind that the piece changes into, for example when a match creates a special piece. NONE if no change is pending.</summary>
    public ItemsTypes NextType { get; set; }

    /// <summary>Set this to another kind to turn the piece into that kind. Checked periodically, and used by debug keys.</summary>
    public ItemsTypes debugType;
    public ItemForEditor? itemForEditor;

    // ---- links to running effects

    /// <summary>Changes each time the pooled piece is used again. <see cref="PieceHandle"/> compares this number.</summary>
    public int Juice24Generation;

    /// <summary>A reference for code that runs over several frames. It shows later whether the pooled piece has been used again since.</summary>
    public PieceHandle CurrentHandle => new(this, Juice24Generation);

    /// <summary>Not 0 while the piece is falling.</summary>
    public int fallingID;

    /// <summary>The number of the group in which the piece is destroyed, or the id of the special piece whose effect created it. -1 for none.</summary>
    public int combinationID = NoCombinationId;
    public RainbowBoosterAttempt? RainbowSequenceAttempt;
    public bool RainbowSequenceDispatched;
    public RainbowBearVolley? RainbowBearGroup;
    public SceneObject? marmaladeTarget;
    internal PieceSwap? exitSwapOwner73;

    /// <summary>The hit that destroys this piece. It also hits the cell in which the piece lies.</summary>
    public MechanicHit MechanicImpact;
    private MechanicHit mechanicPowerUpImpact;

    /// <summary>
    /// True while a tutorial shows a move with this piece. Also true for a piece that was hidden below an object on the board. At the start of a level, such
    /// pieces aren't replaced with special pieces.
    /// </summary>
    public bool tutorialItem;

    /// <summary>True if the player may start the move that the current tutorial shows with this piece. Other pieces are locked until then.</summary>
    public bool tutorialUsableItem;

    public bool globalExplEffect;

    /// <summary>The badge for five extra seconds that this piece carries. Null if there is none.</summary>
    public SceneObject? plusTimeObj;

    // ---- flags so that challenges count the piece only once

    public bool ChallengeProgressRecorded;
    public bool CashRainbowCounted;
    public bool CashComboCounted;
    public bool LegacyCashRainbowCounted77;
    public bool DailyRainbowCounted78;

    // ---- queries

    public int instanceID => Id;

    /// <summary>True while the piece is being swapped. No other swap can use it then, and it can't leave the board at an exit.</summary>
    public bool ExitSwapPending73 => exitSwapOwner73 != null;
    public Item? Juice24SwitchPartner => switchItem;
    public SceneObject? GetMarmaladeTarget { get => marmaladeTarget; set => marmaladeTarget = value; }
    public Item? GetItem => this;
    public FieldBoard? GetField() => field;

    /// <summary>True while the piece is falling or being destroyed, or will be soon. The turn doesn't end before that is over.</summary>
    public bool IsBusy => destroying || falling || needFall || destroyNext || fallingID != 0;

    internal bool IsOnJelly => square.NullIfDestroyed()?.type == SquareTypes.JellyBlock;

    public bool IsBottom() => square != null && square.IsCollectionExit69();
    public Item? GetLeftItem() => square?.GetNeighborLeft()?.Item;
    public Item? GetTopItem() => square?.GetNeighborTop()?.Item;

    public IItemInterface? GetTopItemInterface() => Get<IItemInterface>();
    public bool Explodable => GetTopItemInterface()?.IsExplodable ?? false;

    /// <summary>The piece that is on the board: this piece, or the one that this piece is a part of.</summary>
    private Item ParentItem => GetTopItemInterface()?.GetParentItem() ?? this;

    public RainbowBearVolley? GetRainbowBearGroup() => ParentItem.RainbowBearGroup;
    public MechanicHit GetMechanicImpact() => MechanicImpact;

    /// <summary>
    /// Returns the hit with which this special piece destroys others. It is the same for all of them, so that an object on the board counts the whole effect as
    /// a single hit.
    /// </summary>
    public MechanicHit GetMechanicPowerUpHit()
    {
        if (ParentItem is var rootItem && rootItem != this) return rootItem.GetMechanicPowerUpHit();
        if (RainbowBearGroup != null) return RainbowBearGroup.Hit;
        if (mechanicPowerUpImpact.EventId == 0) mechanicPowerUpImpact = MechanicHits.New(MechanicHitKind.PowerUp, color);
        return mechanicPowerUpImpact;
    }

    // ---- defaults that the kinds of pieces can override

    public virtual bool IsExplodable => ActivateByExplosion;

    public virtual Item GetParentItem() => this;

    /// <summary>
    /// Called when this piece is swapped with another one, to trigger the effect of the pair. The match itself is handled elsewhere. <paramref name="piece"/>
    /// is the one that was dragged.
    /// </summary>
    public virtual void Check(Item piece, Item swapPartner)
    {
    }

    /// <summary>Called when the piece has landed and its matches have been checked.</summary>
    public virtual void OnStopFall()
    {
    }
}
