using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>The window before a football level. It shows the time limit and the three tasks that earn stars.</summary>
internal sealed class FootballLevelBriefing : Dialog
{
    public const float SecondsBetweenStars = 0.35f;

    private FootballLevelBriefing(StadiumScene stadium, FootballLevelAttempt attempt) : base("listMamuruat", $"مرحله {attempt.Plan.Level}", 760)
    {
        var stars = CreateMissionRows(attempt, static _ => true).WithOffsetFromTopCentre(0, 470);
        var startButton = CreateButtonWithArrow("btn_okMamuriat", "شروع", () => FootballLevelRunner.ejra_marhale(stadium, attempt));
        this.WithChildren(UiFactory.CreateIcon(FootballCareer.Team.CrestSpriteName, 130).WithOffsetFromTopCentre(200, 190),
            UiFactory.CreateIcon(FootballLevelRunner.GetOpposingTeam(attempt.Plan).CrestSpriteName, 130).WithOffsetFromTopCentre(-200, 190),
            UiFactory.CreateIcon("clock", 80).WithOffsetFromTopCentre(0, 160),
            FootballUi.CreateTextLine($"{attempt.Plan.timeMarhale} ثانیه", TextStyles.Heading, 200, "tex_timeMarhale").WithOffsetFromTopCentre(0, 228),
            stars, startButton).AddCloseButton();
        Add(new mamoriat_Eg_stp(stadium, attempt.Plan.Level, [.. stars.Children.Cast<Element>()]));
    }

    public static void startGame(StadiumScene stadium, int level) =>
        NoHeartsWindow.StartLevelIfHeartAvailable(stadium, () => stadium.Open(new FootballLevelBriefing(stadium, CreateLevelAttempt(level))));

    /// <param name="missions">Null for the level's stored missions, or for new ones if none are stored.</param>
    public static FootballLevelAttempt CreateLevelAttempt(int level, Mission[]? missions = null)
    {
        var world = World.Current;
        var plan = taraaz.CreateLevelPlan(level, world.Storage.GetInt(GameProperties_set.LevelCountKey, int.MaxValue), world.GameplayRandom);
        return new FootballLevelAttempt(plan, missions ?? mamuriatHaa.chap_mamuriatHA(plan, world.GameplayRandom));
    }

    /// <param name="isStarLit">Returns whether the star for a mission is lit. The mission is null for the first star, which the player earns by winning the
    /// level.</param>
    /// <param name="animatesStars">If true, the stars appear one by one. If false, all of them are visible at once.</param>
    public static Column CreateMissionRows(FootballLevelAttempt attempt, Func<Mission?, bool> isStarLit, bool animatesStars = true)
    {
        var rows = new Column("missions") { ChildSpacing = 8 };
        rows.Add(CreateMissionRow(1, "fb_ball", $"{attempt.Plan.minGoal_marhale} گل بزن", isStarLit(null), animatesStars));
        foreach (var (index, mission) in attempt.Missions.Index())
        {
            rows.Add(CreateMissionRow(index + 2, mission.Icon, mission.Description, isStarLit(mission), animatesStars));
        }
        return rows;
    }

    private static Image CreateMissionRow(int starNumber, string icon, string text, bool isStarLit, bool animatesStars)
    {
        var starImage = UiFactory.CreateIcon(isStarLit ? "star_lit" : "star_slot", 96).At(64, 56);
        return UiFactory.CreatePanelImage(Skin.Row, 584, 120, $"Panel_star{starNumber}").WithChildren(
            UiFactory.CreateIcon(icon, 84).At(522, 56), FootballUi.CreateTextLine(text, TextStyles.ListRowTitle, 340).At(294, 56),
            animatesStars ? starImage.PopIn(SecondsBetweenStars * starNumber) : starImage);
    }
}
