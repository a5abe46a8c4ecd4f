using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>A piece on the board, with the behaviour that all kinds of pieces share. Each file <c>Item.*.cs</c> contains one part of this class.</summary>
public partial class Item : ItemComponentBase, ISquareItemCommon, IField, IColorChangable, IMarmaladeTargetable
{
    private const int NoCombinationId = -1;

    // ---- properties of its kind

    public ItemsTypes currentType { get; protected set; }

    /// <summary>True if the piece can be part of a match. If false, its colour is a unique number, so that it matches no other piece.</summary>
    public bool Combinable { get; private set; }

    /// <summary>True if this piece can be swapped with some special pieces even without a match, for example with a colour bomb.</summary>
    public bool CombinableWithBonus { get; private set; }

    /// <summary>True if a match next to the piece destroys it.</summary>
    public bool DestroyByNeighbour { get; private set; }

    /// <summary>True if hits and explosions can destroy the piece.</summary>
    public bool ActivateByExplosion { get; private set; }
    public int scoreForItem { get; init; } = 10;

    /// <summary>The maximum number of pieces of this kind on the board. Only fruits and plain pieces with a time bonus are limited.</summary>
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

    /// <summary>True for a short time after this special piece was created, so that the match or effect that created the piece doesn't destroy it.</summary>
    public bool dontDestroyForThisCombine { get; private set; }

    /// <summary>The special piece whose effect destroys this one. Null for matches, boosters and some effects of swaps.</summary>
    public Item? explodedItem { get; private set; }

    /// <summary>
    /// The colour of <see cref="explodedItem"/> when it hit this piece. Copied, because the game reuses destroyed pieces and gives them new colours.
    /// </summary>
    protected int? DestroyerColor { get; private set; }

    /// <summary>The kind that the piece changes into, for example when a match creates a special piece. NONE if no change is pending.</summary>
    public ItemsTypes NextType { get; set; }

    /// <summary>Setting this to another kind turns the piece into that kind at the next periodic check. Used by debug keys.</summary>
    public ItemsTypes debugType;
    public ItemForEditor? itemForEditor;

    // ---- links to running effects

    /// <summary>Changes each time the pooled piece is used again. <see cref="PieceHandle"/> compares this number.</summary>
    public int Juice24Generation;

    /// <summary>A reference that becomes invalid when the piece is removed or reused. For code that runs over several frames.</summary>
    public PieceHandle CurrentHandle => new(this, Juice24Generation);

    /// <summary>1 while the piece is falling, otherwise 0.</summary>
    public int fallingID;

    /// <summary>
    /// A number shared by pieces that are destroyed as one group. If a special piece's effect created this piece, the ID of that special piece instead.
    /// </summary>
    public int combinationID = NoCombinationId;
    public RainbowBoosterAttempt? RainbowSequenceAttempt;
    public bool RainbowSequenceDispatched;
    public RainbowBearVolley? RainbowBearGroup;
    public SceneObject? marmaladeTarget;
    internal PieceSwap? exitSwapOwner73;

    /// <summary>The hit that destroys this piece, or the last hit that the piece survived. The same hit also damages the cell of the piece.</summary>
    public MechanicHit MechanicImpact;
    private MechanicHit mechanicPowerUpImpact;

    /// <summary>
    /// True if the player may need this piece, for example for the move that a tutorial shows. Special pieces that the player gets at the start of a level
    /// don't replace this piece.
    /// </summary>
    public bool tutorialItem;

    /// <summary>True if the player may move this piece in the current tutorial. All other pieces are locked.</summary>
    public bool tutorialUsableItem;

    public bool globalExplEffect;

    /// <summary>The time bonus on this piece, shown as a badge. Destroying the piece gives the player five more seconds.</summary>
    public SceneObject? plusTimeObj;

    // ---- flags so that challenges count the piece only once

    public bool ChallengeProgressRecorded;
    public bool CashRainbowCounted;
    public bool CashComboCounted;
    public bool LegacyCashRainbowCounted77;
    public bool DailyRainbowCounted78;

    // ---- queries

    public int instanceID => Id;

    /// <summary>True during a swap. The piece then can't take part in another swap or leave the board.</summary>
    public bool ExitSwapPending73 => exitSwapOwner73 != null;
    public Item? Juice24SwitchPartner => switchItem;
    public SceneObject? GetMarmaladeTarget { get => marmaladeTarget; set => marmaladeTarget = value; }
    public Item? GetItem => this;
    public FieldBoard? GetField() => field;

    /// <summary>True if the piece is falling or being destroyed, or soon will be. The turn can't end while a piece is busy.</summary>
    public bool IsBusy => destroying || falling || needFall || destroyNext || fallingID != 0;

    internal bool IsOnJelly => square.NullIfDestroyed()?.type == SquareTypes.JellyBlock;

    public bool IsBottom() => square != null && square.IsCollectionExit69();
    public Item? GetLeftItem() => square?.GetNeighborLeft()?.Item;
    public Item? GetTopItem() => square?.GetNeighborTop()?.Item;

    public IItemInterface? GetTopItemInterface() => Get<IItemInterface>();
    public bool Explodable => GetTopItemInterface()?.IsExplodable ?? false;

    private Item ParentItem => GetTopItemInterface()?.GetParentItem() ?? this;

    public RainbowBearVolley? GetRainbowBearGroup() => ParentItem.RainbowBearGroup;
    public MechanicHit GetMechanicImpact() => MechanicImpact;

    /// <summary>Returns the same hit for the whole effect of this special piece, so that an object is damaged only once.</summary>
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

    /// <summary>Starts the effect, if any, of swapping this piece with its partner. Matches are handled elsewhere.</summary>
    /// <param name="piece">Always this piece itself.</param>
    public virtual void Check(Item piece, Item swapPartner)
    {
    }

    /// <summary>Called a moment after the piece has landed, if the piece is still at rest then.</summary>
    public virtual void OnStopFall()
    {
    }
}
