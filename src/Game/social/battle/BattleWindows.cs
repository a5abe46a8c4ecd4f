using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>The small windows of the battle, and the stage that all of its windows share.</summary>
internal static class BattleWindows
{
    public const string Title = "نبرد گروهها";

    /// <summary>The window that tells how a battle has ended.</summary>
    public const string FinishName = "panel_Battle_finish";

    /// <summary>The player's group stands at the right.</summary>
    /// <param name="lead">How it has ended for that group: -1, 0 or 1.</param>
    public static Image Arena(Race? battle = null, int lead = 0) => Stage("stage_battle",
        Camp("txt_name_GRP1", "battle_shield_blue", battle?.Own.Name ?? "گروه ما", 162, lead),
        Camp("txt_name_GRP2", "battle_shield_red", battle?.Rival.Name ?? "حریف", -162, -lead),
        new Image("bolt", "battle_bolt") { Offset = (0, -8), Size = (150, 150), Components = [new Breathing { Seconds = 0.9f, To = 1.08f }] });

    public static Image TimeUntil(long moment, string over) =>
        Countdown(() => DeviceClock.Until(moment) is > 0 and var left ? left : null, over);

    public static Window JoinGroup(Action findGroup)
    {
        var window = Notice("Panel_join_Group_for_Battle", Title, Arena(), "گروه پیدا کن",
            Words("اول عضو یک گروه شو", "نبرد میان دو گروه است. عضو که شدی،\nهر ستارهٔ تازهٔ تو برای گروهت شمرده میشود."));
        ((Button)window.Find("btn_ok")!).Click.Add(findGroup);
        return window;
    }

    public static Window TooSmall(int members) => Notice("Panel_10_member_need_for_Battle", Title, Arena(), "باشه",
        Words($"نبرد دستکم {myGrpBattle.FewestMembers} عضو میخواهد", $"گروه تو {Math.Max(1, members)} عضو دارد. دوستانت را دعوت کن!"));

    public static Window NoBattle() => Notice("panel_no_Battle", Title, Arena(), "باشه",
        Words("هنوز حریفی نیست", "همین که نبرد تازهای در راه باشد، زمانش زیر نشان نبرد میآید."));

    public static Window NotStarted(Race battle) => Notice("panel_Battle_not_started", Title, Arena(battle), "باشه",
        Words("نبرد هنوز شروع نشده", "آماده باش! پس از شروع نبرد، هر مرحلهٔ تازه برای گروهت ستاره میآورد."),
        TimeUntil(battle.Start, "بهزودی"));

    public static Window show_1_GrpBattle_disc(Race battle) => Notice("GrpBattle_disc", Title, Arena(battle), "فهمیدم",
        Words("گروهی که ستارهٔ بیشتری بگیرد، برنده است",
            $"ستارههای هر مرحلهٔ تازه شمرده میشوند.\nهر که برای گروه برنده ستاره آورده، {BattleVerdict.Reward} سکه میگیرد."));

    public static Window Finish(Race battle, BattleTotals totals, bool paid)
    {
        var lead = totals.Lead(Metric.Stars);
        var (title, heading, text) = lead switch
        {
            > 0 when paid => ("بردیم!", "تو هم در این برد سهم داشتی!", ""),
            > 0 => ("بردیم!", "گروه ما ستارهٔ بیشتری گرفت", "در نبرد بعدی تو هم ستاره بیاور تا از جایزه سهم ببری."),
            < 0 => ("این بار باختیم", "حریف ستارهٔ بیشتری گرفت", "غصه نخور! در نبرد بعدی جبران میکنیم."),
            _ => ("مساوی شد", "هیچکدام کم نیاوردیم!", "دو گروه درست به یک اندازه ستاره گرفتند."),
        };
        var words = Words(heading, text);
        if (paid) words.Add(Reward());
        var window = Notice(FinishName, title, Arena(battle, lead), paid ? "دریافت جایزه" : "باشه", words,
            Stars("stars_own", totals.Own.Of(Metric.Stars), 162, lead), Stars("stars_rival", totals.Rival.Of(Metric.Stars), -162, -lead));
        if (lead > 0) Celebrate(window);
        return window;
    }

    private static Row Reward() => new("reward")
    {
        Offset = (0, 32), FromRight = true, Gap = 12, Components = [new scale0ta100()],
        Children = [new Image("coin", "coin") { Size = (88, 88) }, new Label($"+{BattleVerdict.Reward}", Type.Amount with { Size = 64 })],
    };

    /// <summary>Astride the foot of the stage, under the name of its group.</summary>
    private static TotalPlate Stars(string name, int sum, float x, int lead)
    {
        var plate = new TotalPlate(name) { Anchor = Anchor.Top, Offset = (x, 242), Sum = sum };
        plate.Add(new Image("star", "star") { Anchor = Anchor.Right, Offset = (34, -3), Size = (56, 56) });
        plate.Wear(lead);
        return plate;
    }

    /// <summary>The winner's shield wears a crown, and the loser's has toppled.</summary>
    private static Column Camp(string label, string picture, string name, float x, int lead)
    {
        var shield = new Image("shield", picture) { Size = (140, 140), Grey = lead < 0, Rotation = lead < 0 ? MathF.Sign(x) * 14 : 0 };
        if (lead > 0)
        {
            shield.Add(new Image("crown", "crown") { Offset = (56, -42), Size = (76, 76), KeepAspect = true, Rotation = -34 });
            shield.Add(new Breathing { To = 1.06f });
        }
        return new(picture)
        {
            Offset = (x, -10), Size = (250, 190), Children = [shield, OthersText.Line(label, name, Type.Heading with { Size = 29 }, 240)],
        };
    }
}
