namespace Tarnvik.MainPage;

/// <summary>An icon on the main page that opens the game's page on a social network. The icon is hidden until the server enables it.</summary>
public static class SocialNetworkIcon
{
    /// <summary>The key under which the game stores whether to show this icon. The server's last decision applies until the server sends a new one.</summary>
    private const string IconVisibilityKey = "instaBtnStatus";

    public static void AddTo(MainPageController page)
    {
        var storage = World.Current.Storage;
        var address = WebLinks.Current.SocialPage;
        page.ServerClient.SettingsApplier.Applied.Add(settings => storage.Set(IconVisibilityKey, settings.instaBtnStatus));
        page.Add(new MainPageIcon("icon_instagram", IconSlot.SocialPage, "share", "صفحهٔ ما", () => WebLinks.Open(address))
        {
            IsAvailable = () => address.Length > 0 && storage.GetInt(IconVisibilityKey) > 0,
        });
    }
}
