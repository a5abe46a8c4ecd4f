using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Shows a wait panel while the player waits for the server, a window if the connection fails, and news from the server.</summary>
public static class ServerConnectionNotices
{
    public const string ServerNotReachedText = "به سرور بازی وصل نشدیم", OfflineText = ServerNotReachedText + ". بدون آن هم میتوانی بازی کنی.";

    private const string NoNetworkWindowName = "panel_check_net";

    public static void AddTo(MainPageController page)
    {
        var server = page.ServerClient;
        var windows = page.Windows;
        var Panel_waite = new ServerWaitPanel();
        windows.AddReusableWindow(Panel_waite);
        server.ServerWaitChanged.Add(Panel_waite.SetWaiting);
        ShowWindowWhenConnectionFails(page);
        server.SettingsApplier.Applied.Add(_ => page.PlayerDataSync.Read_Game_Properties());
        server.SettingsApplier.AnnouncementReceived.Add(static text => WindowStack.EnqueueWindowForNextScene(() =>
        {
            GameProperties_set.MarkAnnouncementShown(text);
            return WindowBuilder.CreateLongMessageWindow("Panel_dialog_instagram", "خبر تازه", text);
        }));
        page.Navigation.HomePressed.Add(server.InvalidatePlayerGroup);
    }

    public static void ShowNoNetworkWindow(MainPageController page) => page.Windows.OpenIfNotOpen(CreateNoNetworkWindow(page.Navigation));

    private static void ShowWindowWhenConnectionFails(MainPageController page)
    {
        var isWindowQueued = false;
        page.ServerClient.ConnectionFailed.Add(() =>
        {
            if (!(page.LevelResultPresenter.AreResultsPending || page.LessonSpotlight.IsLessonShown) || !page.IsHomeViewFullyVisible)
            {
                isWindowQueued = false;
                ShowNoNetworkWindow(page);
            }
            // Several requests can fail while the results of won levels or a lesson are shown. Queue only one window for all of them.
            else if (!isWindowQueued)
            {
                isWindowQueued = true;
                page.Windows.EnqueueWindow(CreateQueuedWindow);
            }
        });

        // Returns null if the player has already seen the window in the meantime, for example in another tab.
        Window? CreateQueuedWindow()
        {
            if (!isWindowQueued) return null;
            isWindowQueued = false;
            return CreateNoNetworkWindow(page.Navigation);
        }
    }

    private static Window CreateNoNetworkWindow(btn_Handeler navigation) => WindowBuilder.CreateQuestionWindow(NoNetworkWindowName, "اینترنت نیست", OfflineText,
        // Restart at the loading screen, because the most important requests are sent at startup.
        new Button("btn_reload", Skin.BlueButton, "اتصال دوباره") { OnClicked = { navigation.reload_scene_load } },
        new Button("btn_ok", Skin.GreenButton, "باشه"));

    internal static void CloseNoNetworkWindow(MainPageController page) => (page.Windows.Find(NoNetworkWindowName) as Window)?.Close();
}
