using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>Opens the tabs, the shops and other scenes from the main page, and closes the game.</summary>
public sealed class btn_Handeler(TabSwitcher views, WindowStack windows, Main_marhaleHA sceneLoader) : UiSoundPlayer("start", "click")
{
    public const int StartSoundIndex = 0, ClickSoundIndex = 1;

    /// <summary>If true, the main page is reloaded when the player returns to the home tab and no window is open or waiting to open.</summary>
    public bool niaz_be_reload { get; set; }

    public Signal HomePressed { get; } = new();

    /// <summary>Creates the window that asks whether to leave the game. If this is null or returns null, a simple question is shown.</summary>
    public Func<Window?>? Panel_exit { private get; set; }

    protected override void Play(string clip) => InterfaceSounds.PlayInsteadOfClickSound(clip);

    public void mainform_Panel()
    {
        HomePressed.Raise();
        if (niaz_be_reload && windows.HasNoOpenWindow && !windows.HasQueuedWindows) CallAfter(0.3f, reload_scene_game);
        else views.Open(MainTab.Home);
    }

    /// <summary>Handles Escape: returns to the home tab, or asks whether to leave the game if that tab is already open.</summary>
    public void GoBack()
    {
        if (views.ChosenTab != MainTab.Home) views.PressTab(MainTab.Home);
        else if (!views.IsSwitchingView) Exit_panel();
    }

    public void shop_Panel() => views.Open(MainTab.Shop);

    /// <summary>Opens the coin shop in front of the current window. Called when the player has too few coins.</summary>
    public void show_panel_shop_coin_shenavar() => GUIUtils.OpenCoinShop();

    public void inc_heart() => GUIUtils.BuyLifeShop();

    public void reload_scene_load() => SceneTransition.ChangeSceneWhileCovered(static () => World.Current.Scenes.LoadScene(SceneIndex.Loading));

    public void reload_scene_game()
    {
        Play(ClickSoundIndex);
        sceneLoader.Reload_scene();
    }

    public void Exit_panel() =>
        windows.OpenIfNotOpen(Panel_exit?.Invoke() ?? WindowBuilder.CreateQuestionWindow("Panel_exit", "خروج از بازی؟", CreateExitMessage(),
        new Button("btn_yes", Skin.OrangeButton, "خروج") { OnClicked = { Exit_app } },
        new Button("btn_no", Skin.GreenButton, "میمانم")));

    public void Exit_app() => World.Current.Platform.RequestQuit();

    private static string CreateExitMessage()
    {
        if (!World.Current.Storage.TrySave()) return "بازی هنوز ذخیره نشده است. شاید حافظهٔ دستگاه پر است.";
        return Hearts.AreHeartsFull ? "همه چیز ذخیره شده است. زود برگرد!" : "وقتی نیستی هم قلبهایت پر میشوند.";
    }
}
