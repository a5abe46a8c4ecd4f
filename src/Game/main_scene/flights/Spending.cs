/*
 * Turns each drop in a purse's amount into a delayed animation on its counter. While enabled, it
 * listens to the purse and measures each change against the amount it saw last. A drop starts a
 * coroutine that counts the number down, beats the label and, if wanted, lets a coin fall.
 */
namespace Tarnvik.MainPage;

/// <summary>What is spent runs out of its counter, which beats meanwhile.</summary>
/// <param name="drops">A coin falls from it, too, and says how much is gone.</param>
internal sealed class Spending(Purse purse, CounterPill counter, bool drops) : Component
{
    private const int Steps = 20;
    private const float Pause = 1, StepSeconds = 0.03f;

    private readonly motion_zaraban_ui pulse = counter.Balance!.Label.Add(new motion_zaraban_ui { ejzeScale = false });
    private int before;

    protected override void OnEnabled()
    {
        // Read afresh on each enable, so that what changed in between isn't animated.
        before = purse.Amount;
        purse.Changed.Add(Compare);
    }

    protected override void OnDisabled()
    {
        purse.Changed.Remove(Compare);
        pulse.ejzeScale = false;
    }

    private void Compare()
    {
        var spent = before - purse.Amount;
        // Moves on gains, too: 100 to 150 to 120 gives -50, which starts nothing, then 30.
        before = purse.Amount;
        if (spent > 0) Run(animateCoinsText_kahesh(spent));
    }

    private IEnumerator animateCoinsText_kahesh(int spent)
    {
        counter.Balance!.CountUp(-spent, Pause, Steps, StepSeconds);
        yield return Wait.RealSeconds(Pause);
        if (drops) counter.Icon.Add(motion_harkat_coin_kahesh(spent));
        pulse.ejzeScale = true;
        // 20 steps of 0.03 s, so the beat lasts 0.6 s.
        yield return Wait.RealSeconds(Steps * StepSeconds);
        pulse.ejzeScale = false;
    }

    private static Image motion_harkat_coin_kahesh(int spent)
    {
        const float Seconds = 1.2f, Depth = 96, BelowNumber = 32;
        var amount = new Label("txt", $"\u200e-{Figures.Grouped(spent)}", Type.Counter) { Anchor = Anchor.Left, Pivot = (1, 0.5f), Offset = (-6, 0) };
        var coin = new Image("motion_harkat_coin_kahesh", "coin")
        {
            Size = (50, 50), Touchable = false, Children = [amount],
        };
        coin.Animate(Seconds, share =>
        {
            coin.Position = new Vector2(0, -Depth * share);
            // Opaque until share reaches 2/3, then fades to 0.
            coin.Alpha = MathF.Min(1, 3 * (1 - share));
            amount.Active = Depth * share > BelowNumber;
        }).With(Eases.OutQuad).InRealTime().Then(coin.Destroy);
        return coin;
    }
}
