using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Handles the boosters that are chosen before a level, and those that are used during it.</summary>
public sealed partial class LevelManager
{
    // ---- boosters that are chosen before the level

    /// <summary>The number of special pieces that each chosen booster adds at the start of the level. 0 if the booster wasn't chosen.</summary>
    public int BoostColorfullBomb, BoostPackage, BoostStriped, BoostMarmalade;

    /// <summary>Sets how many special pieces a booster adds to the next board. 0 cancels the choice.</summary>
    public void SetPreLevelBooster(BoostType booster, int pieceCount)
    {
        if (booster == BoostType.Packages) BoostPackage = pieceCount;
        else if (booster == BoostType.Stripes) BoostStriped = pieceCount;
        else if (booster == BoostType.MulticolorCandy) BoostColorfullBomb = pieceCount;
        else if (booster == BoostType.Marmalade) BoostMarmalade = pieceCount;
    }

    /// <summary>
    /// Places the special pieces of the chosen boosters on the board. Each chosen booster is spent only once, even if it places several pieces.
    /// </summary>
    internal void SetPreBoosts()
    {
        PlacePreLevelBooster(ref BoostPackage, BoostType.Packages, static () => ItemsTypes.PACKAGE);
        PlacePreLevelBooster(ref BoostColorfullBomb, BoostType.MulticolorCandy, static () => ItemsTypes.MULTICOLOR);
        PlacePreLevelBooster(ref BoostStriped, BoostType.Stripes, PieceTypeExtensions.ChooseRandomStripedType);
        PlacePreLevelBooster(ref BoostMarmalade, BoostType.Marmalade, static () => ItemsTypes.MARMALADE);
    }

    private void PlacePreLevelBooster(ref int count, BoostType booster, Func<ItemsTypes> getPieceType)
    {
        if (count <= 0) return;
        Boosters.SpendBoost(booster);
        foreach (var piece in this.field!.GetRandomItems(count))
        {
            piece.NextType = getPieceType();
            piece.ChangeType(destroyBlock: false);
        }
        count = 0;
    }

    // ---- boosters that are used during play

    private const int ExtraMoves = 5, ExtraSeconds = 30;

    private IBoostIcon? activatedBoost;

    /// <summary>The booster buttons below the board.</summary>
    public List<IBoostIcon> InGameBoosts { get; } = [];

    /// <summary>
    /// The booster that the player has chosen but not used yet, or null. Setting this to null during play spends the booster, unless the level is already won.
    /// </summary>
    public IBoostIcon? ActivatedBoost
    {
        get => activatedBoost;
        set
        {
            if (activatedBoost != null && value == null)
            {
                if (GameStatus == GameState.Playing && !IsWon) Boosters.SpendBoost(activatedBoost.type);
                UnLockBoosts();
            }
            activatedBoost = value;
            if (value == null) return;
            LockBoosts();
            if (value.type is not (BoostType.ExtraMoves or BoostType.ExtraTime) || levelData == null) return;
            AddMovesOrSeconds(levelData.limitType == LIMIT.MOVES ? ExtraMoves : ExtraSeconds);
            ActivatedBoost = null;
        }
    }

    /// <summary>Cancels the chosen booster without spending it.</summary>
    public void DisarmActiveBooster()
    {
        activatedBoost = null;
        UnLockBoosts();
    }

    public bool IsFreeMoveBoosterArmed => activatedBoost is { type: BoostType.FreeMove };

    /// <summary>Locks the buttons of all boosters except the chosen one, because the player can choose only one at a time.</summary>
    public void LockBoosts()
    {
        foreach (var icon in InGameBoosts)
        {
            if (icon.type != activatedBoost?.type) icon.LockBoost();
        }
    }

    public void UnLockBoosts()
    {
        foreach (var icon in InGameBoosts) icon.UnLockBoost();
    }
}
