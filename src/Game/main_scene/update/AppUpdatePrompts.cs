namespace Tarnvik.MainPage;

/// <summary>Creates the windows that offer a newer version of the game. If the settings contain the store's address, a button opens the store.</summary>
internal static class AppUpdatePrompts
{
    /// <summary>
    /// Creates the window that is shown if the installed game is too old for the server, or if the player will soon need levels that only a newer version
    /// has.
    /// </summary>
    public static Window CreateRequiredUpdateWindow() => Build("Panel_update_game", "نسخهٔ تازهای از بازی آمده است. آن را بگیر تا همهٔ مرحلهها را داشته باشی.");

    /// <summary>Creates the window that is shown if the installed game still works, but a newer version is available.</summary>
    public static Window CreateOptionalUpdateWindow() => Build("panel_update_lotfan", "نسخهٔ تازهای از بازی آمده است. هر وقت توانستی آن را بگیر.");

    private static Window Build(string name, string text)
    {
        const string Title = "نسخهٔ تازه";
        var store = WebLinks.Current.Store;
        return store.Length == 0 ? WindowBuilder.CreateMessageWindow(name, Title, text) : WindowBuilder.CreateQuestionWindow(name, Title, text,
            new Button("btn_update", Skin.GreenButton, "میگیرم") { OnClicked = { () => WebLinks.Open(store) } },
            new Button("btn_later", Skin.GreyButton, "بعداً"));
    }
}
