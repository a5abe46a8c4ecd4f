namespace Tarnvik.MainPage;

/// <summary>What a <see cref="GiftWindow"/> shows.</summary>
/// <param name="Name">Of the window.</param>
public sealed record Gift(string Name, string Title, string Picture, int Coins, GiftLine[] Lines);

/// <summary>One of the things in a <see cref="Gift"/>.</summary>
/// <param name="Gems">So many fly to their counter when the gift is taken.</param>
public sealed record GiftLine(string Picture, string Text, int Gems = 0)
{
    public static GiftLine Of(BoostType kind, int amount) => new(Boosters.Of(kind).Picture, $"{Boosters.Of(kind).Name} ×{amount}");
}

/// <summary>Shows what has come from afar: a picture in turning light, the coins, and a card for each other thing.</summary>
public sealed class GiftWindow : Window
{
    private const float PictureAt = 222, Head = 340, CoinsHigh = 84, CardHigh = 76, Gap = 8, Foot = 112;

    private readonly Button take;

    /// <param name="answer">The word on its one button, which the back key presses too.</param>
    public GiftWindow(Gift gift, string answer = "ممنون!") : base(gift.Name, Skin.Window)
    {
        var (_, title, picture, coins, lines) = gift;
        var cardsAt = Head + (coins > 0 ? CoinsHigh : 0);
        Size = (MenuParts.Width, cardsAt + (lines.Length + 1) / 2 * (CardHigh + Gap) + Foot);
        Offset = (0, -20);
        Add(MenuParts.Rays((0, PictureAt), 430, Palette.Gold.WithAlpha(0.34f)));
        Add(Panels.Ribbon(title));
        Add(new Image("picture", picture) { Anchor = Anchor.Top, Offset = (0, PictureAt - 100), Size = (200, 200), KeepAspect = true });
        if (coins > 0) Add(Coins(coins));
        Add(new Column("things")
        {
            Anchor = Anchor.Top, Offset = (0, cardsAt), Gap = Gap,
            Children = [.. lines.Chunk(2).Select(static pair => new Row { Gap = Gap, FromRight = true, Children = [.. pair.Select(Card)] })],
        });
        Add(take = MenuParts.MainButton("btn_ok", answer, Close));
        FlyGems(lines.Sum(static line => line.Gems));
        Add(new Fanfare());
        Back = take.Press;
    }

    /// <summary>What its button does besides closing it.</summary>
    public List<Action> Taken => take.Click;

    /// <summary>Side by side.</summary>
    private void FlyGems(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var source = new tolid_delkhah_gem();
            Add(new Element("gem_source") { Size = (0, 0), Offset = (70 * i - 35 * (count - 1), 0), Components = [source] });
            Taken.Insert(0, source.tolidGem);
        }
    }

    private static Row Coins(int amount) => new("coins")
    {
        Anchor = Anchor.Top, Offset = (0, Head - 14), FromRight = true, Gap = 10,
        Children = [new Image("coin", "coin") { Size = (72, 72) }, new Label("txt_number", $"+{Figures.Grouped(amount)}", Type.Amount)],
    };

    private static Image Card(GiftLine line) => new("thing", Skin.Row.Picture)
    {
        Size = (286, CardHigh), KeepsHeight = true,
        Children =
        [
            new Image("icon", line.Picture) { Anchor = Anchor.Right, Offset = (-12, -2), Size = (56, 56), KeepAspect = true },
            new Label(line.Text, Type.Body)
            {
                Anchor = Anchor.Right, Offset = (-76, -3), Size = (194, 44), Align = TextAlign.Right, SmallestSize = 14,
            },
        ],
    };

    private sealed class Fanfare : Component
    {
        protected override void OnStart() => Audio.Play("reward");
    }
}
