namespace Tarnvik.MainPage;

/// <summary>Shows the player's hearts, gems and coins at the top of the main page, in front of all tabs.</summary>
public sealed class CurrencyBar : Element
{
    /// <summary>The tags of the counters' icons, to which received coins, gems and hearts fly.</summary>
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
        Coins = coins.BalanceLabelUpdater!;
        this.WithChildren(hearts, Gems, coins);
    }

    public BalanceLabelUpdater Coins { get; }

    public BalanceCounter Gems { get; } = BalanceCounter.CreateGemCounter();

    /// <summary>False while the settings window is open, because that window hides the currency bar.</summary>
    public bool IsShown => IsTouchable;
}
