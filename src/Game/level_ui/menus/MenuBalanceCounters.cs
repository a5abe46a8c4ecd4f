namespace Tarnvik.LevelUi;

/// <summary>Hearts, gems and coins above the windows that deal in them.</summary>
internal sealed class MenuBalanceCounters : Element
{
    public MenuBalanceCounters(MenuReference menus) : base("counters")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var heartCounter = BalanceCounter.CreateHeartCounter(static () => GUIUtils.BuyLifeShop());
        var gemCounter = BalanceCounter.CreateGemCounter();
        var coinCounter = BalanceCounter.CreateCoinCounter(menus.GemsShop == null ? null : GUIUtils.OpenCoinShop);
        foreach (var pill in (Element[])[heartCounter, gemCounter, coinCounter])
        {
            pill.Active = false;
            Add(pill);
        }
        Add(new BalanceCounterVisibilityUpdater(menus, heartCounter, gemCounter, coinCounter));
    }

    /// <summary>Shows what the open window is about.</summary>
    private sealed class BalanceCounterVisibilityUpdater(MenuReference menus, Element heartCounter, Element gemCounter, Element coinCounter) : Component, IUpdate
    {
        public void Update()
        {
            var isEntryMenuOpen = IsOpen(menus.MenuPlay);
            var needsHearts = isEntryMenuOpen || IsOpen(menus.LiveShop) || IsOpen(menus.MenuFailed);
            heartCounter.FadeAndSetActive(needsHearts);
            gemCounter.FadeAndSetActive(isEntryMenuOpen);
            coinCounter.FadeAndSetActive(needsHearts || IsOpen(menus.PreFailed) || IsOpen(menus.BoostShop));
            // The receipt of a continue counts the coins itself.
            if (PaymentAnimation.IsRunning) coinCounter.Active = false;
        }

        private static bool IsOpen(SceneObject? window) => window is Window { Active: true, IsClosing: false };
    }
}
