/*
 * Builds the windows that explain a group battle, tell why the player can't take part yet, or
 * announce its result. Each public method that returns a window fills the shared message window
 * with a battle header, a text panel and sometimes further parts, and leaves opening it to the
 * caller. In the result window, one comparison of the stars selects the words, shields, badges and
 * celebration, so they can't contradict each other. Nothing here pays coins or stores anything.
 */
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>Creates the small windows about group battles, and the header image that all windows about battles share.</summary>
internal static class BattleWindows
{
    public const string Title = "نبرد گروهها";

    /// <summary>
    /// BattleResultPresenter looks for an open window by this name before it opens another result,
    /// so CreateResultWindow must use the same name.
    /// </summary>
    public const string ResultWindowName = "panel_Battle_finish";

    /// <summary>Creates the header image with the shields of both groups. The player's group is on the right.</summary>
    /// <param name="scoreComparison">The result for the player's group: 1 if it has won, -1 if it has lost, otherwise 0.</param>
    public static Image CreateBattleHeader(Contest? battle = null, int scoreComparison = 0) => CreateHeader("stage_battle",
        CreateGroupShield("txt_name_GRP1", "battle_shield_blue", battle?.OwnSide.GroupName ?? "گروه ما", 162, scoreComparison),
        CreateGroupShield("txt_name_GRP2", "battle_shield_red", battle?.RivalSide.GroupName ?? "حریف", -162, -scoreComparison),
        new Image("bolt", "battle_bolt") { Offset = (0, -8), Size = (150, 150), Components = [new PulseAnimation { PeriodSeconds = 0.9f, MaxScale = 1.08f }] });

    /// <summary>
    /// The function reads the device's clock at each call. With 90 seconds left it returns 90. At 0
    /// or later it returns null, never a negative number.
    /// </summary>
    public static Image CreateCountdownTo(long endTime, string endedText) =>
        CreateCountdown(() => DeviceClock.GetSecondsUntil(endTime) is > 0 and var left ? left : null, endedText);

    /// <summary>
    /// The confirming button also starts the group search. The cast and the null-forgiving operator
    /// rely on the message window having a Button named btn_ok; without it, this method throws.
    /// </summary>
    public static Window CreateJoinGroupWindow(Action openGroupSearch)
    {
        var window = CreateContestMessageWindow("Panel_join_Group_for_Battle", Title, CreateBattleHeader(), "گروه پیدا کن",
            CreateTextPanel("اول عضو یک گروه شو", "نبرد میان دو گروه است. عضو که شدی،\nهر ستارهٔ تازهٔ تو برای گروهت شمرده میشود."));
        ((Button)window.Find("btn_ok")!).OnClicked.Add(openGroupSearch);
        return window;
    }

    /// <summary>
    /// The text never names fewer than one member: a count of 0 is shown as 1.
    /// </summary>
    public static Window CreateGroupTooSmallWindow(int memberCount) =>
        CreateContestMessageWindow("Panel_10_member_need_for_Battle", Title, CreateBattleHeader(), "باشه",
        CreateTextPanel($"نبرد دستکم {myGrpBattle.MinGroupMembers} عضو میخواهد", $"گروه تو {Math.Max(1, memberCount)} عضو دارد. دوستانت را دعوت کن!"));

    public static Window CreateNoBattleWindow() => CreateContestMessageWindow("panel_no_Battle", Title, CreateBattleHeader(), "باشه",
        CreateTextPanel("هنوز حریفی نیست", "همین که نبرد تازهای در راه باشد، زمانش زیر نشان نبرد میآید."));

    /// <summary>
    /// The countdown runs to the start of the battle, not to its end.
    /// </summary>
    public static Window CreateNotStartedWindow(Contest battle) =>
        CreateContestMessageWindow("panel_Battle_not_started", Title, CreateBattleHeader(battle), "باشه",
        CreateTextPanel("نبرد هنوز شروع نشده", "آماده باش! پس از شروع نبرد، هر مرحلهٔ تازه برای گروهت ستاره میآورد."),
        CreateCountdownTo(battle.StartTime, "بهزودی"));

    /// <summary>
    /// The promised amount comes from the constant that BattleResultPresenter pays, so the text and
    /// the payment stay equal.
    /// </summary>
    public static Window show_1_GrpBattle_disc(Contest battle) => CreateContestMessageWindow("GrpBattle_disc", Title, CreateBattleHeader(battle), "فهمیدم",
        CreateTextPanel("گروهی که ستارهٔ بیشتری بگیرد، برنده است",
            $"ستارههای هر مرحلهٔ تازه شمرده میشوند.\nهر که برای گروه برنده ستاره آورده، {BattleResultPresenter.WinRewardCoins} سکه میگیرد."));

    /// <summary>
    /// Pass true for wasRewardGiven only after the coins were paid, because the window then
    /// presents them as received. BattleResultPresenter settles the payment first and passes on its
    /// outcome.
    /// </summary>
    public static Window CreateResultWindow(Contest battle, BattleScores scores, bool wasRewardGiven)
    {
        var scoreComparison = scores.CompareScores(ContestMetric.Stars);
        // The arm with the condition must stay before the plain win. With 12 stars against 9 the
        // comparison is 1: a paid player gets the first arm, while one who took no part, or was
        // paid before, gets the second. The first arm's text is empty because the reward row is
        // added to that panel.
        var (title, heading, text) = scoreComparison switch
        {
            > 0 when wasRewardGiven => ("بردیم!", "تو هم در این برد سهم داشتی!", ""),
            > 0 => ("بردیم!", "گروه ما ستارهٔ بیشتری گرفت", "در نبرد بعدی تو هم ستاره بیاور تا از جایزه سهم ببری."),
            < 0 => ("این بار باختیم", "حریف ستارهٔ بیشتری گرفت", "غصه نخور! در نبرد بعدی جبران میکنیم."),
            _ => ("مساوی شد", "هیچکدام کم نیاوردیم!", "دو گروه درست به یک اندازه ستاره گرفتند."),
        };
        var textPanel = CreateTextPanel(heading, text);
        if (wasRewardGiven) textPanel.Add(CreateRewardRow());
        // The rival's badge gets the negated comparison, so a win of 1 for the player's group is
        // -1 for the rival, and a tie stays 0 for both. The offsets 162 and -162 match those of
        // the shields in the header.
        var window = CreateContestMessageWindow(
            ResultWindowName, title, CreateBattleHeader(battle, scoreComparison), wasRewardGiven ? "دریافت جایزه" : "باشه", textPanel,
            CreateStarTotalBadge("stars_own", scores.OwnGroupScores.GetScore(ContestMetric.Stars), 162, scoreComparison),
            CreateStarTotalBadge("stars_rival", scores.RivalGroupScores.GetScore(ContestMetric.Stars), -162, -scoreComparison));
        // A win is celebrated even when the player gets no coins.
        if (scoreComparison > 0) AddCelebration(window);
        return window;
    }

    private static Row CreateRewardRow() => new("reward")
    {
        Offset = (0, 32), IsRightToLeft = true, ChildSpacing = 12, Components = [new scale0ta100()],
        Children = [new Image("coin", "coin") { Size = (88, 88) },
            new Label($"+{BattleResultPresenter.WinRewardCoins}", TextStyles.LargeAmount with { FontSize = 64 })],
    };

    /// <summary>Creates the badge with the stars of a group. It is at the bottom edge of the header image, below the group's name.</summary>
    private static GroupScoreBadge CreateStarTotalBadge(string name, int starCount, float x, int scoreComparison)
    {
        var badge = new GroupScoreBadge(name) { Anchor = Anchor.Top, Offset = (x, 242), Total = starCount };
        badge.Add(new Image("star", "star") { Anchor = Anchor.Right, Offset = (34, -3), Size = (56, 56) });
        badge.UpdateColor(scoreComparison);
        return badge;
    }

    /// <summary>Creates the shield with the name of a group. The winner's shield has a crown. The loser's shield is grey and tilted.</summary>
    private static Column CreateGroupShield(string labelName, string spriteName, string groupName, float x, int scoreComparison)
    {
        // The sign of x makes a losing shield tilt by 14 on one side of the header and by -14 on
        // the other. In a tie, neither shield is grey, tilted or crowned.
        var shield = new Image("shield", spriteName)
        {
            Size = (140, 140), IsGrey = scoreComparison < 0, Rotation = scoreComparison < 0 ? MathF.Sign(x) * 14 : 0
        };
        if (scoreComparison > 0)
        {
            shield.Add(new Image("crown", "crown") { Offset = (56, -42), Size = (76, 76), KeepsAspectRatio = true, Rotation = -34 });
            // The pulse is added to the shield, not to the column, so the group's name isn't part
            // of it.
            shield.Add(new PulseAnimation { MaxScale = 1.06f });
        }
        return new(spriteName)
        {
            Offset = (x, -10), Size = (250, 190),
            Children = [shield, PlayerWrittenTextFormatter.CreateSingleLineLabel(labelName, groupName, TextStyles.Heading with { FontSize = 29 }, 240)],
        };
    }
}
