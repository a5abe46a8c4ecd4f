namespace Tarnvik.Social;

/// <summary>The cabinet of a player's honours. It is built anew from each answer, so nothing of another player can stay in it.</summary>
public sealed class profile_mgr : Element
{
    public const float FullHeight = 880;

    private const int StairCount = 10;

    private static readonly Color ruleColor = Color.Hex("#C9B2F0");
    private static readonly TextStyle countStyle = TextStyles.Counter with { Size = 20, Outline = 0 };

    public profile_mgr(PlayerHonours honours) : base("eftekharat_mamuli")
    {
        Size = (Auto, FullHeight);
        Shelf("ده پله", 20, 8, PlayerHonours.Seasons.Select(season => SeasonBadge(season, honours.BestStep(season))));
        Shelf("مسابقهٔ ستارهها", 310, 8, PlayerHonours.StarCups.Select(cup => StarCupCard(cup, honours.CountOf(cup))));
        Shelf("چالشهای روزانه", 470, 5, PlayerHonours.DailyCups.Select(cup => CupWithCount(cup, honours.CountOf(cup), 78)));
        Shelf("جام قنادها", 626, 12, PlayerHonours.LevelCups[..6].Select(LevelCup));
        Add(ShelfRow(762, 12, PlayerHonours.LevelCups[6..].Select(LevelCup)));

        Element LevelCup(Trophy cup)
        {
            var thing = CupWithCount(cup, honours.CountOf(cup), 84);
            var outline = honours.CountOf(cup) == null ? Color.Hex("#A9A2B8") : Palette.OnPink;
            thing.Add(new Label("number", cup.Name, TextStyles.Counter with { Size = 25, OutlineColor = outline }).FromTop(0, 31));
            return thing;
        }
    }

    private void Shelf(string title, float y, float gap, IEnumerable<Element> things)
    {
        var word = new Label(title, TextStyles.Body with { Size = 26 });
        var length = (566 - word.NaturalSize(Auto).X) / 2 - 16;
        CustomDrawing Rule() => new("rule", static (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), ruleColor)) { Size = (length, 3) };
        Add(new Row("heading") { Gap = 16, Children = [Rule(), word, Rule()] }.FromTop(0, y));
        Add(ShelfRow(y + 22, gap, things));
    }

    private static Row ShelfRow(float top, float gap, IEnumerable<Element> things) =>
        new("shelf") { Anchor = Anchor.Top, Offset = (0, top), Gap = gap, FromRight = true, Children = [.. things] };

    /// <summary>A step beyond the season's last shows the empty frame.</summary>
    private static Image SeasonBadge(ChallengeSeason season, int step)
    {
        var (name, picture, text) = step switch
        {
            < 1 => ("sherakNakarde", "none", "شرکت نکرده"),
            <= 6 => ("neshn_16", "1_6", $"پلهٔ {step}"),
            <= 9 => ("neshn_79", "7_9", $"پلهٔ {step}"),
            StairCount => ("neshn_10", "10", $"پلهٔ {step}"),
            _ when step <= season.LastWinningStep => ("neshn_winner", "winner", "برنده"),
            _ => ("neshn_all", "none", ""),
        };
        var won = picture == "winner";
        var climbed = step <= season.LastWinningStep ? step : 0;
        return new Image(season.Key, (won ? Skin.MyRow : Skin.Card).SpriteName)
        {
            Size = (192, 240),
            Children =
            [
                new Label(season.Name, TextStyles.Secondary with { Size = 22 }) { Color = won ? Palette.PaleBrown : null }.FromTop(0, 27),
                new Image(name, "challenge_badge_" + picture) { Size = (104, 104) }.FromTop(0, 94),
                .. Enumerable.Range(0, StairCount).Select(stair => StairImage(stair, stair < climbed)),
                new Label("Text", text, (step < 1 ? TextStyles.Secondary : TextStyles.Body) with { Size = 23 }) { Color = won ? Palette.Brown : null }
                    .FromTop(0, 208),
            ],
        };
    }

    private static Image StairImage(int stair, bool climbed) => new(climbed ? "pelekan_step" : "pelekan_off", climbed ? "stair_on" : "stair_off")
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (72 - 16 * stair, 190), Size = (16, 12 + 4 * stair),
    };

    private static Image StarCupCard(Trophy cup, int? count) => new(cup.Key, Skin.Card.SpriteName)
    {
        Size = (192, 110),
        Children =
        [
            new Element("place") { Offset = (42, -4), Size = (88, 88), Children = [TrophyImage(cup, count, 88)] },
            new Label("num_txt", $"{count ?? 0}", (count == null ? TextStyles.Secondary : TextStyles.Body) with { Size = 40 })
            {
                Offset = (-42, -4), Size = (76, 56), MinFontSize = 20,
            },
        ],
    };

    private static Element CupWithCount(Trophy cup, int? count, float side) => new(cup.Key)
    {
        Size = (side, side + 24),
        Children =
        [
            TrophyImage(cup, count, side),
            new Image("plate", "caption_plate")
            {
                Active = count != null, Anchor = Anchor.Bottom, Size = (56, 32), ScalesWithHeight = true,
                Children = [new Label("num_txt", $"{count}", countStyle) { Size = (44, 28), MinFontSize = 13 }],
            },
        ],
    };

    private static Image TrophyImage(Trophy cup, int? count, float side) => new(count == null ? "off" : "on", cup.SpriteName)
    {
        Anchor = Anchor.Top, Size = (side, side), IsGrey = count == null, Alpha = count == null ? 0.4f : 1,
    };
}
