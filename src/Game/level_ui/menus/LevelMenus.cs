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
        server.NetworkFailed.Add(static () => LevelNotice.Show(ServerMessages.OfflineText));
        var stage = new WinCelebration();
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
            GoHome = home,
        };
        var windows = new LevelWindows(manager, menus);
        manager.SetWindows(windows, stage.IntroTrigger);
        if (manager.btn_setting_gamPlay is Button gear)
        {
            gear.Clicked.Add(() => windows.HandleReaction(manager.PlayState.SettingsButtonAction));
            gear.Back = () => windows.HandleReaction(manager.PlayState.EscapeKeyAction);
        }
        return new Canvas("CanvasGlobal", Layers.Windows)
        {
            Components = [menus, server, new LevelCanvasFader(manager)],
            // The later ones open in front of the earlier.
            Children =
            [
                stage, stage.IntroTrigger, menus.MenuPlay, menus.PreFailed, menus.MenuComplete, menus.MenuFailed,
                menus.Settings, menus.BoostShop, menus.LiveShop, new MenuCounters(menus), menus.GemsShop,
            ],
        };
    }
}
