using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Before a level: its time and the three things that earn its stars.</summary>
internal sealed class LevelBriefing : Dialog
{
    /// <summary>From one star that springs up to the next.</summary>
    public const float StarSeconds = 0.35f;

    private LevelBriefing(Stadium stadium, LevelTally tally) : base("listMamuruat", $"مرحله {tally.Plan.Level}", 760)
    {
        var stars = MissionRows(tally, static _ => true).FromTop(0, 470);
        var ok = Onward("btn_okMamuriat", "شروع", () => LevelRun.ejra_marhale(stadium, tally));
        this.With(Parts.Icon(Career.Team.Crest, 130).FromTop(200, 190),
            Parts.Icon(LevelRun.EnemyOf(tally.Plan).Crest, 130).FromTop(-200, 190),
            Parts.Icon("clock", 80).FromTop(0, 160),
            Props.Line($"{tally.Plan.timeMarhale} ثانیه", Type.Heading, 200, "tex_timeMarhale").FromTop(0, 228),
            stars, ok).Closable();
        Add(new mamoriat_Eg_stp(stadium, tally.Plan.Level, [.. stars.Children.Cast<Element>()]));
    }

    public static void startGame(Stadium stadium, int level) =>
        NoHearts.Check(stadium, () => stadium.Open(new LevelBriefing(stadium, Prepare(level))));

    public static LevelTally Prepare(int level)
    {
        var world = World.Current;
        var plan = taraaz.Plan(level, world.Store.Int(GameProperties_set.LevelsKey, int.MaxValue), world.Rules);
        return new LevelTally(plan, mamuriatHaa.chap_mamuriatHA(plan, world.Rules));
    }

    /// <param name="isLit">Whether a star shines: that of a mission, or for null that of the goals.</param>
    /// <param name="pops">The stars spring up one by one, which takes game time.</param>
    public static Column MissionRows(LevelTally tally, Func<Mission?, bool> isLit, bool pops = true)
    {
        var rows = new Column("missions") { Gap = 8 };
        rows.Add(Row(1, "fb_ball", $"{tally.Plan.minGoal_marhale} گل بزن", isLit(null), pops));
        foreach (var (index, mission) in tally.Missions.Index())
        {
            rows.Add(Row(index + 2, mission.Icon, mission.Words, isLit(mission), pops));
        }
        return rows;
    }

    private static Image Row(int star, string icon, string words, bool isLit, bool pops)
    {
        var sign = Parts.Icon(isLit ? "star_lit" : "star_slot", 96).At(64, 56);
        return Parts.Box(Skin.Row, 584, 120, $"Panel_star{star}").With(
            Parts.Icon(icon, 84).At(522, 56), Props.Line(words, Type.Name, 340).At(294, 56),
            pops ? sign.Popping(StarSeconds * star) : sign);
    }
}
