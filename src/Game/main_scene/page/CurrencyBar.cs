namespace Tarnvik.MainPage;

/// <summary>What the player owns, above all views of the page.</summary>
public sealed class CurrencyBar : Element
{
    /// <summary>Tags of the icons: what is given flies there.</summary>
    public const string CoinIconTag = "iconSekke_mainPage", GemIconTag = "iconAlmas_mainPage", HeartIconTag = "iconGhalb_mainPage";

    internal CurrencyBar(Action openHeartShop, Action openCoinShop) : base("Panel_coin_gem_onTop")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = BalanceCounter.CreateHeartCounter(openHeartShop);
        var coins = BalanceCounter.CreateCoinCounter(openCoinShop);
        hearts.Icon.Tag = HeartIconTag;
        Gems.Icon.Tag = GemIconTag;
        coins.Icon.Tag = CoinIconTag;
        Gems.Add(new SpendingAnimation(Wallet.Gems, Gems, showsFallingCoin: false));
        coins.Add(new SpendingAnimation(Wallet.Coins, coins, showsFallingCoin: true));
        Coins = coins.BalanceDisplay!;
        this.WithChildren(hearts, Gems, coins);
    }

    public BalanceDisplay Coins { get; }

    public BalanceCounter Gems { get; } = BalanceCounter.CreateGemCounter();

    /// <summary>The options have a head of their own in their place.</summary>
    public bool IsShown => IsTouchable;
}
