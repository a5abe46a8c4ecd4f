namespace Tarnvik.LevelUi;

/// <summary>Hearts, gems and coins above the windows that deal in them.</summary>
internal sealed class MenuCounters : Element
{
    public MenuCounters(MenuReference menus) : base("counters")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = CounterPill.OfHearts(GUIUtils.BuyLifeShop);
        var gems = CounterPill.OfGems();
        var coins = CounterPill.OfCoins(menus.GemsShop == null ? null : GUIUtils.BuyCoins);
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
            // The receipt of a continue counts the coins itself, while the offer still closes.
            var offered = menus.PreFailed!.Active && !PaidConfirmation.IsRunning;
            coins.Active = hearts.Active || offered || menus.BoostShop!.Active;
        }
    }
}
