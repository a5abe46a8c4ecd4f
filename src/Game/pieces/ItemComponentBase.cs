using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Base class of all pieces. Removes a piece from the board after it was destroyed, and returns it to its pool.</summary>
public abstract class ItemComponentBase : Component
{
    /// <summary>
    /// Limits the special pieces that matches create while a win is celebrated, so that the celebration ends. The count continues across levels until the app
    /// restarts.
    /// </summary>
    private const int MaxSpecialPiecesDuringWin = 4;

    private static readonly PerWorldValue<int> finishBonusCounter = new();

    /// <summary>Removes this piece from the board. If its <see cref="Item.NextType"/> is set, a new piece of that kind takes its place.</summary>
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
        // The destruction may have been cancelled while the piece was falling.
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
