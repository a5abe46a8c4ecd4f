namespace Tarnvik.MainPage;

/// <summary>The two words about a newer game. They lead to the store where there is one.</summary>
internal static class UpdatePanels
{
    /// <summary>This game is too old.</summary>
    public static Window Needed() => Build("Panel_update_game", "نسخهٔ تازهای از بازی آمده است. آن را بگیر تا همهٔ مرحلهها را داشته باشی.");

    /// <summary>It is behind, but still does.</summary>
    public static Window Wished() => Build("panel_update_lotfan", "نسخهٔ تازهای از بازی آمده است. هر وقت توانستی آن را بگیر.");

    private static Window Build(string name, string text)
    {
        const string Title = "نسخهٔ تازه";
        var store = Links.Current.Store;
        return store.Length == 0 ? Panels.Tell(name, Title, text) : Panels.Ask(name, Title, text,
            new Button("btn_update", Skin.Green, "میگیرم") { Click = { () => Links.Open(store) } },
            new Button("btn_later", Skin.Grey, "بعداً"));
    }
}
