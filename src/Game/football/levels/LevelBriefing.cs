using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Before a level: its time and the three things that earn its stars.</summary>
internal sealed class LevelBriefing : Dialog
{
    /// <summary>From one star that springs up to the next.</summary>
    public const float SecondsBetweenStars = 0.35f;

    private LevelBriefing(StadiumScene stadium, LevelTally tally) : base("listMamuruat", $"مرحله {tally.Plan.Level}", 760)
    {
        var stars = MissionRows(tally, static _ => true).FromTop(0, 470);
        var ok = ForwardButton("btn_okMamuriat", "شروع", () => FootballLevelRunner.ejra_marhale(stadium, tally));
        this.With(UiParts.Icon(FootballCareer.Team.CrestSprite, 130).FromTop(200, 190),
            UiParts.Icon(FootballLevelRunner.OpposingTeam(tally.Plan).CrestSprite, 130).FromTop(-200, 190),
            UiParts.Icon("clock", 80).FromTop(0, 160),
            FootballUi.TextLine($"{tally.Plan.timeMarhale} ثانیه", TextStyles.Heading, 200, "tex_timeMarhale").FromTop(0, 228),
            stars, ok).WithCloseButton();
        Add(new mamoriat_Eg_stp(stadium, tally.Plan.Level, [.. stars.Children.Cast<Element>()]));
    }

    public static void startGame(StadiumScene stadium, int level) =>
        NoHeartsWindow.RunIfHasHeart(stadium, () => stadium.Open(new LevelBriefing(stadium, CreateTally(level))));

    public static LevelTally CreateTally(int level)
    {
        var world = World.Current;
        var plan = taraaz.CreatePlan(level, world.Store.Int(GameProperties_set.LevelCountKey, int.MaxValue), world.GameRandom);
        return new LevelTally(plan, mamuriatHaa.chap_mamuriatHA(plan, world.GameRandom));
    }

    /// <param name="isLit">Whether a star shines: that of a mission, or for null that of the goals.</param>
    /// <param name="pops">The stars spring up one by one, which takes game time.</param>
    public static Column MissionRows(LevelTally tally, Func<Mission?, bool> isLit, bool pops = true)
    {
        var rows = new Column("missions") { Gap = 8 };
        rows.Add(Row(1, "fb_ball", $"{tally.Plan.minGoal_marhale} گل بزن", isLit(null), pops));
        foreach (var (index, mission) in tally.Missions.Index())
        {
            rows.Add(Row(index + 2, mission.Icon, mission.Description, isLit(mission), pops));
        }
        return rows;
    }

    private static Image Row(int star, string icon, string words, bool isLit, bool pops)
    {
        var sign = UiParts.Icon(isLit ? "star_lit" : "star_slot", 96).At(64, 56);
        return UiParts.Box(Skin.Row, 584, 120, $"Panel_star{star}").With(
            UiParts.Icon(icon, 84).At(522, 56), FootballUi.TextLine(words, TextStyles.Name, 340).At(294, 56),
            pops ? sign.PopIn(SecondsBetweenStars * star) : sign);
    }
}
