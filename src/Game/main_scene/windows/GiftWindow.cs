namespace Tarnvik.MainPage;

/// <summary>What a <see cref="GiftWindow"/> shows.</summary>
/// <param name="Name">Of the window.</param>
public sealed record Gift(string Name, string Title, string Picture, int Coins, GiftLine[] Lines);

/// <summary>One of the things in a <see cref="Gift"/>.</summary>
/// <param name="Gems">So many fly to their counter when the gift is taken.</param>
public sealed record GiftLine(string Picture, string Text, int Gems = 0)
{
    public static GiftLine ForBooster(BoostType kind, int amount) => new(Boosters.Of(kind).Picture, $"{Boosters.Of(kind).Name} ×{amount}");
}

/// <summary>Shows what has come from afar: a picture in turning light, the coins, and a card for each other thing.</summary>
public sealed class GiftWindow : Window
{
    private const float ImageY = 222, HeaderHeight = 340, CoinsHeight = 84, CardHeight = 76, Gap = 8, FooterHeight = 112;

    private readonly Button acceptButton;

    /// <param name="answer">The word on its one button, which the back key presses too.</param>
    public GiftWindow(Gift gift, string answer = "ممنون!") : base(gift.Name, Skin.WindowPanel)
    {
        var (_, title, picture, coins, lines) = gift;
        var cardsAt = HeaderHeight + (coins > 0 ? CoinsHeight : 0);
        Size = (MenuParts.Width, cardsAt + (lines.Length + 1) / 2 * (CardHeight + Gap) + FooterHeight);
        Offset = (0, -20);
        Add(MenuParts.Rays((0, ImageY), 430, Palette.Gold.WithAlpha(0.34f)));
        Add(Panels.Ribbon(title));
        Add(new Image("picture", picture) { Anchor = Anchor.Top, Offset = (0, ImageY - 100), Size = (200, 200), KeepAspect = true });
        if (coins > 0) Add(CreateCoinsRow(coins));
        Add(new Column("things")
        {
            Anchor = Anchor.Top, Offset = (0, cardsAt), Gap = Gap,
            Children = [.. lines.Chunk(2).Select(static pair => new Row { Gap = Gap, FromRight = true, Children = [.. pair.Select(Card)] })],
        });
        Add(acceptButton = MenuParts.MainButton("btn_ok", answer, Close));
        AddGemEmitters(lines.Sum(static line => line.Gems));
        Add(new OpeningSound());
        Back = acceptButton.Press;
    }

    /// <summary>What its button does besides closing it.</summary>
    public List<Action> Accepted => acceptButton.Clicked;

    /// <summary>Side by side.</summary>
    private void AddGemEmitters(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var source = new tolid_delkhah_gem();
            Add(new Element("gem_source") { Size = (0, 0), Offset = (70 * i - 35 * (count - 1), 0), Components = [source] });
            Accepted.Insert(0, source.tolidGem);
        }
    }

    private static Row CreateCoinsRow(int amount) => new("coins")
    {
        Anchor = Anchor.Top, Offset = (0, HeaderHeight - 14), FromRight = true, Gap = 10,
        Children = [new Image("coin", "coin") { Size = (72, 72) }, new Label("txt_number", $"+{NumberFormat.Grouped(amount)}", TextStyles.Amount)],
    };

    private static Image Card(GiftLine line) => new("thing", Skin.Row.SpriteName)
    {
        Size = (286, CardHeight), ScalesWithHeight = true,
        Children =
        [
            new Image("icon", line.Picture) { Anchor = Anchor.Right, Offset = (-12, -2), Size = (56, 56), KeepAspect = true },
            new Label(line.Text, TextStyles.Body)
            {
                Anchor = Anchor.Right, Offset = (-76, -3), Size = (194, 44), Align = TextAlign.Right, MinFontSize = 14,
            },
        ],
    };

    private sealed class OpeningSound : Component
    {
        protected override void OnStart() => Audio.Play("reward");
    }
}
