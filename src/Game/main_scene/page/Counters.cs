namespace Tarnvik.MainPage;

/// <summary>What the player owns, above all views of the page.</summary>
public sealed class Counters : Element
{
    /// <summary>Tags of the icons: what is given flies there.</summary>
    public const string CoinTag = "iconSekke_mainPage", GemTag = "iconAlmas_mainPage", HeartTag = "iconGhalb_mainPage";

    private readonly Image anim_text_error_msg = new("anim_text_error_msg", Skin.Tooltip.Picture)
    {
        Active = false, Anchor = Anchor.TopLeft, Offset = (16, 88), Size = (250, 62), Touchable = false,
        Children = [new Label("قلبهایت پر است", Type.Heading with { Size = 25 })], Components = [new Passing(1.4f)],
    };

    internal Counters(Action moreHearts, Action moreCoins) : base("Panel_coin_gem_onTop")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = CounterPill.OfHearts(() =>
        {
            anim_text_error_msg.Active = false;
            if (Hearts.IsFull) anim_text_error_msg.Active = true;
            else moreHearts();
        });
        var coins = CounterPill.OfCoins(moreCoins);
        hearts.Icon.Tag = HeartTag;
        Gems.Icon.Tag = GemTag;
        coins.Icon.Tag = CoinTag;
        Gems.Add(new Spending(Wallet.Gems, Gems, drops: false));
        coins.Add(new Spending(Wallet.Coins, coins, drops: true));
        Coins = coins.Balance!;
        this.With(hearts, Gems, coins, anim_text_error_msg);
    }

    public ShownBalance Coins { get; }

    public CounterPill Gems { get; } = CounterPill.OfGems();

    /// <summary>The options have a head of their own in their place.</summary>
    public bool AreShown => Touchable;
}
