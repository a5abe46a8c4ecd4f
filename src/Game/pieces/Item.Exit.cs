using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Leaving the board at an exit.</summary>
public partial class Item
{
    /// <summary>Ingredients do, unless they have a way of their own.</summary>
    protected virtual bool CanLeaveAtExits => currentType == ItemsTypes.INGREDIENT;

    /// <summary>A claim ends with that use of the piece.</summary>
    private PieceHandle pieceClaimedForExit;

    public bool CanCollectAtExit69() =>
        LevelManager.THIS.Exists() && LevelManager.THIS.ExitCollectionAllowed69()
        && CanLeaveAtExits && IsActive
        && square is { Mechanic: null } cell && cell.field == LevelManager.THIS.field && cell.Item == this
        && exitSwapOwner73 == null && !IsBusy
        && cell.CanGoOut() && cell.IsCollectionExit69()
        && !pieceClaimedForExit.IsSamePieceInUse;

    public bool ClaimExit69()
    {
        if (!CanCollectAtExit69()) return false;
        pieceClaimedForExit = CurrentHandle;
        return true;
    }

    public void CancelExitClaim69(PieceHandle piece)
    {
        if (piece == pieceClaimedForExit) pieceClaimedForExit = default;
    }

    public void ReleaseCollectedExit69(Square exitCell, PieceHandle piece)
    {
        if (piece != pieceClaimedForExit || !piece.IsSamePieceInUse || square != exitCell || exitCell.Item != this)
        {
            throw new InvalidOperationException("Ingredient exit ownership changed before release.");
        }
        StopCoroutines();
        tutorialItem = false;
        square = previousSquare = null;
        NextType = ItemsTypes.NONE;
        ResetAnimTransform();
        exitCell.Item = null;
        ObjectPooler.Instance.PutBack(Object);
    }
}
