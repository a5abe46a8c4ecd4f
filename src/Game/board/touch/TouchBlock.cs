using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Touches wait while the board resolves. A block that nobody lifts lifts itself.</summary>
internal sealed class TouchBlock(LevelManager manager)
{
    private const double LongestBlock = 10;
    private const float UnblockAfter = 3;

    private bool isOn;
    private double changedAt;
    private Routine? reset;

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
            reset?.Stop();
            reset = value ? manager.Run(ResetBlock(manager.moveID)) : null;
        }
    }

    private static double Now => World.Current.Clock.Time;

    /// <summary>Lifts the block when the same move still holds it after a while.</summary>
    private IEnumerator ResetBlock(int moveID)
    {
        yield return Wait.Seconds(UnblockAfter);
        if (manager.moveID != moveID || !isOn) yield break;
        isOn = false;
        ForgetSwap();
    }

    private static void ForgetSwap() => Item.usedItem = Item.usedItemSecond = null;
}
