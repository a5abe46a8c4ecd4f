/*
 * Builds one list row from a club record, or from null for a player outside the club. The entry
 * method picks one of two layouts: greyed images with an explanation, or a title ribbon followed
 * by a section for today's wins and one for days of play. Nothing here reads storage or keeps
 * state, so a changed record shows only when a row is built again. Badges and statues are matched
 * to their data by index, and positions are fixed numbers measured from the top centre of the row.
 */
using Tarnvik.MainPage;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Shows a player's title, wins, badges and statues in the club. For a player who isn't a member, explains how to join.</summary>
internal static class ClubMembershipView
{
    /// <summary>
    /// Three cards at this spacing leave gaps of 7 and cover 2 * 197 + 190 = 584, slightly more
    /// than the bar and headings.
    /// </summary>
    private const float RowHeight = 870, CardWidth = 190, CardSpacing = 197, BarWidth = 548;

    private static readonly TextStyle ribbonStyle = TextStyles.TitleOnPink with { FontSize = 33, OutlineWidth = 3.4f };
    private static readonly TextStyle amountStyle = TextStyles.LargeAmount with { FontSize = 44, OutlineWidth = 4 };

    /// <summary>The images to load in advance. Most players have earned few badges and statues, so only the images for unearned ones are included.</summary>
    public static readonly string[] RequiredSpriteSheets =
        ["club_crown", .. ClubMemberRecord.BadgeThresholds.Select(static wins => $"club_badge_{wins}_off"), "club_statue_1_off", "club_statue_2_off",
            "club_statue_3_off"];

    /// <summary>
    /// The view is created inside the callback, from the record captured here. isOwn matters only
    /// when member is null, because it selects the wording for non-members.
    /// </summary>
    public static ListRow set_pelvariClub_state_inUI(ClubMemberRecord? member, bool isOwn) =>
        new(RowHeight, () => member == null ? CreateNonMemberView(isOwn) : CreateMemberView(member));

    private static Element CreateNonMemberView(bool isOwn) => new(isOwn ? "pelvariClub_karbar_notActive" : "pelvariClub_other_notActive")
    {
        Children =
        [
            UiFactory.CreateIcon("crown", "club_crown", 190).WithOffsetFromTopCentre(0, 150),
            CreateFittedLabel("title", isOwn ? "هنوز عضو باشگاه نیستی" : "این بازیکن عضو باشگاه نیست", TextStyles.ListRowTitle with { FontSize = 36 }, 540)
                .WithOffsetFromTopCentre(0, 290),
            new Label("txt", "هر کس چالش ده پله را تا آخر بالا برود عضو میشود، و برای بردهای تازه و روزهای بازیاش نشان و تندیس میگیرد.",
                TextStyles.SecondaryText)
            {
                Size = (520, 130), WrapsLines = true,
            }.WithOffsetFromTopCentre(0, 390),
            .. ClubMemberRecord.BadgeThresholds.Select(
                static (wins, i) => UiFactory.CreateIcon("badge", $"club_badge_{wins}_off", 130).WithOffsetFromTopCentre(GetCardX(i), 540)),
            .. Enumerable.Range(0, 3)
                .Select(static i => UiFactory.CreateIcon("statue", $"club_statue_{i + 1}_off", 210).WithOffsetFromTopCentre(GetCardX(i), 730)),
        ],
    };

    /// <summary>
    /// Both sections are spread into the same parent and share its top as their origin, so making
    /// the wins section taller means moving the offsets of the statue section too.
    /// </summary>
    private static Element CreateMemberView(ClubMemberRecord member) => new("pelvariClub_mainContent")
    {
        Children =
        [
            new Image("ribbon", Skin.TitleRibbon.SpriteName)
            {
                Size = (420, 84), ScalesBordersWithHeight = true,
                Children = [CreateFittedLabel("tex_mainTitle_peyvastegi", member.Title, ribbonStyle, 270).WithOffsetFromTopCentre(0, 31)],
            }.WithOffsetFromTopCentre(0, 42),
            .. set_win_inDay_inUI(member),
            .. set_peyvestegi_inUI(member),
        ],
    };

    /// <summary>
    /// The bar and the text use today's wins, while the cards use the stored badge totals.
    /// BadgeCounts must not be longer than BadgeThresholds, because its index looks up the
    /// threshold.
    /// </summary>
    private static Element[] set_win_inDay_inUI(ClubMemberRecord member) =>
    [
        CreateHeading("بردهای امروز").WithOffsetFromTopCentre(0, 102),
        new Row("wins")
        {
            Anchor = Anchor.TopRight, Offset = (-24, 112), IsRightToLeft = true, ChildSpacing = 10, ChildAlignment = (0.5f, 0.5f),
            Children =
            [
                // The Persian zero is a small dot. With an outline, it would look like a ring.
                new Label("tex_other_winNeshan_inDay", $"{member.WinsToday}", member.WinsToday == 0 ? TextStyles.ListRowTitle : amountStyle),
                new Label("برد", TextStyles.ListRowTitle),
            ],
        },
        CreateFittedLabel("tex_next_winNeshan_inDay", GetNextBadgeText(member), TextStyles.SecondaryText, 330, TextAlign.Left)
            .WithOffsetFromTopCentre(-108, 148),
        CreateDailyWinProgressBar(member.WinsToday).WithOffsetFromTopCentre(0, 202),
        .. member.BadgeCounts.Select(
            static (count, i) => CreateBadgeCard(ClubMemberRecord.BadgeThresholds[i], count).WithOffsetFromTopCentre(GetCardX(i), 354)),
    ];

    /// <summary>
    /// Each statue counts only the days after the previous one was earned. For example, 20 days
    /// give 7 of 7, 13 of 30 and 0 of 100.
    /// </summary>
    private static Element[] set_peyvestegi_inUI(ClubMemberRecord member) =>
    [
        CreateHeading("روزهای بازی برای هر تندیس", lineLength: 80).WithOffsetFromTopCentre(0, 498),
        .. Enumerable.Range(0, 3).Select(i => CreateStatueProgressCard(i, member.CountDaysTowardsStatue(i)).WithOffsetFromTopCentre(GetCardX(i), 696)),
    ];

    /// <summary>
    /// With 35 wins, the text names the 15 missing for the badge at 50. From 100 wins on,
    /// WinsToNextBadge is null and the label stays empty.
    /// </summary>
    private static string GetNextBadgeText(ClubMemberRecord member) => member.WinsToNextBadge is { } missing ? $"{missing} برد تازه تا نشان بعدی" : "";

    /// <summary>
    /// Cards run from right to left, as Persian is read: indexes 0, 1 and 2 give 197, 0 and -197.
    /// </summary>
    private static float GetCardX(int cardIndex) => CardSpacing * (1 - cardIndex);

    /// <summary>
    /// The two lines leave BarWidth - 2 * lineLength for the text: 208 by default, and 388 with the
    /// length of 80 that the longer statue heading passes.
    /// </summary>
    private static Element CreateHeading(string text, float lineLength = 170)
    {
        var colour = Color.FromHex("#D3BFF0");
        return new CustomDrawing("heading", (painter, size) =>
        {
            painter.DrawRect(SkiaSharp.SKRect.Create(0, 21, lineLength, 3), colour);
            painter.DrawRect(SkiaSharp.SKRect.Create(size.X - lineLength, 21, lineLength, 3), colour);
        })
        { Size = (BarWidth, 44), Children = [new Label(text, TextStyles.BodyText)] };
    }

    private static ProgressBar CreateDailyWinProgressBar(int winsToday)
    {
        // The last threshold is the full length of the bar, so BadgeThresholds must stay in
        // ascending order.
        var most = ClubMemberRecord.BadgeThresholds[^1];
        var bar = new ProgressBar("BarCH_win_inDay", Skin.GreenBar) { Size = (BarWidth, 40), Progress = CalculateProgressFraction(winsToday, most) };
        foreach (var needed in ClubMemberRecord.BadgeThresholds)
        {
            // Reaching the threshold exactly counts as done, which matches how badges are granted.
            var node = CreateNumberBadge(needed, winsToday >= needed ? "done" : "locked", 64);
            if (winsToday >= needed) node.Add(UiFactory.CreateIcon($"tik_{needed}_win", "check", 36).WithOffsetFromTopCentre(24, 6));
            // Higher thresholds lie further left. A fraction of 0.5 gives the centre, and a
            // fraction of 1 would give -274, the very end of the bar, so the limit of 22 - 274 =
            // -252 keeps that node further in.
            bar.Add(node.WithOffsetFromTopCentre(MathF.Max(BarWidth * (0.5f - CalculateProgressFraction(needed, most)), 22 - BarWidth / 2), 20));
        }
        return bar;
    }

    private static Image CreateBadgeCard(int requiredWins, int earnedCount) =>
        new($"badge_{requiredWins}", earnedCount > 0 ? Skin.Card.SpriteName : "step_row_locked")
        {
            Size = (CardWidth, 224),
            Children =
        [
            UiFactory.CreateIcon(earnedCount > 0 ? "on" : "off", $"club_badge_{requiredWins}{(earnedCount > 0 ? "" : "_off")}", 156)
                .WithOffsetFromTopCentre(0, 90),
            CreateFittedLabel("count", $"{earnedCount} بار", earnedCount > 0 ? TextStyles.BodyText : TextStyles.SecondaryText with { FontSize = 28 }, 160)
                .WithOffsetFromTopCentre(0, 186),
        ],
        };

    /// <summary>
    /// daysPlayed is the count towards this statue, capped at the days needed. Only the last
    /// statue, once earned, receives the total instead: 150 days show as 150, not 100.
    /// </summary>
    private static Image CreateStatueProgressCard(int statueIndex, int daysPlayed)
    {
        var (needed, title) = ClubMemberRecord.StatueAwards[statueIndex];
        // Three looks follow from these flags: locked at zero days, begun from the first day, and
        // full. A full statue is also begun, so isFull has to be tested first below.
        var (isBegun, isFull) = (daysPlayed > 0, daysPlayed >= needed);
        var textStyle = TextStyles.BodyText with
        {
            FontSize = 26,
            Color = isFull ? Palette.OutlineOnGold : isBegun ? TextStyles.BodyText.Color : TextStyles.SecondaryText.Color
        };
        var card = new Image($"statue_{statueIndex + 1}", isFull ? Skin.HighlightedRow.SpriteName : isBegun ? Skin.Card.SpriteName : "step_row_locked")
        {
            Size = (CardWidth, 340),
            Children =
            [
                new Image(isBegun ? "on" : "off", $"club_statue_{statueIndex + 1}{(isBegun ? "" : "_off")}").WithOffsetFromTopCentre(0, 120),
                CreateFittedLabel("title", title, textStyle, 168).WithOffsetFromTopCentre(0, 248),
                isFull
                    ? CreateFittedLabel("count", $"{daysPlayed} روز", textStyle, 104).WithOffsetFromTopCentre(24, 294)
                    : CreateCountBar(daysPlayed, needed, (160, 36)).WithOffsetFromTopCentre(0, 294),
            ],
        };
        // The tick takes the space to the left of the day count, which is shifted right by 24 to
        // make room for it.
        if (isFull) card.Add(UiFactory.CreateIcon("tik", "check", 44).WithOffsetFromTopCentre(-50, 294));
        return card;
    }
}
