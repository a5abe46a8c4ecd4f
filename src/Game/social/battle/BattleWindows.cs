using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>The small windows of the battle, and the stage that all of its windows share.</summary>
internal static class BattleWindows
{
    public const string Title = "نبرد گروهها";

    /// <summary>The player's group stands at the right.</summary>
    public static Image Arena(Race? battle = null) => Stage("stage_battle",
        Camp("txt_name_GRP1", "battle_shield_blue", battle?.Own.Name ?? "گروه ما", 162),
        Camp("txt_name_GRP2", "battle_shield_red", battle?.Rival.Name ?? "حریف", -162),
        new Image("bolt", "battle_bolt") { Offset = (0, -8), Size = (150, 150), Components = [new Breathing { Seconds = 0.9f, To = 1.08f }] });

    public static Image TimeUntil(long moment, string over) =>
        Countdown(() => ContestClock.Until(moment) is > 0 and var left ? left : null, over);

    public static Window JoinGroup(Action findGroup)
    {
        var window = Notice("Panel_join_Group_for_Battle", Title, Arena(), "گروه پیدا کن",
            Words("اول عضو یک گروه شو", "نبرد میان دو گروه است. عضو که شدی، هر ستارهٔ تازهٔ تو برای گروهت شمرده میشود."));
        ((Button)window.Find("btn_ok")!).Click.Add(findGroup);
        return window;
    }

    public static Window TooSmall(int members) => Notice("Panel_10_member_need_for_Battle", Title, Arena(), "باشه",
        Words($"نبرد دست کم {myGrpBattle.FewestMembers} عضو میخواهد", $"گروه تو {Math.Max(1, members)} عضو دارد. دوستانت را دعوت کن!"));

    public static Window NoBattle() => Notice("panel_no_Battle", Title, Arena(), "باشه",
        Words("هنوز حریفی نیست", "همین که نبرد تازهای در راه باشد، زمانش زیر نشان نبرد میآید."));

    public static Window NotStarted(Race battle) => Notice("panel_Battle_not_started", Title, Arena(battle), "باشه",
        Words("نبرد هنوز شروع نشده", "آماده باش! ستارههایی که پس از شروع نبرد ببری، برای گروهت شمرده میشوند."),
        TimeUntil(battle.Start, "به زودی"));

    public static Window show_1_GrpBattle_disc(Race battle) => Notice("GrpBattle_disc", Title, Arena(battle), "فهمیدم",
        Words("گروهی که ستارهٔ بیشتری ببرد، برنده است",
            $"ستارههای هر مرحلهٔ تازه شمرده میشود. هر عضو گروه برنده که ستاره آورده باشد، {BattleVerdict.Reward} سکه میگیرد."));

    public static Window Finish(Race battle, BattleTotals totals, bool paid)
    {
        var lead = totals.Lead(Metric.Stars);
        var (title, text) = lead switch
        {
            > 0 when paid => ("بردیم!", $"تو هم در این برد سهم داشتی: {BattleVerdict.Reward} سکه مال تو!"),
            > 0 => ("بردیم!", "در نبرد بعدی ستاره بیاور تا از جایزه سهم ببری."),
            < 0 => ("این بار باختیم", "حریف ستارهٔ بیشتری برد. در نبرد بعدی جبران میکنیم!"),
            _ => ("مساوی شد", "دو گروه درست به یک اندازه ستاره بردند."),
        };
        var score = $"{Figures.Grouped(totals.Own.Of(Metric.Stars))} ستاره در برابر {Figures.Grouped(totals.Rival.Of(Metric.Stars))}";
        var window = Notice("panel_Battle_finish", title, Arena(battle), paid ? "دریافت جایزه" : "باشه", Words(score, text));
        if (lead > 0) Celebrate(window);
        return window;
    }

    private static Column Camp(string label, string shield, string name, float x) => new(shield)
    {
        Offset = (x, -2), Size = (250, 200),
        Children = [new Image("shield", shield) { Size = (150, 150) }, OthersText.Line(label, name, Type.Heading with { Size = 29 }, 240)],
    };
}
