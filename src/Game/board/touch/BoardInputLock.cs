/*
 * Holds the lock on new moves and offers two ways out if nobody releases it. Locking starts a
 * coroutine that unlocks after 3 seconds if moveID is still the same. Reading IsLocked also
 * unlocks, once 10 seconds have passed in the Playing state. Each way out clears the pair of
 * swapped items.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Blocks new moves while the last move is being processed. If an error prevents the unlocking, the board unlocks itself after a few seconds.
/// </summary>
internal sealed class BoardInputLock
{
    private const double MaxLockSeconds = 10;
    private const float SecondsUntilAutoUnlock = 3;

    private readonly LevelManager manager;
    private readonly ReusableCoroutine autoUnlockCoroutine;
    private bool isLocked;
    private double lastLockChangeTime;
    private int moveIDWhenLocked;

    public BoardInputLock(LevelManager manager)
    {
        this.manager = manager;
        autoUnlockCoroutine = new ReusableCoroutine(manager, ResetBlock);
    }

    public bool IsLocked
    {
        get
        {
            // Suppose the lock was set at 20 and the coroutine left it alone: a read at 29 returns
            // true, a read at 30 unlocks and returns false.
            if (isLocked && lastLockChangeTime > 0 && manager.GameStatus == GameState.Playing && Now - lastLockChangeTime >= MaxLockSeconds)
                IsLocked = false;
            return isLocked;
        }
        set
        {
            if (!value) ClearActiveSwap();
            isLocked = value;
            lastLockChangeTime = Now;
            autoUnlockCoroutine.StopAllRuns();
            moveIDWhenLocked = manager.moveID;
            if (value) autoUnlockCoroutine.StartRun();
        }
    }

    private static double Now => World.Current.Clock.GameTime;

    private IEnumerable ResetBlock()
    {
        yield return Wait.Seconds(SecondsUntilAutoUnlock);
        if (manager.moveID != moveIDWhenLocked || !isLocked) yield break;
        // Writes the field, because the property's setter would stop the very run that executes
        // this line.
        isLocked = false;
        ClearActiveSwap();
    }

    private static void ClearActiveSwap() => Item.usedItem = Item.usedItemSecond = null;
}
