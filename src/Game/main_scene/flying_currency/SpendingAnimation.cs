/*
 * Runs only while the component is enabled: each change of the balance is compared with the amount
 * remembered from the change before, and a drop starts a coroutine. The coroutine hands the
 * countdown to the label updater, waits out the same delay, then pulses the label while the digits
 * move and, if asked, drops a coin.
 */
namespace Tarnvik.MainPage;

/// <summary>Animates the counter when the player spends coins or gems: the number pulses and counts down to the new value.</summary>
/// <param name="showsFallingCoin">If true, a coin also falls from the counter and shows the spent amount.</param>
internal sealed class SpendingAnimation(CurrencyBalance spentCurrency, BalanceCounter counter, bool showsFallingCoin) : Component
{
    private const int BalanceChangeStepCount = 20;
    private const float BalanceChangeDelaySeconds = 1, BalanceChangeStepSeconds = 0.03f;

    private readonly motion_zaraban_ui labelPulse = counter.BalanceLabelUpdater!.Label.Add(new motion_zaraban_ui { ejzeScale = false });
    private int previousBalance;

    protected override void OnEnabled()
    {
        // Read before subscribing, so that the first change has a baseline and spending that
        // happened while disabled isn't animated.
        previousBalance = spentCurrency.Amount;
        spentCurrency.Changed.Add(OnBalanceChanged);
    }

    protected override void OnDisabled()
    {
        spentCurrency.Changed.Remove(OnBalanceChanged);
        labelPulse.ejzeScale = false;
    }

    private void OnBalanceChanged()
    {
        var spentAmount = previousBalance - spentCurrency.Amount;
        // Updated for gains too: after 500, 600, 480 the spent amount is 120, not 20.
        previousBalance = spentCurrency.Amount;
        if (spentAmount > 0) RunCoroutine(animateCoinsText_kahesh(spentAmount));
    }

    private IEnumerator animateCoinsText_kahesh(int spentAmount)
    {
        // Both sides use the same delay and step constants, so the pulse lasts 20 * 0.03 = 0.6
        // seconds, like the count.
        counter.BalanceLabelUpdater!.CountUp(-spentAmount, BalanceChangeDelaySeconds, BalanceChangeStepCount, BalanceChangeStepSeconds);
        yield return Wait.RealSeconds(BalanceChangeDelaySeconds);
        if (showsFallingCoin) counter.Icon.Add(motion_harkat_coin_kahesh(spentAmount));
        labelPulse.ejzeScale = true;
        yield return Wait.RealSeconds(BalanceChangeStepCount * BalanceChangeStepSeconds);
        labelPulse.ejzeScale = false;
    }

    private static Image motion_harkat_coin_kahesh(int spentAmount)
    {
        const float FallSeconds = 1.2f, FallDistance = 96, LabelVisibleDistance = 32;
        var amount = new Label("txt", $"\u200e-{NumberAndTimeFormat.FormatThousands(spentAmount)}", TextStyles.CounterNumber)
        {
            Anchor = Anchor.Left, Pivot = (1, 0.5f), Offset = (-6, 0)
        };
        var coin = new Image("motion_harkat_coin_kahesh", "coin")
        {
            Size = (50, 50), IsTouchable = false, Children = [amount],
        };
        coin.Animate(FallSeconds, progress =>
        {
            coin.Position = new Vector2(0, -FallDistance * progress);
            // Opaque until progress 2/3, then fades: at 5/6 the alpha is 0.5.
            coin.Alpha = MathF.Min(1, 3 * (1 - progress));
            // Appears after 32 of 96 units, a third of the fall, clear of the counter.
            amount.Active = FallDistance * progress > LabelVisibleDistance;
        }).WithEase(Easings.OutQuad).UseRealTime().OnCompleted(coin.Destroy);
        return coin;
    }
}
