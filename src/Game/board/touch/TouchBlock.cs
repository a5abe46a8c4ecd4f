using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Touches wait while the board resolves. A block that nobody lifts lifts itself.</summary>
internal sealed class TouchBlock
{
    private const double LongestBlock = 10;
    private const float UnblockAfter = 3;

    private readonly LevelManager manager;
    private readonly KeptRoutine reset;
    private bool isOn;
    private double changedAt;

    /// <summary>The move for which it was put on.</summary>
    private int move;

    public TouchBlock(LevelManager manager)
    {
        this.manager = manager;
        reset = new KeptRoutine(manager, ResetBlock);
    }

    public bool IsOn
    {
        get
        {
            if (isOn && changedAt > 0 && manager.GameStatus == GameState.Playing && Now - changedAt >= LongestBlock) IsOn = false;
            return isOn;
        }
        set
        {
            if (!value) ForgetSwap();
            isOn = value;
            changedAt = Now;
            reset.Stop();
            move = manager.moveID;
            if (value) reset.Begin();
        }
    }

    private static double Now => World.Current.Clock.Time;

    /// <summary>Lifts the block when the same move still holds it after a while.</summary>
    private IEnumerable ResetBlock()
    {
        yield return Wait.Seconds(UnblockAfter);
        if (manager.moveID != move || !isOn) yield break;
        isOn = false;
        ForgetSwap();
    }

    private static void ForgetSwap() => Item.usedItem = Item.usedItemSecond = null;
}
