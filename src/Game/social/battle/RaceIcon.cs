/*
 * Keeps the latest gain that the timer reports until it can be animated. A gain that arrives
 * before the page's results have reached this icon's turn waits in unshownGain for that turn. Once
 * the turn has passed, each new gain starts the animation itself.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Brings the icon of a race to life: it breathes while the race runs, and tells what the player has added.</summary>
internal sealed class RaceIcon : Component
{
    private readonly PageIcon icon;
    private (RaceMetric Metric, int Amount)? unshownGain;
    private bool hasAnimationTurnPassed;

    public RaceIcon(Page page, PageIcon icon, timerToStartBattle timer)
    {
        this.icon = page.Add(icon);
        var breathing = icon.IconImage.Add(new PulseAnimation { MaxScale = 1.08f });
        icon.Add(new ValueWatcher<bool>(() => timer.Status == RaceStatus.Running && timer.SecondsLeft != null, runs => breathing.Enabled = runs));
        timer.CountSent.Add(growth =>
        {
            unshownGain = growth;
            if (hasAnimationTurnPassed) RunCoroutine(AnimateGain());
        });
        page.Results.Add(ResultOrder.Battle, AnimateGain);
    }

    private IEnumerator AnimateGain()
    {
        // Set even when there is no gain to show, since a later gain then has no other turn to
        // wait for.
        hasAnimationTurnPassed = true;
        if (unshownGain is not var (metric, amount)) yield break;
        unshownGain = null;
        IconGainAnimation.ShowAmount(icon, metric.SpriteName, amount);
        yield return Wait.Seconds(0.8f);
    }
}
