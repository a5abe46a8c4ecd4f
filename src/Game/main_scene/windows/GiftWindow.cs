namespace Tarnvik.MainPage;

/// <summary>The contents of a <see cref="GiftWindow"/>.</summary>
/// <param name="Name">An internal name for the window. Players see only the title.</param>
/// <param name="Lines">Everything that the gift contains besides coins.</param>
public sealed record Gift(string Name, string Title, string Picture, int Coins, GiftLine[] Lines);

/// <summary>One part of a <see cref="Gift"/>, such as a booster.</summary>
/// <param name="Gems">The number of gems that fly to their counter when the player accepts the gift.</param>
public sealed record GiftLine(string Picture, string Text, int Gems = 0)
{
    public static GiftLine ForBooster(BoostType boosterType, int amount) =>
        new(Boosters.GetBooster(boosterType).SpriteName, $"{Boosters.GetBooster(boosterType).Name} ×{amount}");
}

/// <summary>A window that shows what a gift contains, such as coins, gems and boosters.</summary>
public sealed class GiftWindow : Window
{
    private const float GiftImageY = 222, HeaderHeight = 340, CoinsHeight = 84, CardHeight = 76, Gap = 8, FooterHeight = 112;

    private readonly Button acceptButton;

    /// <param name="buttonText">The text of the window's only button. Escape presses this button, too.</param>
    public GiftWindow(Gift gift, string buttonText = "ممنون!") : base(gift.Name, Skin.WindowPanel)
    {
        var (_, title, spriteName, coins, lines) = gift;
        var cardsTop = HeaderHeight + (coins > 0 ? CoinsHeight : 0);
        Size = (WindowParts.DefaultWindowWidth, cardsTop + (lines.Length + 1) / 2 * (CardHeight + Gap) + FooterHeight);
        Offset = (0, -20);
        Add(WindowParts.CreateLightRays((0, GiftImageY), 430, Palette.Gold.WithAlpha(0.34f)));
        Add(WindowBuilder.CreateTitleRibbon(title));
        Add(new Image("picture", spriteName) { Anchor = Anchor.Top, Offset = (0, GiftImageY - 100), Size = (200, 200), KeepsAspectRatio = true });
        if (coins > 0) Add(CreateCoinsRow(coins));
        Add(new Column("things")
        {
            Anchor = Anchor.Top, Offset = (0, cardsTop), ChildSpacing = Gap,
            Children = [.. lines.Chunk(2)
                .Select(static pair => new Row { ChildSpacing = Gap, IsRightToLeft = true, Children = [.. pair.Select(CreateGiftCard)] })],
        });
        Add(acceptButton = WindowParts.CreateMainButton("btn_ok", buttonText, Close));
        AddFlyingGemEmitters(lines.Sum(static line => line.Gems));
        Add(new GiftOpeningSound());
        BackKeyAction = acceptButton.ClickIfUsable;
    }

    /// <summary>The actions that run when the player presses the window's button. One of them closes the window.</summary>
    public List<Action> ActionsOnAccept => acceptButton.OnClicked;

    private void AddFlyingGemEmitters(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var gemEmitter = new tolid_delkhah_gem();
            Add(new Element("gem_source") { Size = (0, 0), Offset = (70 * i - 35 * (count - 1), 0), Components = [gemEmitter] });
            ActionsOnAccept.Insert(0, gemEmitter.tolidGem);
        }
    }

    private static Row CreateCoinsRow(int amount) => new("coins")
    {
        Anchor = Anchor.Top, Offset = (0, HeaderHeight - 14), IsRightToLeft = true, ChildSpacing = 10,
        Children = [new Image("coin", "coin") { Size = (72, 72) },
            new Label("txt_number", $"+{NumberAndTimeFormat.FormatThousands(amount)}", TextStyles.LargeAmount)],
    };

    private static Image CreateGiftCard(GiftLine line) => new("thing", Skin.Row.SpriteName)
    {
        Size = (286, CardHeight), ScalesBordersWithHeight = true,
        Children =
        [
            new Image("icon", line.Picture) { Anchor = Anchor.Right, Offset = (-12, -2), Size = (56, 56), KeepsAspectRatio = true },
            new Label(line.Text, TextStyles.BodyText)
            {
                Anchor = Anchor.Right, Offset = (-76, -3), Size = (194, 44), HorizontalAlign = TextAlign.Right, MinFontSize = 14,
            },
        ],
    };

    private sealed class GiftOpeningSound : Component
    {
        protected override void OnStart() => Audio.Play("reward");
    }
}
