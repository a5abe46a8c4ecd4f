namespace Tarnvik.MainPage;

/// <summary>What the player owns, above all views of the page.</summary>
public sealed class CurrencyBar : Element
{
    /// <summary>Tags of the icons: what is given flies there.</summary>
    public const string CoinIconTag = "iconSekke_mainPage", GemIconTag = "iconAlmas_mainPage", HeartIconTag = "iconGhalb_mainPage";

    internal CurrencyBar(Action moreHearts, Action moreCoins) : base("Panel_coin_gem_onTop")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = CounterPill.OfHearts(moreHearts);
        var coins = CounterPill.OfCoins(moreCoins);
        hearts.Icon.Tag = HeartIconTag;
        Gems.Icon.Tag = GemIconTag;
        coins.Icon.Tag = CoinIconTag;
        Gems.Add(new SpendingAnimation(Wallet.Gems, Gems, drops: false));
        coins.Add(new SpendingAnimation(Wallet.Coins, coins, drops: true));
        Coins = coins.Balance!;
        this.With(hearts, Gems, coins);
    }

    public BalanceDisplay Coins { get; }

    public CounterPill Gems { get; } = CounterPill.OfGems();

    /// <summary>The options have a head of their own in their place.</summary>
    public bool IsShown => Touchable;
}
