namespace Tarnvik.Common;

/// <summary>Shows the player's balance in one currency, without the coins that are still flying to the counter.</summary>
public sealed class BalanceLabelUpdater(CurrencyBalance balance, Label label) : Component
{
    private long hiddenAmount;

    public Label Label => label;

    /// <summary>
    /// Leaves an amount out of the displayed number while its coins fly to the counter. When they arrive, call this method again with the negative amount.
    /// </summary>
    public void AddHiddenAmount(long amount)
    {
        hiddenAmount += amount;
        Show();
    }

    /// <summary>Adds an amount to the displayed number in equal steps, after a delay. The player's balance must already include the amount.</summary>
    public void CountUp(long amount, float delaySeconds, int steps, float stepSeconds) => RunCoroutine(Count(amount, delaySeconds, steps, stepSeconds));

    private IEnumerator Count(long amount, float delaySeconds, int steps, float stepSeconds)
    {
        var amountLeft = amount;
        AddHiddenAmount(amountLeft);
        try
        {
            // Use real time, because the shop can also be open while a level is paused.
            yield return Wait.RealSeconds(delaySeconds);
            for (var i = 1; i <= steps; i++)
            {
                var newAmountLeft = i == steps ? 0 : amount - (long)((float)amount / steps * i);
                AddHiddenAmount(newAmountLeft - amountLeft);
                amountLeft = newAmountLeft;
                yield return Wait.RealSeconds(stepSeconds);
            }
        }
        finally
        {
            // This code also runs if the animation is interrupted, so that the displayed number still ends up correct.
            AddHiddenAmount(-amountLeft);
        }
    }

    protected override void OnEnabled()
    {
        balance.Changed.Add(Show);
        Show();
    }

    protected override void OnDisabled() => balance.Changed.Remove(Show);

    /// <summary>Updates the number. Never shows less than 0, even if the player has already spent coins that are still flying to the counter.</summary>
    private void Show() => label.Text = NumberAndTimeFormat.FormatThousands(Math.Max(0, balance.Amount - hiddenAmount));
}
