using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Lets fruits leave the board at an exit, which counts for the level's goal.</summary>
public partial class Item
{
    /// <summary>True for fruits. False for birds, which fly off instead.</summary>
    protected virtual bool CanLeaveAtExits => currentType == ItemsTypes.INGREDIENT;

    /// <summary>Set while the piece is being collected at an exit, so that it is collected only once.</summary>
    private PieceHandle pieceClaimedForExit;

    public bool CanCollectAtExit69() =>
        LevelManager.THIS.Exists() && LevelManager.THIS.ExitCollectionAllowed69()
        && CanLeaveAtExits && IsActive
        && square is { Mechanic: null } cell && cell.field == LevelManager.THIS.field && cell.Item == this
        && exitSwapOwner73 == null && !IsBusy
        && cell.CanGoOut() && cell.IsCollectionExit69()
        && !pieceClaimedForExit.IsStillValid;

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
        if (piece != pieceClaimedForExit || !piece.IsStillValid || square != exitCell || exitCell.Item != this)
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
