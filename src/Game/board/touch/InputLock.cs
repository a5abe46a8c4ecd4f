using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Touches wait while the board resolves. A block that nobody lifts lifts itself.</summary>
internal sealed class InputLock
{
    private const double MaxLockSeconds = 10;
    private const float AutoUnlockSeconds = 3;

    private readonly LevelManager manager;
    private readonly ReusableCoroutine autoUnlockCoroutine;
    private bool isLocked;
    private double lastChangeTime;

    /// <summary>The move for which it was put on.</summary>
    private int lockedMoveID;

    public InputLock(LevelManager manager)
    {
        this.manager = manager;
        autoUnlockCoroutine = new ReusableCoroutine(manager, ResetBlock);
    }

    public bool IsLocked
    {
        get
        {
            if (isLocked && lastChangeTime > 0 && manager.GameStatus == GameState.Playing && Now - lastChangeTime >= MaxLockSeconds) IsLocked = false;
            return isLocked;
        }
        set
        {
            if (!value) ClearSwappedItems();
            isLocked = value;
            lastChangeTime = Now;
            autoUnlockCoroutine.Stop();
            lockedMoveID = manager.moveID;
            if (value) autoUnlockCoroutine.Begin();
        }
    }

    private static double Now => World.Current.Clock.Time;

    /// <summary>Lifts the block when the same move still holds it after a while.</summary>
    private IEnumerable ResetBlock()
    {
        yield return Wait.Seconds(AutoUnlockSeconds);
        if (manager.moveID != lockedMoveID || !isLocked) yield break;
        isLocked = false;
        ClearSwappedItems();
    }

    private static void ClearSwappedItems() => Item.usedItem = Item.usedItemSecond = null;
}
