using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Animates the icon of a running group battle or cup, and shows what the player has added to the score.</summary>
internal sealed class ContestIcon : Component
{
    private readonly PageIcon icon;
    private (ContestMetric Metric, int Amount)? unshownScoreGain;
    private bool canAnimateImmediately;

    public ContestIcon(MainPageContext page, PageIcon icon, timerToStartBattle timer)
    {
        this.icon = page.Add(icon);
        var pulseAnimation = icon.IconImage.Add(new PulseAnimation { MaxScale = 1.08f });
        icon.Add(new ValueWatcher<bool>(
            () => timer.Status == ContestStatus.Running && timer.SecondsUntilStartOrEnd != null, isRunning => pulseAnimation.Enabled = isRunning));
        timer.ScoreGainSent.Add(gain =>
        {
            unshownScoreGain = gain;
            if (canAnimateImmediately) RunCoroutine(AnimateScoreGain());
        });
        page.LevelResults.Add(LevelResultOrder.Battle, AnimateScoreGain);
    }

    private IEnumerator AnimateScoreGain()
    {
        canAnimateImmediately = true;
        if (unshownScoreGain is not var (metric, amount)) yield break;
        unshownScoreGain = null;
        IconGainAnimation.ShowGainedAmount(icon, metric.SpriteName, amount);
        yield return Wait.Seconds(0.8f);
    }
}
