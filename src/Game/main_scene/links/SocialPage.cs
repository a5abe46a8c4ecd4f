namespace Tarnvik.MainPage;

/// <summary>The way to the game's page on the web, while the server wants it shown and the settings know its address.</summary>
public static class SocialPage
{
    /// <summary>The server's last word, so that the icon is still there after a level.</summary>
    private const string StatusKey = "instaBtnStatus";

    public static void AddTo(Page page)
    {
        var store = World.Current.Store;
        var address = Links.Current.SocialPage;
        page.Server.GameProperties_set_in_group_mgr.Applied.Add(settings => store.Set(StatusKey, settings.instaBtnStatus));
        page.Add(new PageIcon("icon_instagram", IconPlace.SocialPage, "share", "صفحهٔ ما", () => Links.Open(address))
        {
            IsOpen = () => address.Length > 0 && store.Int(StatusKey) > 0,
        });
    }
}
