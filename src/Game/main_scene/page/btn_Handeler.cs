using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page's hub: the ways home and out, and to the shops. What a button does for one feature lives with that feature.
/// </summary>
public sealed class btn_Handeler(PageViews views, WindowStack windows, Main_marhaleHA levels) : ClipPlayer("start", "click")
{
    /// <summary>Clips by number.</summary>
    public const int Start = 0, Click = 1;

    /// <summary>The next way back to the main page loads it anew, if it has nothing to tell first.</summary>
    public bool niaz_be_reload { get; set; }

    /// <summary>The player has pressed the home tab.</summary>
    public Signal WentHome { get; } = new();

    /// <summary>The question before the game ends, where it isn't the plain one.</summary>
    public Func<Window?>? Panel_exit { private get; set; }

    /// <summary>Its sounds answer a press.</summary>
    protected override void Play(string clip) => ClickSound.Instead(clip);

    public void mainform_Panel()
    {
        WentHome.Raise();
        if (niaz_be_reload && !windows.HasAnnounced) Later(0.3f, reload_scene_game);
        else views.Open(MainTab.Main);
    }

    /// <summary>The back key: to the main page, and from there out of the game.</summary>
    public void Back()
    {
        if (views.Chosen != MainTab.Main) views.Press(MainTab.Main);
        else if (!views.IsSwitching) Exit_panel();
    }

    // ---- shops

    public void shop_Panel() => views.Open(MainTab.Shop);

    /// <summary>Opens the shop in front of whatever wants more coins than there are.</summary>
    public void show_panel_shop_coin_shenavar() => GUIUtils.BuyCoins();

    public void inc_heart() => GUIUtils.BuyLifeShop();

    // ---- scenes, and the way out

    public void reload_scene_load() => Curtain.Behind(static () => World.Current.Scenes.Load(SceneIndex.Loading));

    public void reload_scene_game()
    {
        Play(Click);
        levels.Reload_scene();
    }

    public void Exit_panel() => windows.OpenOnce(Panel_exit?.Invoke() ?? Panels.Ask("Panel_exit", "خروج از بازی؟", Farewell(),
        new Button("btn_yes", Skin.Orange, "خروج") { Click = { Exit_app } },
        new Button("btn_no", Skin.Green, "میمانم")));

    public void Exit_app() => World.Current.Platform.Quit();

    private static string Farewell()
    {
        if (!World.Current.Store.TrySave()) return "بازی هنوز ذخیره نشده است. شاید حافظهٔ دستگاه پر است.";
        return Hearts.IsFull ? "همه چیز ذخیره شده است. زود برگرد!" : "وقتی نیستی هم قلبهایت پر میشوند.";
    }
}
