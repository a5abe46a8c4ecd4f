using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Touches wait while the board resolves. A block that nobody lifts lifts itself.</summary>
internal sealed class BoardInputLock
{
    private const double MaxLockSeconds = 10;
    private const float AutoUnlockSeconds = 3;

    private readonly LevelManager manager;
    private readonly ReusableCoroutine autoUnlockCoroutine;
    private bool isLocked;
    private double lastLockChangeTime;

    /// <summary>The move for which it was put on.</summary>
    private int lockedMoveID;

    public BoardInputLock(LevelManager manager)
    {
        this.manager = manager;
        autoUnlockCoroutine = new ReusableCoroutine(manager, ResetBlock);
    }

    public bool IsLocked
    {
        get
        {
            if (isLocked && lastLockChangeTime > 0 && manager.GameStatus == GameState.Playing && Now - lastLockChangeTime >= MaxLockSeconds) IsLocked = false;
            return isLocked;
        }
        set
        {
            if (!value) ClearSwappedPieces();
            isLocked = value;
            lastLockChangeTime = Now;
            autoUnlockCoroutine.StopAllRuns();
            lockedMoveID = manager.moveID;
            if (value) autoUnlockCoroutine.StartRun();
        }
    }

    private static double Now => World.Current.Clock.GameTime;

    /// <summary>Lifts the block when the same move still holds it after a while.</summary>
    private IEnumerable ResetBlock()
    {
        yield return Wait.Seconds(AutoUnlockSeconds);
        if (manager.moveID != lockedMoveID || !isLocked) yield break;
        isLocked = false;
        ClearSwappedPieces();
    }

    private static void ClearSwappedPieces() => Item.usedItem = Item.usedItemSecond = null;
}
