using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The small windows of the battle, and the stage that all of its windows share.</summary>
internal static class BattleWindows
{
    public const string Title = "نبرد گروهها";

    /// <summary>The window that tells how a battle has ended.</summary>
    public const string ResultWindowName = "panel_Battle_finish";

    /// <summary>The player's group stands at the right.</summary>
    /// <param name="lead">How it has ended for that group: -1, 0 or 1.</param>
    public static Image BattleStage(Race? battle = null, int lead = 0) => Stage("stage_battle",
        GroupShield("txt_name_GRP1", "battle_shield_blue", battle?.Own.Name ?? "گروه ما", 162, lead),
        GroupShield("txt_name_GRP2", "battle_shield_red", battle?.Rival.Name ?? "حریف", -162, -lead),
        new Image("bolt", "battle_bolt") { Offset = (0, -8), Size = (150, 150), Components = [new PulseAnimation { Seconds = 0.9f, MaxScale = 1.08f }] });

    public static Image CountdownTo(long moment, string over) =>
        Countdown(() => DeviceClock.Until(moment) is > 0 and var left ? left : null, over);

    public static Window JoinGroup(Action findGroup)
    {
        var window = MessageWindow("Panel_join_Group_for_Battle", Title, BattleStage(), "گروه پیدا کن",
            TextPanel("اول عضو یک گروه شو", "نبرد میان دو گروه است. عضو که شدی،\nهر ستارهٔ تازهٔ تو برای گروهت شمرده میشود."));
        ((Button)window.Find("btn_ok")!).Clicked.Add(findGroup);
        return window;
    }

    public static Window GroupTooSmall(int members) => MessageWindow("Panel_10_member_need_for_Battle", Title, BattleStage(), "باشه",
        TextPanel($"نبرد دستکم {myGrpBattle.MinMembers} عضو میخواهد", $"گروه تو {Math.Max(1, members)} عضو دارد. دوستانت را دعوت کن!"));

    public static Window NoBattle() => MessageWindow("panel_no_Battle", Title, BattleStage(), "باشه",
        TextPanel("هنوز حریفی نیست", "همین که نبرد تازهای در راه باشد، زمانش زیر نشان نبرد میآید."));

    public static Window NotStarted(Race battle) => MessageWindow("panel_Battle_not_started", Title, BattleStage(battle), "باشه",
        TextPanel("نبرد هنوز شروع نشده", "آماده باش! پس از شروع نبرد، هر مرحلهٔ تازه برای گروهت ستاره میآورد."),
        CountdownTo(battle.Start, "بهزودی"));

    public static Window show_1_GrpBattle_disc(Race battle) => MessageWindow("GrpBattle_disc", Title, BattleStage(battle), "فهمیدم",
        TextPanel("گروهی که ستارهٔ بیشتری بگیرد، برنده است",
            $"ستارههای هر مرحلهٔ تازه شمرده میشوند.\nهر که برای گروه برنده ستاره آورده، {BattleResultPresenter.RewardCoins} سکه میگیرد."));

    public static Window ResultWindow(Race battle, BattleTotals totals, bool paid)
    {
        var lead = totals.LeadSign(RaceMetric.Stars);
        var (title, heading, text) = lead switch
        {
            > 0 when paid => ("بردیم!", "تو هم در این برد سهم داشتی!", ""),
            > 0 => ("بردیم!", "گروه ما ستارهٔ بیشتری گرفت", "در نبرد بعدی تو هم ستاره بیاور تا از جایزه سهم ببری."),
            < 0 => ("این بار باختیم", "حریف ستارهٔ بیشتری گرفت", "غصه نخور! در نبرد بعدی جبران میکنیم."),
            _ => ("مساوی شد", "هیچکدام کم نیاوردیم!", "دو گروه درست به یک اندازه ستاره گرفتند."),
        };
        var words = TextPanel(heading, text);
        if (paid) words.Add(RewardRow());
        var window = MessageWindow(ResultWindowName, title, BattleStage(battle, lead), paid ? "دریافت جایزه" : "باشه", words,
            StarTotal("stars_own", totals.Own.Of(RaceMetric.Stars), 162, lead), StarTotal("stars_rival", totals.Rival.Of(RaceMetric.Stars), -162, -lead));
        if (lead > 0) Celebrate(window);
        return window;
    }

    private static Row RewardRow() => new("reward")
    {
        Offset = (0, 32), FromRight = true, Gap = 12, Components = [new scale0ta100()],
        Children = [new Image("coin", "coin") { Size = (88, 88) }, new Label($"+{BattleResultPresenter.RewardCoins}", TextStyles.Amount with { Size = 64 })],
    };

    /// <summary>Astride the foot of the stage, under the name of its group.</summary>
    private static BattleTotalPlate StarTotal(string name, int sum, float x, int lead)
    {
        var plate = new BattleTotalPlate(name) { Anchor = Anchor.Top, Offset = (x, 242), Total = sum };
        plate.Add(new Image("star", "star") { Anchor = Anchor.Right, Offset = (34, -3), Size = (56, 56) });
        plate.ApplyLead(lead);
        return plate;
    }

    /// <summary>The winner's shield wears a crown, and the loser's has toppled.</summary>
    private static Column GroupShield(string label, string picture, string name, float x, int lead)
    {
        var shield = new Image("shield", picture) { Size = (140, 140), IsGrey = lead < 0, Rotation = lead < 0 ? MathF.Sign(x) * 14 : 0 };
        if (lead > 0)
        {
            shield.Add(new Image("crown", "crown") { Offset = (56, -42), Size = (76, 76), KeepAspect = true, Rotation = -34 });
            shield.Add(new PulseAnimation { MaxScale = 1.06f });
        }
        return new(picture)
        {
            Offset = (x, -10), Size = (250, 190), Children = [shield, UntrustedText.Line(label, name, TextStyles.Heading with { Size = 29 }, 240)],
        };
    }
}
