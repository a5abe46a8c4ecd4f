namespace Tarnvik.Social;

/// <summary>The cabinet of a player's honours. It is built anew from each answer, so nothing of another player can stay in it.</summary>
public sealed class profile_mgr : Element
{
    public const float Tall = 880;

    private const int Stairs = 10;

    private static readonly Color rule = Color.Hex("#C9B2F0");
    private static readonly TextStyle onPlate = Type.Counter with { Size = 20, Outline = 0 };

    public profile_mgr(Honours honours) : base("eftekharat_mamuli")
    {
        Size = (Auto, Tall);
        Shelf("ده پله", 20, 8, Honours.Seasons.Select(season => Badge(season, honours.Step(season))));
        Shelf("مسابقهٔ ستارهها", 310, 8, Honours.StarCups.Select(cup => StarCup(cup, honours.Count(cup))));
        Shelf("چالشهای روزانه", 470, 5, Honours.DailyCups.Select(cup => Cup(cup, honours.Count(cup), 78)));
        Shelf("جام قنادها", 626, 12, Honours.LevelCups[..6].Select(LevelCup));
        Add(Line(762, 12, Honours.LevelCups[6..].Select(LevelCup)));

        Element LevelCup(Trophy cup)
        {
            var thing = Cup(cup, honours.Count(cup), 84);
            var outline = honours.Count(cup) == null ? Color.Hex("#A9A2B8") : Palette.OnPink;
            thing.Add(new Label("number", cup.Name, Type.Counter with { Size = 25, OutlineColor = outline }).FromTop(0, 31));
            return thing;
        }
    }

    private void Shelf(string title, float y, float gap, IEnumerable<Element> things)
    {
        var word = new Label(title, Type.Body with { Size = 26 });
        var length = (566 - word.Natural(Auto).X) / 2 - 16;
        Drawing Rule() => new("rule", static (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), rule)) { Size = (length, 3) };
        Add(new Row("heading") { Gap = 16, Children = [Rule(), word, Rule()] }.FromTop(0, y));
        Add(Line(y + 22, gap, things));
    }

    private static Row Line(float top, float gap, IEnumerable<Element> things) =>
        new("shelf") { Anchor = Anchor.Top, Offset = (0, top), Gap = gap, FromRight = true, Children = [.. things] };

    /// <summary>A step beyond the season's last shows the empty frame.</summary>
    private static Image Badge(Season season, int step)
    {
        var (name, picture, text) = step switch
        {
            < 1 => ("sherakNakarde", "none", "شرکت نکرده"),
            <= 6 => ("neshn_16", "1_6", $"پلهٔ {step}"),
            <= 9 => ("neshn_79", "7_9", $"پلهٔ {step}"),
            Stairs => ("neshn_10", "10", $"پلهٔ {step}"),
            _ when step <= season.HighestWin => ("neshn_winner", "winner", "برنده"),
            _ => ("neshn_all", "none", ""),
        };
        var won = picture == "winner";
        var climbed = step <= season.HighestWin ? step : 0;
        return new Image(season.Key, (won ? Skin.MyRow : Skin.Card).Picture)
        {
            Size = (192, 240),
            Children =
            [
                new Label(season.Name, Type.Second with { Size = 22 }) { Color = won ? Palette.PaleBrown : null }.FromTop(0, 27),
                new Image(name, "challenge_badge_" + picture) { Size = (104, 104) }.FromTop(0, 94),
                .. Enumerable.Range(0, Stairs).Select(stair => Stair(stair, stair < climbed)),
                new Label("Text", text, (step < 1 ? Type.Second : Type.Body) with { Size = 23 }) { Color = won ? Palette.Brown : null }
                    .FromTop(0, 208),
            ],
        };
    }

    private static Image Stair(int stair, bool climbed) => new(climbed ? "pelekan_step" : "pelekan_off", climbed ? "stair_on" : "stair_off")
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (72 - 16 * stair, 190), Size = (16, 12 + 4 * stair),
    };

    private static Image StarCup(Trophy cup, int? count) => new(cup.Key, Skin.Card.Picture)
    {
        Size = (192, 110),
        Children =
        [
            new Element("place") { Offset = (42, -4), Size = (88, 88), Children = [Picture(cup, count, 88)] },
            new Label("num_txt", $"{count ?? 0}", (count == null ? Type.Second : Type.Body) with { Size = 40 })
            {
                Offset = (-42, -4), Size = (76, 56), SmallestSize = 20,
            },
        ],
    };

    private static Element Cup(Trophy cup, int? count, float side) => new(cup.Key)
    {
        Size = (side, side + 24),
        Children =
        [
            Picture(cup, count, side),
            new Image("plate", "caption_plate")
            {
                Active = count != null, Anchor = Anchor.Bottom, Size = (56, 32), KeepsHeight = true,
                Children = [new Label("num_txt", $"{count}", onPlate) { Size = (44, 28), SmallestSize = 13 }],
            },
        ],
    };

    private static Image Picture(Trophy cup, int? count, float side) => new(count == null ? "off" : "on", cup.Picture)
    {
        Anchor = Anchor.Top, Size = (side, side), Grey = count == null, Alpha = count == null ? 0.4f : 1,
    };
}
