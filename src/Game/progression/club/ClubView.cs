/*
 * Builds the club page of one player as a single list row of fixed height. The row's factory picks
 * the view: a null member gets an explanation with greyed pictures, anybody else a ribbon with the
 * title, the wins of the day and the statues. The numbers come from the given ClubRecord, and
 * nothing here stores or requests them. Badges and statues stand in three columns, which both
 * views place with CardX so that they line up.
 */
using Tarnvik.MainPage;
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>A player in the club: title, wins of the day with their badges, and statues. Or a word for who is not in it.</summary>
internal static class ClubView
{
    private const float RowHeight = 870, CardWidth = 190, CardSpacing = 197, BarWidth = 548;

    private static readonly TextStyle ribbonStyle = TextStyles.PinkTitle with { Size = 33, Outline = 3.4f };
    private static readonly TextStyle amountStyle = TextStyles.Amount with { Size = 44, Outline = 4 };

    /// <summary>Large pictures that most players see: few have all badges and statues.</summary>
    public static readonly string[] RequiredSheets =
        ["club_crown", .. ClubRecord.BadgeThresholds.Select(static wins => $"club_badge_{wins}_off"), "club_statue_1_off", "club_statue_2_off", "club_statue_3_off"];

    /// <param name="member">Null for somebody outside the club.</param>
    public static ListRow set_pelvariClub_state_inUI(ClubRecord? member, bool isOwn) =>
        new(RowHeight, () => member == null ? CreateNonMemberView(isOwn) : CreateMemberView(member));

    /// <summary>
    /// Only the element's name and the title depend on isOwn. The badges and statues use the same
    /// "_off" pictures that a member sees before earning them.
    /// </summary>
    private static Element CreateNonMemberView(bool isOwn) => new(isOwn ? "pelvariClub_karbar_notActive" : "pelvariClub_other_notActive")
    {
        Children =
        [
            UiParts.Icon("crown", "club_crown", 190).FromTop(0, 150),
            CreateFittedLabel("title", isOwn ? "هنوز عضو باشگاه نیستی" : "این بازیکن عضو باشگاه نیست", TextStyles.Name with { Size = 36 }, 540).FromTop(0, 290),
            new Label("txt", "هر کس چالش ده پله را تا آخر بالا برود عضو میشود، و برای بردهای تازه و روزهای بازیاش نشان و تندیس میگیرد.", TextStyles.Secondary)
            {
                Size = (520, 130), Wraps = true,
            }.FromTop(0, 390),
            .. ClubRecord.BadgeThresholds.Select(static (wins, i) => UiParts.Icon("badge", $"club_badge_{wins}_off", 130).FromTop(CardX(i), 540)),
            .. Enumerable.Range(0, 3).Select(static i => UiParts.Icon("statue", $"club_statue_{i + 1}_off", 210).FromTop(CardX(i), 730)),
        ],
    };

    private static Element CreateMemberView(ClubRecord member) => new("pelvariClub_mainContent")
    {
        Children =
        [
            new Image("ribbon", Skin.Ribbon.SpriteName)
            {
                Size = (420, 84), ScalesWithHeight = true,
                Children = [CreateFittedLabel("tex_mainTitle_peyvastegi", member.Title, ribbonStyle, 270).FromTop(0, 31)],
            }.FromTop(0, 42),
            .. set_win_inDay_inUI(member),
            .. set_peyvestegi_inUI(member),
        ],
    };

    /// <summary>
    /// BadgeCounts is matched to BadgeThresholds by position, so both must keep the same order, and
    /// a count without a threshold would be out of range.
    /// </summary>
    private static Element[] set_win_inDay_inUI(ClubRecord member) =>
    [
        Heading("بردهای امروز").FromTop(0, 102),
        new Row("wins")
        {
            Anchor = Anchor.TopRight, Offset = (-24, 112), FromRight = true, Gap = 10, Align = (0.5f, 0.5f),
            Children =
            [
                // With an outline, the zero of a Persian font is a ring.
                new Label("tex_other_winNeshan_inDay", $"{member.WinsToday}", member.WinsToday == 0 ? TextStyles.Name : amountStyle),
                new Label("برد", TextStyles.Name),
            ],
        },
        CreateFittedLabel("tex_next_winNeshan_inDay", NextBadgeText(member), TextStyles.Secondary, 330, TextAlign.Left).FromTop(-108, 148),
        WinBar(member.WinsToday).FromTop(0, 202),
        .. member.BadgeCounts.Select(static (count, i) => CreateBadgeCard(ClubRecord.BadgeThresholds[i], count).FromTop(CardX(i), 354)),
    ];

    /// <summary>
    /// The days fill one statue after the other. With 20 days played and statues of 7, 30 and 100
    /// days, the cards get 7, 13 and 0. The fixed 3 has to match the length of Statues.
    /// </summary>
    private static Element[] set_peyvestegi_inUI(ClubRecord member) =>
    [
        Heading("روزهای بازی برای هر تندیس", line: 80).FromTop(0, 498),
        .. Enumerable.Range(0, 3).Select(i => CreateStatueCard(i, member.DaysForStatue(i)).FromTop(CardX(i), 696)),
    ];

    /// <summary>
    /// A threshold that has just been reached no longer counts as the next one: 30 wins give 20 to
    /// go, to the badge for 50. From 100 wins on the text is empty.
    /// </summary>
    private static string NextBadgeText(ClubRecord member) => member.WinsToNextBadge is { } missing ? $"{missing} برد تازه تا نشان بعدی" : "";

    /// <summary>
    /// Place 0 is at the right, in Persian reading order: places 0, 1 and 2 give 197, 0 and -197
    /// from the centre. With cards 190 wide this leaves gaps of 7.
    /// </summary>
    private static float CardX(int place) => CardSpacing * (1 - place);

    /// <param name="line">How long it is at each side of the text.</param>
    private static Element Heading(string text, float line = 170)
    {
        var colour = Color.Hex("#D3BFF0");
        // The two lines leave BarWidth minus twice their length for the text: 208 with the default
        // of 170, and 388 with 80, which the longer heading of the statues uses.
        return new CustomDrawing("heading", (painter, size) =>
        {
            painter.Rect(SkiaSharp.SKRect.Create(0, 21, line, 3), colour);
            painter.Rect(SkiaSharp.SKRect.Create(size.X - line, 21, line, 3), colour);
        })
        { Size = (BarWidth, 44), Children = [new Label(text, TextStyles.Body)] };
    }

    private static ProgressBar WinBar(int wins)
    {
        // The last threshold is the full length of the bar, so BadgeThresholds must stay in
        // ascending order.
        var most = ClubRecord.BadgeThresholds[^1];
        var bar = new ProgressBar("BarCH_win_inDay", Skin.GreenBar) { Size = (BarWidth, 40), Value = Fraction(wins, most) };
        foreach (var needed in ClubRecord.BadgeThresholds)
        {
            var node = CreateNumberNode(needed, wins >= needed ? "done" : "locked", 64);
            if (wins >= needed) node.Add(UiParts.Icon($"tik_{needed}_win", "check", 36).FromTop(24, 6));
            // Measured from the right end, as the places of the cards are. On a bar of 548, the
            // node for 50 sits at 0 and the one for 30 at about 110. The node for 100 would sit on
            // the left end at -274, so it is held at -252, 22 inside the bar.
            bar.Add(node.FromTop(MathF.Max(BarWidth * (0.5f - Fraction(needed, most)), 22 - BarWidth / 2), 20));
        }
        return bar;
    }

    /// <summary>
    /// Lit by how often the badge was ever earned, not by today's wins, so a card can be lit while
    /// its node on the bar is still locked.
    /// </summary>
    private static Image CreateBadgeCard(int wins, int count) => new($"badge_{wins}", count > 0 ? Skin.Card.SpriteName : "step_row_locked")
    {
        Size = (CardWidth, 224),
        Children =
        [
            UiParts.Icon(count > 0 ? "on" : "off", $"club_badge_{wins}{(count > 0 ? "" : "_off")}", 156).FromTop(0, 90),
            CreateFittedLabel("count", $"{count} بار", count > 0 ? TextStyles.Body : TextStyles.Secondary with { Size = 28 }, 160).FromTop(0, 186),
        ],
    };

    private static Image CreateStatueCard(int place, int days)
    {
        var (needed, title) = ClubRecord.Statues[place];
        // A card has three looks: untouched at 0 days, begun, and full. The comparison is >=
        // because a full last statue reports all days played, for example 137 where 100 are
        // needed.
        var (isBegun, isFull) = (days > 0, days >= needed);
        var words = TextStyles.Body with { Size = 26, Color = isFull ? Palette.OnGold : isBegun ? TextStyles.Body.Color : TextStyles.Secondary.Color };
        var card = new Image($"statue_{place + 1}", isFull ? Skin.MyRow.SpriteName : isBegun ? Skin.Card.SpriteName : "step_row_locked")
        {
            Size = (CardWidth, 340),
            Children =
            [
                new Image(isBegun ? "on" : "off", $"club_statue_{place + 1}{(isBegun ? "" : "_off")}").FromTop(0, 120),
                CreateFittedLabel("title", title, words, 168).FromTop(0, 248),
                isFull ? CreateFittedLabel("count", $"{days} روز", words, 104).FromTop(24, 294) : CountBar(days, needed, (160, 36)).FromTop(0, 294),
            ],
        };
        // A full statue has no bar: its number of days moves 24 to the right to make room for this
        // tick.
        if (isFull) card.Add(UiParts.Icon("tik", "check", 44).FromTop(-50, 294));
        return card;
    }
}
