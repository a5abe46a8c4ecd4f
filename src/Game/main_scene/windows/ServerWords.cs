using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>What the player sees of the road itself: that the game waits, that the server is away, and what it has to say to all.</summary>
public static class ServerWords
{
    public const string NotReached = "به سرور بازی وصل نشدیم", Away = NotReached + ". بدون آن هم میتوانی بازی کنی.";

    private const string NoNetwork = "panel_check_net";

    public static void AddTo(Page page)
    {
        var server = page.Server;
        var windows = page.Windows;
        var Panel_waite = new WaitPanel();
        windows.Hold(Panel_waite);
        server.WaitingChanged.Add(Panel_waite.Wait);
        TellFailures(page);
        server.GameProperties_set_in_group_mgr.Applied.Add(_ => page.Profile.Read_Game_Properties());
        server.GameProperties_set_in_group_mgr.Announced.Add(static text => WindowStack.Owe(() =>
        {
            GameProperties_set.Shown(text);
            return Panels.TellAtLength("Panel_dialog_instagram", "خبر تازه", text);
        }));
        page.Hub.WentHome.Add(server.ForgetOwnRecord);
    }

    public static void ShowNoNetwork(Page page) => page.Windows.OpenOnce(NoNetworkWindow(page.Hub));

    /// <summary>What fails while the page tells its news was not asked for by the player: one word for all of it, afterwards.</summary>
    private static void TellFailures(Page page)
    {
        var announced = false;
        page.Server.NetworkFailed.Add(() =>
        {
            if (!page.Turns.IsRunning || !page.IsHome) ShowNoNetwork(page);
            else if (!announced)
            {
                announced = true;
                page.Windows.Announce(() => NoNetworkWindow(page.Hub));
            }
        });
    }

    /// <summary>The game asks its server most at its beginning, so that is how it tries again.</summary>
    private static Window NoNetworkWindow(btn_Handeler hub) => Panels.Ask(NoNetwork, "اینترنت نیست", Away,
        new Button("btn_reload", Skin.Blue, "اتصال دوباره") { Click = { hub.reload_scene_load } },
        new Button("btn_ok", Skin.Green, "باشه"));

    internal static void HideNoNetwork(Page page) => (page.Windows.Find(NoNetwork) as Window)?.Close();
}
