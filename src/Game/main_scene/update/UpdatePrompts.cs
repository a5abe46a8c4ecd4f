namespace Tarnvik.MainPage;

/// <summary>The two words about a newer game. They lead to the store where there is one.</summary>
internal static class UpdatePrompts
{
    /// <summary>This game is too old.</summary>
    public static Window CreateRequiredUpdateWindow() => Build("Panel_update_game", "نسخهٔ تازهای از بازی آمده است. آن را بگیر تا همهٔ مرحلهها را داشته باشی.");

    /// <summary>It is behind, but still does.</summary>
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
