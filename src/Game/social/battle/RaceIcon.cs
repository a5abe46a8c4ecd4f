using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Brings the icon of a race to life: it breathes while the race runs, and tells what the player has added.</summary>
internal sealed class RaceIcon : Component
{
    private readonly PageIcon icon;
    private (Metric Metric, int Amount)? untold;
    private bool hadTurn;

    public RaceIcon(Page page, PageIcon icon, timerToStartBattle timer)
    {
        this.icon = page.Add(icon);
        var breathing = icon.Picture.Add(new Breathing { To = 1.08f });
        icon.Add(new Following<bool>(() => timer.Status == RaceStatus.Running && timer.Remaining != null, runs => breathing.Enabled = runs));
        timer.Grown.Add(growth =>
        {
            untold = growth;
            if (hadTurn) Run(anim_addMetric());
        });
        page.Turns.Add(Turn.Battle, anim_addMetric);
    }

    private IEnumerator anim_addMetric()
    {
        hadTurn = true;
        if (untold is not var (metric, amount)) yield break;
        untold = null;
        IconGain.Show(icon, metric.Picture, amount);
        yield return Wait.Seconds(0.8f);
    }
}
