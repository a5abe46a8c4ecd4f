namespace Tarnvik.LevelUi;

/// <summary>
/// Shows the player's hearts, gems and coins at the top of the screen. Each counter appears when a window that needs it is open, for example a shop.
/// </summary>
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

    private sealed class BalanceCounterVisibilityUpdater(MenuReference menus, Element heartCounter, Element gemCounter, Element coinCounter)
        : Component, IUpdate
    {
        public void Update()
        {
            var isLevelStartMenuOpen = IsOpen(menus.MenuPlay);
            var needsHearts = isLevelStartMenuOpen || IsOpen(menus.LiveShop) || IsOpen(menus.MenuFailed);
            heartCounter.FadeAndSetActive(needsHearts);
            gemCounter.FadeAndSetActive(isLevelStartMenuOpen);
            coinCounter.FadeAndSetActive(needsHearts || IsOpen(menus.PreFailed) || IsOpen(menus.BoostShop));
            // Hide the coin counter while the player pays to continue a level, because the payment animation has a coin counter of its own.
            if (PaymentAnimation.IsRunning) coinCounter.Active = false;
        }

        private static bool IsOpen(SceneObject? window) => window is Window { Active: true, IsClosing: false };
    }
}
