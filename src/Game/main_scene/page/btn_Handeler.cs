using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The main page's hub: the ways home and out, and to the shops. What a button does for one feature lives with that feature.
/// </summary>
public sealed class btn_Handeler(PageViews views, WindowStack windows, Main_marhaleHA sceneLoader) : UiSoundPlayer("start", "click")
{
    /// <summary>Clips by number.</summary>
    public const int StartSoundIndex = 0, ClickSoundIndex = 1;

    /// <summary>The next way back to the main page loads it anew, if it has nothing to tell first.</summary>
    public bool niaz_be_reload { get; set; }

    /// <summary>The player has pressed the home tab.</summary>
    public Signal HomePressed { get; } = new();

    /// <summary>The question before the game ends, where it isn't the plain one.</summary>
    public Func<Window?>? Panel_exit { private get; set; }

    /// <summary>Its sounds answer a press.</summary>
    protected override void Play(string clip) => InterfaceSounds.PlayInsteadOfClickSound(clip);

    public void mainform_Panel()
    {
        HomePressed.Raise();
        if (niaz_be_reload && !windows.HasQueuedWindows) CallAfter(0.3f, reload_scene_game);
        else views.Open(MainTab.Home);
    }

    /// <summary>The back key: to the main page, and from there out of the game.</summary>
    public void GoBack()
    {
        if (views.ChosenTab != MainTab.Home) views.PressTab(MainTab.Home);
        else if (!views.IsSwitching) Exit_panel();
    }

    // ---- shops

    public void shop_Panel() => views.Open(MainTab.Shop);

    /// <summary>Opens the shop in front of whatever wants more coins than there are.</summary>
    public void show_panel_shop_coin_shenavar() => GUIUtils.OpenCoinShop();

    public void inc_heart() => GUIUtils.BuyLifeShop();

    // ---- scenes, and the way out

    public void reload_scene_load() => SceneTransition.RunWhenCovered(static () => World.Current.Scenes.LoadScene(SceneIndex.Loading));

    public void reload_scene_game()
    {
        Play(ClickSoundIndex);
        sceneLoader.Reload_scene();
    }

    public void Exit_panel() => windows.OpenIfNotOpen(Panel_exit?.Invoke() ?? WindowBuilder.CreateQuestionWindow("Panel_exit", "خروج از بازی؟", CreateExitMessage(),
        new Button("btn_yes", Skin.OrangeButton, "خروج") { OnClicked = { Exit_app } },
        new Button("btn_no", Skin.GreenButton, "میمانم")));

    public void Exit_app() => World.Current.Platform.RequestQuit();

    private static string CreateExitMessage()
    {
        if (!World.Current.Store.TrySave()) return "بازی هنوز ذخیره نشده است. شاید حافظهٔ دستگاه پر است.";
        return Hearts.AreHeartsFull ? "همه چیز ذخیره شده است. زود برگرد!" : "وقتی نیستی هم قلبهایت پر میشوند.";
    }
}
