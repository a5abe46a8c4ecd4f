/*
 * Builds the canvas that holds the windows of a level and connects them to the level manager.
 * Build keeps the windows in one MenuReference, which becomes a component of the canvas, while the
 * windows themselves become children of it. A new window therefore needs both an entry in the
 * reference and a place in the list of children. The manager reaches the windows through
 * LevelWindows.
 */
using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>Creates the windows that open before, during and after a level.</summary>
public static class LevelMenus
{
    public static Canvas Build(LevelManager manager, Action? returnToMainPage = null)
    {
        var server = new group_mgr(isOnMainPage: false) { IsOnMap = () => manager.GameStatus == GameState.Map };
        server.ConnectionFailed.Add(static () => MessageWindow.Show(ServerConnectionNotices.OfflineText));
        var celebration = new WinCelebration();
        var menus = new MenuReference
        {
            MenuPlay = LevelStartMenu.Build(),
            PreFailed = ContinueOfferMenu.Build(),
            MenuComplete = LevelWonMenu.Build(celebration),
            MenuFailed = LevelLostMenu.Build(),
            Settings = PauseMenu.Build(),
            BoostShop = BoosterShopMenu.Build(),
            LiveShop = HeartShop.Build(),
            GemsShop = Shop.CreateWindow(server),
            ReturnToMainPage = returnToMainPage,
        };
        var windows = new LevelWindows(manager, menus);
        manager.SetLevelWindows(windows, celebration.IntroElement);
        if (manager.btn_setting_gamPlay is Button settingsButton)
        {
            // The allowed action is read at the moment of the press, so it follows the state of
            // the level. The button and the back key share one handler but can get different
            // actions.
            settingsButton.OnClicked.Add(() => windows.HandleSettingsButton(manager.AllowedPlayerActions.SettingsButtonAction));
            settingsButton.BackKeyAction = () => windows.HandleSettingsButton(manager.AllowedPlayerActions.EscapeKeyAction);
        }
        return new Canvas("CanvasGlobal", Layers.Windows)
        {
            Components = [menus, server, new LevelCanvasFader(manager)],
            // Later children are drawn in front of earlier ones. Add the shops last, because they open in front of the other windows.
            Children =
            [
                celebration, celebration.IntroElement, menus.MenuPlay, menus.PreFailed, menus.MenuComplete, menus.MenuFailed,
                menus.Settings, menus.BoostShop, menus.LiveShop, new MenuBalanceCounters(menus), menus.GemsShop,
            ],
        };
    }
}
