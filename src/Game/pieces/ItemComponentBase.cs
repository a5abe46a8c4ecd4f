using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The common end of every piece's life.</summary>
public abstract class ItemComponentBase : Component
{
    /// <summary>So many pieces may still become special ones during win celebrations; after that they just burst.</summary>
    private const int MaxSpecialPiecesDuringWin = 4;

    private static readonly PerWorldValue<int> finishBonusCounter = new();

    /// <summary>Takes the piece from the board and gives it back to its pool, after it became what it was about to become.</summary>
    public void DestroyBehaviour()
    {
        if (Get<Item>() is not { } item || !Object.IsActiveInHierarchy) return;
        if (item.NextType == ItemsTypes.NONE) SafeCall.Run(ReturnToPool, item);
        else if (item.currentType != ItemsTypes.PACKAGE && item.falling) item.RunCoroutine(ReplaceWithNextTypeAfterLanding(item));
        else SafeCall.Run(ReplaceWithNextTypeAndRemove, item);
    }

    private static IEnumerator ReplaceWithNextTypeAfterLanding(Item item)
    {
        while (item.falling) yield return null;
        // A cover may have taken the hit meanwhile.
        if (item.destroying) ReplaceWithNextTypeAndRemove(item);
    }

    private static void ReplaceWithNextTypeAndRemove(Item item)
    {
        var state = LevelManager.THIS.GameStatus;
        if (state == GameState.Win || (state == GameState.PreWinAnimations && ++finishBonusCounter.Value > MaxSpecialPiecesDuringWin))
        {
            item.NextType = ItemsTypes.NONE;
        }
        else
        {
            item.ChangeType(dontDestroyForThisCombine: true, destroyBlock: false);
        }
        ReturnToPool(item);
    }

    private static void ReturnToPool(Item item)
    {
        if (item.dontDestroyOnThisMove || item.dontDestroyForThisCombine)
        {
            item.StopDestroy();
            return;
        }
        OnDestroyItem(item);
        ObjectPooler.Instance.PutBack(item.Object);
    }

    private static void OnDestroyItem(Item item)
    {
        var board = item.square?.field ?? item.field;
        item.square = item.previousSquare = null;
        item.tutorialItem = false;
        item.NextType = ItemsTypes.NONE;
        item.ResetAnimTransform();
        if (board.Exists()) item.LeaveBoard(board);
    }
}
