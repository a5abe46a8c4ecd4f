/*
 * Displays the goal count, the mission counts and the clock of the running attempt.
 * FootballLevelRunner calls Refresh after a shot or a dribble and ShowTimeLeft whenever the clock
 * changes. The panel reads its counts from the attempt and holds none itself. UpdateCountLabel
 * compares the new text with the old one to decide whether to animate.
 */
namespace Tarnvik.Football;

/// <summary>The panel at the top of a football level, with the goals, the missions and the remaining time.</summary>
internal sealed class FootballLevelStatusPanel : Image
{
    private const int TimeWarningSeconds = 10;

    private readonly FootballLevelAttempt attempt;
    private readonly ProgressBar barTimeMarhale = new ProgressBar("barTimeMarhale", Skin.GreenBar) { Size = (520, 36) }.At(310, 132);
    private readonly Label txt_time = FootballUi.CreateTextLine("", TextStyles.BodyText with { FontSize = 38 }, 64, "txt_time").WithOffsetFromTopCentre(0, 62);
    private readonly motion_zaraban_ba_stop timeWarningAnimation = new() { ejzeScale = false };
    /// <summary>
    /// Index 0 is the goal count, and mission i is at index i + 1. The icons in the constructor
    /// follow the same order.
    /// </summary>
    private readonly Label[] goalAndMissionLabels;

    public FootballLevelStatusPanel(FootballLevelAttempt attempt) : base("Panel_gamePlayMarahel", Skin.LevelTopPanel.SpriteName)
    {
        this.attempt = attempt;
        Size = (720, 184);
        Anchor = Anchor.Top;
        string[] icons = ["fb_ball", .. attempt.Missions.Select(static mission => mission.Icon)];
        goalAndMissionLabels = [.. icons.Select(
            static (_, index) => FootballUi.CreateTextLine("", TextStyles.ListRowTitle, 90, $"txt_star{index + 1}").At(54, 44))];
        var timer_Obj = UiFactory.CreateIcon("time_medallion", 116).At(630, 84).WithChildren(txt_time);
        timer_Obj.Add(timeWarningAnimation);
        foreach (var (i, icon) in icons.Index())
        {
            // The cards run from right to left, at x = 480, 306 and 132.
            Add(UiFactory.CreatePanelImage(Skin.Card, 168, 92).At(480 - 174 * i, 58)
                .WithChildren(UiFactory.CreateIcon(icon, 62).At(128, 44), goalAndMissionLabels[i]));
        }
        this.WithChildren(barTimeMarhale, timer_Obj);
        Refresh();
        ShowTimeLeft(attempt.Plan.timeMarhale);
        // Fills the bar from empty as an opening effect, although ShowTimeLeft has just set it to
        // full.
        barTimeMarhale.Animate(1.3f, progress => barTimeMarhale.Progress = progress);
    }

    public void Refresh()
    {
        UpdateCountLabel(goalAndMissionLabels[0], attempt.tedadGoalZade, attempt.Plan.minGoal_marhale);
        foreach (var (index, mission) in attempt.Missions.Index())
            UpdateCountLabel(goalAndMissionLabels[index + 1], attempt.GetMissionProgress(mission.Kind), mission.Count);
    }

    public void ShowTimeLeft(int seconds)
    {
        txt_time.Text = $"{seconds}";
        txt_time.Color = seconds <= TimeWarningSeconds ? Color.FromHex("#E0184A") : null;
        barTimeMarhale.Progress = (float)seconds / attempt.Plan.timeMarhale;
        // The animation flag and the sound react to exactly 10 seconds, while the red colour stays
        // for all lower values. Extra time of 20 seconds sets the colour back to null.
        timeWarningAnimation.ejzeScale = seconds == TimeWarningSeconds;
        if (seconds == TimeWarningSeconds) Audio.Play("alert");
    }

    private static void UpdateCountLabel(Label label, int count, int requiredCount)
    {
        var text = $"{Math.Min(count, requiredCount)}/{requiredCount}";
        // Capping the count makes this check stop repeated rewards. With 3 required, a count of 3
        // shows "3/3" and adds the star, and a count of 4 gives the same text and returns here.
        if (label.Text == text) return;
        label.Text = text;
        // The first Refresh turns the empty text into "0/3", which should not pulse.
        if (count == 0) return;
        label.Pulse(0.5f, 0.3f);
        if (count < requiredCount) return;
        label.Parent!.Add(UiFactory.CreateIcon("star_lit", 44).At(10, 12).PopIn());
        Audio.Play("star_arrives");
    }
}
