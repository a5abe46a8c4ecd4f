using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>
/// The way from the main page to the stadium, and the reminder of its free chest. Nothing here needs the stadium's pictures.
/// </summary>
internal static class StadiumGate
{
    public static void AddTo(Page page)
    {
        page.Options.AddButton("btn_football", Skin.Green, "shoe_gold", "فوتبال", () => LoadScene_online(page));
        if (!show_local_notify.IsDue) return;
        page.Windows.Announce(() =>
        {
            show_local_notify.Forget();
            return Panels.Ask("Panel_free_sandoogh", "ورزشگاه", show_local_notify.str_label_free_sandoogh_notify,
                new Button("btn_go", Skin.Green, "برویم") { Click = { () => LoadScene_online(page) } },
                new Button("btn_later", Skin.Grey, "بعداً"));
        });
    }

    public static void LoadScene_online(Page page) => page.Levels.Load(SceneIndex.Football);
}
