/*
 * Shows the state of a level try without changing it. The constructor builds one box for the goals
 * and one for each mission, then fills them through Refresh and ShowTime, which the level calls
 * again after each change. UpdateCount compares the new text with the shown one, so extra calls to
 * Refresh set off no effects.
 */
namespace Tarnvik.Football;

/// <summary>Above the pitch of a level: the goals, the two missions and the clock.</summary>
internal sealed class LevelStatusPanel : Image
{
    private const int WarningSeconds = 10;

    private readonly LevelTally tally;
    private readonly ProgressBar barTimeMarhale = new ProgressBar("barTimeMarhale", Skin.GreenBar) { Size = (520, 36) }.At(310, 132);
    private readonly Label txt_time = FootballUi.TextLine("", TextStyles.Body with { Size = 38 }, 64, "txt_time").FromTop(0, 62);
    private readonly motion_zaraban_ba_stop pulse = new() { ejzeScale = false };
    /// <summary>
    /// Index 0 is the goals, and index i + 1 is mission i of the tally. Refresh relies on this
    /// order, which comes from the icons array.
    /// </summary>
    private readonly Label[] countLabels;

    public LevelStatusPanel(LevelTally tally) : base("Panel_gamePlayMarahel", Skin.TopPanel.SpriteName)
    {
        this.tally = tally;
        Size = (720, 184);
        Anchor = Anchor.Top;
        string[] icons = ["fb_ball", .. tally.Missions.Select(static mission => mission.Icon)];
        countLabels = [.. icons.Select(static (_, index) => FootballUi.TextLine("", TextStyles.Name, 90, $"txt_star{index + 1}").At(54, 44))];
        var timer_Obj = UiParts.Icon("time_medallion", 116).At(630, 84).With(txt_time);
        timer_Obj.Add(pulse);
        foreach (var (i, icon) in icons.Index())
        {
            // The boxes run from right to left: x is 480 for the goals, then 306 and 132 for two
            // missions.
            Add(UiParts.Box(Skin.Card, 168, 92).At(480 - 174 * i, 58).With(UiParts.Icon(icon, 62).At(128, 44), countLabels[i]));
        }
        this.With(barTimeMarhale, timer_Obj);
        // Must follow the loop above, because UpdateCount adds the star to the label's parent.
        Refresh();
        ShowTime(tally.Plan.timeMarhale);
        barTimeMarhale.Animate(1.3f, share => barTimeMarhale.Value = share);
    }

    public void Refresh()
    {
        UpdateCount(countLabels[0], tally.tedadGoalZade, tally.Plan.minGoal_marhale);
        foreach (var (index, mission) in tally.Missions.Index()) UpdateCount(countLabels[index + 1], tally.Count(mission.Kind), mission.Count);
    }

    public void ShowTime(int seconds)
    {
        txt_time.Text = $"{seconds}";
        txt_time.Color = seconds <= WarningSeconds ? Color.Hex("#E0184A") : null;
        // The cast keeps the fraction. The share is of the planned time, also after extra seconds:
        // 20 of 40 planned gives 0.5.
        barTimeMarhale.Value = (float)seconds / tally.Plan.timeMarhale;
        // Tests for equality, so the alert sounds once per countdown and the pulse is switched off
        // by the next second. Extra time that passes 10 again sets off both again.
        pulse.ejzeScale = seconds == WarningSeconds;
        if (seconds == WarningSeconds) Audio.Play("alert");
    }

    private static void UpdateCount(Label label, int count, int of)
    {
        // The count is capped, so 4 of 3 still reads "3/3". The text then stays the same, and the
        // star is not added twice.
        var text = $"{Math.Min(count, of)}/{of}";
        if (label.Text == text) return;
        label.Text = text;
        if (count == 0) return;
        label.Pulse(0.5f, 0.3f);
        if (count < of) return;
        label.Parent!.Add(UiParts.Icon("star_lit", 44).At(10, 12).PopIn());
        Audio.Play("star_arrives");
    }
}
