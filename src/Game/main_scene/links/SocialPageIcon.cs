namespace Tarnvik.MainPage;

/// <summary>The way to the game's page on the web, while the server wants it shown and the settings know its address.</summary>
public static class SocialPageIcon
{
    /// <summary>The server's last word, so that the icon is still there after a level.</summary>
    private const string IconVisibilityKey = "instaBtnStatus";

    public static void AddTo(Page page)
    {
        var store = World.Current.Store;
        var address = WebLinks.Current.SocialPage;
        page.Server.SettingsApplier.Applied.Add(settings => store.Set(IconVisibilityKey, settings.instaBtnStatus));
        page.Add(new PageIcon("icon_instagram", IconSlot.SocialPage, "share", "صفحهٔ ما", () => WebLinks.Open(address))
        {
            IsAvailable = () => address.Length > 0 && store.GetInt(IconVisibilityKey) > 0,
        });
    }
}
