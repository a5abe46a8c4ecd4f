/*
 * Animates a counter whenever the amount in its purse falls. The component keeps the last amount
 * it saw, subscribes to the purse only while enabled, and starts one coroutine per drop. That
 * coroutine runs beside the counter's own countdown, using the same delay and step times to keep
 * the beat and the falling coin in time with it.
 */
namespace Tarnvik.MainPage;

/// <summary>What is spent runs out of its counter, which beats meanwhile.</summary>
/// <param name="drops">A coin falls from it, too, and says how much is gone.</param>
internal sealed class SpendingAnimation(Purse purse, CounterPill counter, bool drops) : Component
{
    private const int StepCount = 20;
    private const float DelaySeconds = 1, StepSeconds = 0.03f;

    private readonly motion_zaraban_ui pulse = counter.Balance!.Label.Add(new motion_zaraban_ui { ejzeScale = false });
    private int lastBalance;

    protected override void OnEnabled()
    {
        lastBalance = purse.Amount;
        purse.Changed.Add(OnBalanceChanged);
    }

    protected override void OnDisabled()
    {
        purse.Changed.Remove(OnBalanceChanged);
        // Disabling can come between the two places in the coroutine that switch the beat on and
        // off.
        pulse.ejzeScale = false;
    }

    private void OnBalanceChanged()
    {
        var spent = lastBalance - purse.Amount;
        lastBalance = purse.Amount;
        if (spent > 0) RunCoroutine(animateCoinsText_kahesh(spent));
    }

    private IEnumerator animateCoinsText_kahesh(int spent)
    {
        // Not waited for: the coroutine waits out the same delay itself.
        counter.Balance!.CountUp(-spent, DelaySeconds, StepCount, StepSeconds);
        yield return Wait.RealSeconds(DelaySeconds);
        if (drops) counter.Icon.Add(motion_harkat_coin_kahesh(spent));
        pulse.ejzeScale = true;
        yield return Wait.RealSeconds(StepCount * StepSeconds);
        pulse.ejzeScale = false;
    }

    private static Image motion_harkat_coin_kahesh(int spent)
    {
        const float Seconds = 1.2f, Depth = 96, BelowNumber = 32;
        // The left-to-right mark keeps the minus sign in front of the digits in right-to-left
        // text.
        var amount = new Label("txt", $"\u200e-{NumberFormat.Grouped(spent)}", TextStyles.Counter) { Anchor = Anchor.Left, Pivot = (1, 0.5f), Offset = (-6, 0) };
        var coin = new Image("motion_harkat_coin_kahesh", "coin")
        {
            Size = (50, 50), Touchable = false, Children = [amount],
        };
        coin.Animate(Seconds, share =>
        {
            coin.Position = new Vector2(0, -Depth * share);
            coin.Alpha = MathF.Min(1, 3 * (1 - share));
            // Appears after a third of the fall, 32 of 96 units.
            amount.Active = Depth * share > BelowNumber;
        }).WithEase(Eases.OutQuad).InRealTime().Then(coin.Destroy);
        return coin;
    }
}
