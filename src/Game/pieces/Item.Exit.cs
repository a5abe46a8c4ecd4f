using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Leaving the board at an exit.</summary>
public partial class Item
{
    /// <summary>Ingredients do, unless they have a way of their own.</summary>
    protected virtual bool LeavesAtExits => currentType == ItemsTypes.INGREDIENT;

    /// <summary>The generation in which it was claimed: a claim ends with that use of the piece.</summary>
    private int? claimedIn;

    public bool CanCollectAtExit69() =>
        LevelManager.THIS.Exists() && LevelManager.THIS.ExitCollectionAllowed69()
        && LeavesAtExits && IsActive
        && square is { Mechanic: null } cell && cell.field == LevelManager.THIS.field && cell.Item == this
        && exitSwapOwner73 == null && !IsBusy
        && cell.CanGoOut() && cell.IsCollectionExit69()
        && claimedIn != Juice24Generation;

    public bool ClaimExit69()
    {
        if (!CanCollectAtExit69()) return false;
        claimedIn = Juice24Generation;
        return true;
    }

    public void CancelExitClaim69(int generation)
    {
        if (generation == Juice24Generation && generation == claimedIn) claimedIn = null;
    }

    public void ReleaseCollectedExit69(Square owner, int generation)
    {
        if (generation != Juice24Generation || generation != claimedIn || square != owner || owner.Item != this)
        {
            throw new InvalidOperationException("Ingredient exit ownership changed before release.");
        }
        StopAll();
        tutorialItem = false;
        square = previousSquare = null;
        NextType = ItemsTypes.NONE;
        ResetAnimTransform();
        owner.Item = null;
        ObjectPooler.Instance.PutBack(Object);
    }
}
