namespace Tarnvik.LevelUi;

/// <summary>Hearts, gems and coins above the windows that deal in them.</summary>
internal sealed class MenuCounters : Element
{
    public MenuCounters(MenuReference menus) : base("counters")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = new CounterPill("hearts", "heart_life", GUIUtils.BuyLifeShop) { Anchor = Anchor.TopLeft, Offset = (16, 14) }.BindHearts();
        var gems = new CounterPill("gems", "gem") { Anchor = Anchor.Top, Offset = (0, 14) }.Bind(Wallet.Gems);
        Action? buy = menus.GemsShop == null ? null : GUIUtils.BuyCoins;
        var coins = new CounterPill("coins", "coin", buy) { Anchor = Anchor.TopRight, Offset = (-16, 14) }.Bind(Wallet.Coins);
        foreach (var pill in (Element[])[hearts, gems, coins])
        {
            pill.Active = false;
            Add(pill);
        }
        Add(new Choice(menus, hearts, gems, coins));
    }

    /// <summary>Shows what the open window is about.</summary>
    private sealed class Choice(MenuReference menus, Element hearts, Element gems, Element coins) : Component, IUpdate
    {
        public void Update()
        {
            var before = menus.MenuPlay!.Active;
            hearts.Active = before || menus.LiveShop!.Active || menus.MenuFailed!.Active;
            gems.Active = before;
            coins.Active = hearts.Active || menus.PreFailed!.Active || menus.BoostShop!.Active;
        }
    }
}
