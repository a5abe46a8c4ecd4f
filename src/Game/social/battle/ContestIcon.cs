/*
 * Pulses the icon while the battle runs and its countdown has a value, and hands each sent score
 * gain to the animation through one field. A gain that arrives before the level-result step waits
 * there for it; a later one starts the animation itself.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Animates the icon of a running group battle or cup, and shows what the player has added to the score.</summary>
internal sealed class ContestIcon : Component
{
    private readonly MainPageIcon icon;
    private (ContestMetric Metric, int Amount)? scoreGainToShow;
    private bool canShowGainImmediately;

    public ContestIcon(MainPageController page, MainPageIcon icon, timerToStartBattle timer)
    {
        this.icon = page.Add(icon);
        var pulseAnimation = icon.IconImage.Add(new PulseAnimation { MaxScale = 1.08f });
        icon.Add(new ValueWatcher<bool>(
            () => timer.Status == ContestStatus.Running && timer.SecondsUntilStartOrEnd != null, isRunning => pulseAnimation.Enabled = isRunning));
        timer.ScoreGainSent.Add(gain =>
        {
            scoreGainToShow = gain;
            if (canShowGainImmediately) RunCoroutine(AnimateScoreGain());
        });
        page.LevelResultPresenter.Add(LevelResultOrder.Battle, AnimateScoreGain);
    }

    private IEnumerator AnimateScoreGain()
    {
        // Set even if no gain is waiting, so that one sent after this step is still shown.
        canShowGainImmediately = true;
        if (scoreGainToShow is not var (metric, amount)) yield break;
        // Cleared before the wait, so that another run can't show the same gain twice.
        scoreGainToShow = null;
        ContestIconAnimations.ShowGainedAmount(icon, metric.SpriteName, amount);
        yield return Wait.Seconds(0.8f);
    }
}
