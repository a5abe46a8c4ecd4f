namespace Tarnvik.Common;

/// <summary>Shows what a purse holds. What still flies to its counter is in the purse, but not yet in the number.</summary>
public sealed class BalanceDisplay(Purse purse, Label text) : Component
{
    private long pending;

    public Label Label => text;

    /// <summary>Takes an amount out of the number until it has arrived; a negative one arrives.</summary>
    public void AddPending(long amount)
    {
        pending += amount;
        Show();
    }

    /// <summary>Lets an amount that is in the purse already arrive after a while, in equal steps.</summary>
    public void CountUp(long amount, float delay, int steps, float stepSeconds) => RunCoroutine(Count(amount, delay, steps, stepSeconds));

    private IEnumerator Count(long amount, float delay, int steps, float stepSeconds)
    {
        var left = amount;
        AddPending(left);
        try
        {
            // The shop also opens over a level, whose time stands still then.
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
            // A count that is cut short must not leave the number wrong.
            AddPending(-left);
        }
    }

    protected override void OnEnabled()
    {
        purse.Changed.Add(Show);
        Show();
    }

    protected override void OnDisabled() => purse.Changed.Remove(Show);

    /// <summary>What is awaited may have been spent already.</summary>
    private void Show() => text.Text = NumberFormat.Grouped(Math.Max(0, purse.Amount - pending));
}
