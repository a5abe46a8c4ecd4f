/*
 * Holds three balance counters and decides at every update which are visible. The constructor
 * creates them hidden and hands them to VisibilityUpdater, which checks the windows of
 * MenuReference and shows or hides each counter, so no window has to report its opening or
 * closing.
 */
namespace Tarnvik.LevelUi;

/// <summary>Hearts, gems and coins above the windows that deal in them.</summary>
internal sealed class MenuCounters : Element
{
    public MenuCounters(MenuReference menus) : base("counters")
    {
        Anchor = Anchor.Top;
        Size = (720, 84);
        var hearts = CounterPill.OfHearts(static () => GUIUtils.BuyLifeShop());
        var gems = CounterPill.OfGems();
        // Without a coin shop in the scene, the coin counter gets no click action.
        var coins = CounterPill.OfCoins(menus.GemsShop == null ? null : GUIUtils.OpenCoinShop);
        foreach (var pill in (Element[])[hearts, gems, coins])
        {
            pill.Active = false;
            Add(pill);
        }
        Add(new VisibilityUpdater(menus, hearts, gems, coins));
    }

    /// <summary>Shows what the open window is about.</summary>
    private sealed class VisibilityUpdater(MenuReference menus, Element hearts, Element gems, Element coins) : Component, IUpdate
    {
        public void Update()
        {
            var isBefore = IsOpen(menus.MenuPlay);
            var needsHearts = isBefore || IsOpen(menus.LiveShop) || IsOpen(menus.MenuFailed);
            hearts.Show(needsHearts);
            gems.Show(isBefore);
            coins.Show(needsHearts || IsOpen(menus.PreFailed) || IsOpen(menus.BoostShop));
            // The receipt of a continue counts the coins itself.
            if (PaymentAnimation.IsRunning) coins.Active = false;
        }

        /// <summary>
        /// False for null and for a closing window, so the counters begin to leave while their
        /// window is still closing.
        /// </summary>
        private static bool IsOpen(SceneObject? window) => window is Window { Active: true, IsClosing: false };
    }
}
