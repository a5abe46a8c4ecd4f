using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The boosters that are taken into a level, and those that are armed during it.</summary>
public sealed partial class LevelManager
{
    // ---- chosen before the level

    /// <summary>Pre-level boosters to place at the start of the level.</summary>
    public int BoostColorfullBomb, BoostPackage, BoostStriped, BoostMarmalade;

    /// <summary>So many pieces of this booster will stand on the next board; 0 takes the choice back.</summary>
    public void SetPreLevelBooster(BoostType booster, int pieceCount)
    {
        if (booster == BoostType.Packages) BoostPackage = pieceCount;
        else if (booster == BoostType.Stripes) BoostStriped = pieceCount;
        else if (booster == BoostType.MulticolorCandy) BoostColorfullBomb = pieceCount;
        else if (booster == BoostType.Marmalade) BoostMarmalade = pieceCount;
    }

    /// <summary>The boosters chosen before the level: one of a kind is paid, whatever the number of pieces.</summary>
    internal void SetPreBoosts()
    {
        PlacePreLevelBooster(ref BoostPackage, BoostType.Packages, static () => ItemsTypes.PACKAGE);
        PlacePreLevelBooster(ref BoostColorfullBomb, BoostType.MulticolorCandy, static () => ItemsTypes.MULTICOLOR);
        PlacePreLevelBooster(ref BoostStriped, BoostType.Stripes, ItemsTypesExtensions.ChooseRandomStripedType);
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

    // ---- used during play

    private const int ExtraMoves = 5, ExtraSeconds = 30;

    private IBoostIcon? activatedBoost;

    /// <summary>The booster buttons beside the board.</summary>
    public List<IBoostIcon> InGameBoosts { get; } = [];

    /// <summary>The booster that waits for its tap or move. Disarming it in play spends it.</summary>
    public IBoostIcon? ActivatedBoost
    {
        get => activatedBoost;
        set
        {
            if (activatedBoost != null && value == null)
            {
                if (GameStatus == GameState.Playing) Boosters.SpendBoost(activatedBoost.type);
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

    /// <summary>The player thinks better of it: nothing was used, nothing is spent.</summary>
    public void DisarmActiveBooster()
    {
        activatedBoost = null;
        UnLockBoosts();
    }

    public bool IsFreeMoveBoosterArmed => activatedBoost is { type: BoostType.FreeMove };

    /// <summary>While one is armed the others can't be.</summary>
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
