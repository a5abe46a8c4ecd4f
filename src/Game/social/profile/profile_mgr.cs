/*
 * Draws a player's honours as a fixed layout of shelves: season badges, star tournament cards,
 * daily challenge trophies and two rows of level trophies. The constructor does all the work once
 * from a PlayerHonours, so new data needs a new instance. Throughout, a count of null means that
 * the trophy was not won and makes it grey, while a number, even 0, shows it in colour. Vertical
 * positions are absolute, so a change to one shelf's height means moving the shelves below it and
 * adjusting FullHeight.
 */
namespace Tarnvik.Social;

/// <summary>Shows a player's trophies on shelves.</summary>
public sealed class profile_mgr : Element
{
    /// <summary>
    /// ProfileWindow uses this as the height of the list row. The last shelf starts at 762 and its
    /// trophies are 84 + 24 = 108 high, so the content ends at 870.
    /// </summary>
    public const float FullHeight = 880;

    /// <summary>
    /// Both the number of stairs drawn and the step that earns the badge for reaching the top.
    /// </summary>
    private const int StairCount = 10;

    private static readonly Color separatorColor = Color.FromHex("#C9B2F0");
    private static readonly TextStyle trophyCountStyle = TextStyles.CounterNumber with { FontSize = 20, OutlineWidth = 0 };

    public profile_mgr(PlayerHonours honours) : base("eftekharat_mamuli")
    {
        Size = (AutoSize, FullHeight);
        AddShelf("ده پله", 20, 8, PlayerHonours.ChallengeSeasons.Select(season => CreateSeasonBadge(season, honours.GetHighestChallengeStep(season))));
        AddShelf("مسابقهٔ ستارهها", 310, 8,
            PlayerHonours.StarTournamentTrophies.Select(trophy => CreateStarTrophyCard(trophy, honours.GetTrophyCount(trophy))));
        AddShelf("چالشهای روزانه", 470, 5,
            PlayerHonours.DailyChallengeTrophies.Select(trophy => CreateTrophyWithCount(trophy, honours.GetTrophyCount(trophy), 78)));
        AddShelf("جام قنادها", 626, 12, PlayerHonours.LevelTrophies[..6].Select(CreateLevelTrophy));
        // The second row of level trophies has no heading, so it skips AddShelf. The first row
        // starts at 626 + 22 = 648 and ends at 756, just above this one at 762.
        Add(CreateShelfRow(762, 12, PlayerHonours.LevelTrophies[6..].Select(CreateLevelTrophy)));

        Element CreateLevelTrophy(Trophy trophy)
        {
            var trophyElement = CreateTrophyWithCount(trophy, honours.GetTrophyCount(trophy), 84);
            // The outline of the number follows the picture: grey for a trophy without a count,
            // like the faded image behind it.
            var outline = honours.GetTrophyCount(trophy) == null ? Color.FromHex("#A9A2B8") : Palette.OutlineOnPink;
            trophyElement.Add(new Label("number", trophy.Name, TextStyles.CounterNumber with { FontSize = 25, OutlineColor = outline })
                .WithOffsetFromTopCentre(0, 31));
            return trophyElement;
        }
    }

    private void AddShelf(string title, float y, float gap, IEnumerable<Element> elements)
    {
        var titleLabel = new Label(title, TextStyles.BodyText with { FontSize = 26 });
        // Makes both lines and the title fill a width of 566, with a gap of 16 on each side of the
        // title. A title 166 wide gives (566 - 166) / 2 - 16 = 184, and 184 + 16 + 166 + 16 + 184
        // = 566. A title wider than 534 would make the length negative.
        var lineLength = (566 - titleLabel.MeasureContent(AutoSize).X) / 2 - 16;
        CustomDrawing CreateSeparator() =>
            new("rule", static (painter, size) => painter.DrawRect(new(0, 0, size.X, size.Y), separatorColor)) { Size = (lineLength, 3) };
        Add(new Row("heading") { ChildSpacing = 16, Children = [CreateSeparator(), titleLabel, CreateSeparator()] }.WithOffsetFromTopCentre(0, y));
        Add(CreateShelfRow(y + 22, gap, elements));
    }

    private static Row CreateShelfRow(float top, float gap, IEnumerable<Element> elements) =>
        new("shelf") { Anchor = Anchor.Top, Offset = (0, top), ChildSpacing = gap, IsRightToLeft = true, Children = [.. elements] };

    /// <summary>Creates the badge for one season of the ten-step challenge. An invalid step number results in an empty badge.</summary>
    private static Image CreateSeasonBadge(ChallengeSeason season, int bestStep)
    {
        // The order of the cases matters: steps up to 10 are settled before the season is
        // consulted, so only higher steps can be a win. With a LastWinningStep of 11, step 10
        // shows the badge for ten, 11 shows the winner's badge, and 12 falls through to the last
        // case with no text.
        var (name, badgeSuffix, text) = bestStep switch
        {
            < 1 => ("sherakNakarde", "none", "شرکت نکرده"),
            <= 6 => ("neshn_16", "1_6", $"پلهٔ {bestStep}"),
            <= 9 => ("neshn_79", "7_9", $"پلهٔ {bestStep}"),
            StairCount => ("neshn_10", "10", $"پلهٔ {bestStep}"),
            _ when bestStep <= season.LastWinningStep => ("neshn_winner", "winner", "برنده"),
            _ => ("neshn_all", "none", ""),
        };
        var isWon = badgeSuffix == "winner";
        // An invalid step above the season's last winning step lights no stairs. A winning step
        // such as 11 lights all ten, since the stair indexes end at 9, and a step below 1 lights
        // none.
        var reachedStairCount = bestStep <= season.LastWinningStep ? bestStep : 0;
        return new Image(season.Key, (isWon ? Skin.HighlightedRow : Skin.Card).SpriteName)
        {
            Size = (192, 240),
            Children =
            [
                new Label(season.Name, TextStyles.SecondaryText with { FontSize = 22 }) { Color = isWon ? Palette.PaleBrown : null }.WithOffsetFromTopCentre(
                    0, 27),
                new Image(name, "challenge_badge_" + badgeSuffix) { Size = (104, 104) }.WithOffsetFromTopCentre(0, 94),
                .. Enumerable.Range(0, StairCount).Select(stair => CreateStairImage(stair, stair < reachedStairCount)),
                new Label("Text", text, (bestStep < 1 ? TextStyles.SecondaryText : TextStyles.BodyText) with { FontSize = 23 }) { Color = isWon
                    ? Palette.Brown
                    : null }
                    .WithOffsetFromTopCentre(0, 208),
            ],
        };
    }

    /// <summary>
    /// The stairs climb from right to left on a common base line at 190, because the pivot is at
    /// the bottom. Stair 0 is at offset 72 and 12 high, stair 9 at -72 and 48 high. The horizontal
    /// step of 16 equals the width, so they touch without gaps.
    /// </summary>
    private static Image CreateStairImage(int stairIndex, bool isReached) =>
        new(isReached ? "pelekan_step" : "pelekan_off", isReached ? "stair_on" : "stair_off")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (72 - 16 * stairIndex, 190), Size = (16, 12 + 4 * stairIndex),
        };

    /// <summary>
    /// A null count is written as 0 in the secondary text style, next to a grey trophy. A real 0
    /// has the normal style and a coloured trophy.
    /// </summary>
    private static Image CreateStarTrophyCard(Trophy trophy, int? count) => new(trophy.Key, Skin.Card.SpriteName)
    {
        Size = (192, 110),
        Children =
        [
            new Element("place") { Offset = (42, -4), Size = (88, 88), Children = [CreateTrophyImage(trophy, count, 88)] },
            new Label("num_txt", $"{count ?? 0}", (count == null ? TextStyles.SecondaryText : TextStyles.BodyText) with { FontSize = 40 })
            {
                Offset = (-42, -4), Size = (76, 56), MinFontSize = 20,
            },
        ],
    };

    /// <summary>
    /// The extra 24 units of height make room for the plate, which is 32 high and therefore covers
    /// the lowest 8 units of the image. Without a count the plate is hidden, so its empty text
    /// isn't seen.
    /// </summary>
    private static Element CreateTrophyWithCount(Trophy trophy, int? count, float size) => new(trophy.Key)
    {
        Size = (size, size + 24),
        Children =
        [
            CreateTrophyImage(trophy, count, size),
            new Image("plate", "caption_plate")
            {
                Active = count != null, Anchor = Anchor.Bottom, Size = (56, 32), ScalesBordersWithHeight = true,
                Children = [new Label("num_txt", $"{count}", trophyCountStyle) { Size = (44, 28), MinFontSize = 13 }],
            },
        ],
    };

    private static Image CreateTrophyImage(Trophy trophy, int? count, float size) => new(count == null ? "off" : "on", trophy.SpriteName)
    {
        Anchor = Anchor.Top, Size = (size, size), IsGrey = count == null, Alpha = count == null ? 0.4f : 1,
    };
}
