using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Leaving the board at an exit.</summary>
public partial class Item
{
    /// <summary>Ingredients do, unless they have a way of their own.</summary>
    protected virtual bool LeavesAtExits => currentType == ItemsTypes.INGREDIENT;

    /// <summary>A claim ends with that use of the piece.</summary>
    private PieceHandle exitClaim;

    public bool CanCollectAtExit69() =>
        LevelManager.THIS.Exists() && LevelManager.THIS.ExitCollectionAllowed69()
        && LeavesAtExits && IsActive
        && square is { Mechanic: null } cell && cell.field == LevelManager.THIS.field && cell.Item == this
        && exitSwapOwner73 == null && !IsBusy
        && cell.CanGoOut() && cell.IsCollectionExit69()
        && !exitClaim.IsValid;

    public bool ClaimExit69()
    {
        if (!CanCollectAtExit69()) return false;
        exitClaim = Handle;
        return true;
    }

    public void CancelExitClaim69(PieceHandle piece)
    {
        if (piece == exitClaim) exitClaim = default;
    }

    public void ReleaseCollectedExit69(Square owner, PieceHandle piece)
    {
        if (piece != exitClaim || !piece.IsValid || square != owner || owner.Item != this)
        {
            throw new InvalidOperationException("Ingredient exit ownership changed before release.");
        }
        StopCoroutines();
        tutorialItem = false;
        square = previousSquare = null;
        NextType = ItemsTypes.NONE;
        ResetAnimTransform();
        owner.Item = null;
        ObjectPooler.Instance.PutBack(Object);
    }
}
