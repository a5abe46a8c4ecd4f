namespace Tarnvik.Common;

/// <summary>Shows a purse's balance. Coins that are still flying to the counter are in the purse already, but not yet in the number.</summary>
public sealed class BalanceDisplay(Purse purse, Label text) : Component
{
    private long pending;

    public Label Label => text;

    /// <summary>Leaves an amount out of the displayed number until it has arrived. To add it then, call this with the negative amount.</summary>
    public void AddPending(long amount)
    {
        pending += amount;
        Show();
    }

    /// <summary>After a delay, counts the number up in equal steps by an amount that the purse already contains.</summary>
    public void CountUp(long amount, float delay, int steps, float stepSeconds) => RunCoroutine(Count(amount, delay, steps, stepSeconds));

    private IEnumerator Count(long amount, float delay, int steps, float stepSeconds)
    {
        var left = amount;
        AddPending(left);
        try
        {
            // Real time, because the shop can also be open while a level is paused.
            yield return Wait.RealSeconds(delay);
            for (var i = 1; i <= steps; i++)
            {
                var now = i == steps ? 0 : amount - (long)((float)amount / steps * i);
                AddPending(now - left);
                left = now;
                yield return Wait.RealSeconds(stepSeconds);
            }
        }
        finally
        {
            // If the count is interrupted, the displayed number must still end up correct.
            AddPending(-left);
        }
    }

    protected override void OnEnabled()
    {
        purse.Changed.Add(Show);
        Show();
    }

    protected override void OnDisabled() => purse.Changed.Remove(Show);

    /// <summary>Never shows less than 0: the player may already have spent coins that are still on their way.</summary>
    private void Show() => text.Text = NumberFormat.Grouped(Math.Max(0, purse.Amount - pending));
}
