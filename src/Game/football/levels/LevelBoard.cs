/*
 * Shows progress during a level from a tally it reads but does not change. The constructor builds
 * one card for goals and one for each mission, then fills in the starting figures. After that the
 * board does not poll: Refresh has to be called when a count changes, and ShowTime when the clock
 * moves. Both compare against the targets and time limit in the tally's plan and missions.
 */
namespace Tarnvik.Football;

/// <summary>Above the pitch of a level: the goals, the two missions and the clock.</summary>
internal sealed class LevelBoard : Image
{
    private const int Warning = 10;

    private readonly LevelTally tally;
    private readonly Bar barTimeMarhale = new Bar("barTimeMarhale", Skin.GreenBar) { Size = (520, 36) }.At(310, 132);
    private readonly Label txt_time = Props.Line("", Type.Body with { Size = 38 }, 64, "txt_time").FromTop(0, 62);
    private readonly motion_zaraban_ba_stop pulse = new() { ejzeScale = false };
    /// <summary>
    /// Index 0 is the goal count; mission i of the tally sits at i + 1, an offset Refresh relies
    /// on.
    /// </summary>
    private readonly Label[] counts;

    public LevelBoard(LevelTally tally) : base("Panel_gamePlayMarahel", Skin.TopPanel.Picture)
    {
        this.tally = tally;
        Size = (720, 184);
        Anchor = Anchor.Top;
        string[] icons = ["fb_ball", .. tally.Missions.Select(static mission => mission.Icon)];
        counts = [.. icons.Select(static (_, index) => Props.Line("", Type.Name, 90, $"txt_star{index + 1}").At(54, 44))];
        var timer_Obj = Parts.Icon("time_medallion", 116).At(630, 84).With(txt_time);
        timer_Obj.Add(pulse);
        foreach (var (i, icon) in icons.Index())
        {
            // Cards run from right to left, 174 apart: goals at 480, then the missions at 306 and
            // 132.
            Add(Parts.Box(Skin.Card, 168, 92).At(480 - 174 * i, 58).With(Parts.Icon(icon, 62).At(128, 44), counts[i]));
        }
        this.With(barTimeMarhale, timer_Obj);
        // Must follow the loop above, because Show hangs a star on the label's parent card.
        Refresh();
        ShowTime(tally.Plan.timeMarhale);
        barTimeMarhale.Animate(1.3f, share => barTimeMarhale.Value = share);
    }

    public void Refresh()
    {
        Show(counts[0], tally.tedadGoalZade, tally.Plan.minGoal_marhale);
        foreach (var (index, mission) in tally.Missions.Index()) Show(counts[index + 1], tally.Count(mission.Kind), mission.Count);
    }

    public void ShowTime(int seconds)
    {
        txt_time.Text = $"{seconds}";
        txt_time.Color = seconds <= Warning ? Color.Hex("#E0184A") : null;
        // The cast avoids integer division: 15 of 60 seconds gives 0.25, not 0.
        barTimeMarhale.Value = (float)seconds / tally.Plan.timeMarhale;
        // True just for the call that passes exactly 10, so the next second switches it off again.
        pulse.ejzeScale = seconds == Warning;
        if (seconds == Warning) Audio.Play("alert");
    }

    private static void Show(Label label, int count, int of)
    {
        // Capped at the target, so a sixth goal of five still reads 5/5 and the check below stops
        // a second star and sound.
        var text = $"{Math.Min(count, of)}/{of}";
        if (label.Text == text) return;
        label.Text = text;
        if (count == 0) return;
        label.Pulse(0.5f, 0.3f);
        if (count < of) return;
        label.Parent!.Add(Parts.Icon("star_lit", 44).At(10, 12).Popping());
        Audio.Play("star_arrives");
    }
}
