using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>The windows around a level.</summary>
public static class LevelMenus
{
    /// <param name="home">The way to the main page.</param>
    public static Canvas Build(LevelManager manager, Action? home = null)
    {
        var server = new group_mgr(onPage: false) { IsOnMap = () => manager.GameStatus == GameState.Map };
        server.NetworkFailed.Add(static () => LevelNotice.Show(ServerWords.Away));
        var stage = new WonStage();
        var menus = new MenuReference
        {
            MenuPlay = LevelEntryMenu.Build(),
            PreFailed = ContinueMenu.Build(),
            MenuComplete = WinMenu.Build(stage),
            MenuFailed = LoseMenu.Build(),
            Settings = SettingsMenu.Build(),
            BoostShop = BoosterShopMenu.Build(),
            LiveShop = LifeShop.Build(),
            GemsShop = Shop.Window(server),
            Home = home,
        };
        var windows = new LevelWindows(manager, menus);
        manager.TakeWindows(windows, stage.Opening);
        if (manager.btn_setting_gamPlay is Button gear)
        {
            gear.Click.Add(() => windows.React(manager.Now.Gear));
            gear.Back = () => windows.React(manager.Now.Escape);
        }
        return new Canvas("CanvasGlobal", Layers.Windows)
        {
            Components = [menus, server, new PanelsAside(manager)],
            // The later ones open in front of the earlier.
            Children =
            [
                stage, stage.Opening, menus.MenuPlay, menus.PreFailed, menus.MenuComplete, menus.MenuFailed,
                menus.Settings, menus.BoostShop, menus.LiveShop, new MenuCounters(menus), menus.GemsShop,
            ],
        };
    }
}
