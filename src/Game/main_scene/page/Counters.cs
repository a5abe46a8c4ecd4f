namespace Tarnvik.MainPage;

/// <summary>What the player owns, above all views of the page.</summary>
public sealed class Counters : Element
{
    /// <summary>Tags of the icons: what is given flies there.</summary>
    public const string CoinTag = "iconSekke_mainPage", GemTag = "iconAlmas_mainPage", HeartTag = "iconGhalb_mainPage";

    internal Counters(Action moreHearts, Action moreCoins) : base("Panel_coin_gem_onTop")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = CounterPill.OfHearts(moreHearts);
        var coins = CounterPill.OfCoins(moreCoins);
        hearts.Icon.Tag = HeartTag;
        Gems.Icon.Tag = GemTag;
        coins.Icon.Tag = CoinTag;
        Gems.Add(new Spending(Wallet.Gems, Gems, drops: false));
        coins.Add(new Spending(Wallet.Coins, coins, drops: true));
        Coins = coins.Balance!;
        this.With(hearts, Gems, coins);
    }

    public ShownBalance Coins { get; }

    public CounterPill Gems { get; } = CounterPill.OfGems();

    /// <summary>The options have a head of their own in their place.</summary>
    public bool AreShown => Touchable;
}
