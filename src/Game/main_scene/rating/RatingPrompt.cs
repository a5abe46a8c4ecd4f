using Tarnvik.Board;
using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>
/// Asks for a rating in the store: on the map after every so many levels, and at the way out. Only where there is a store,
/// and only until the player has been there.
/// </summary>
public sealed class RatingPrompt(LevelSceneContext stage) : Component
{
    /// <summary>Under which it is stored whether to ask at the way out.</summary>
    internal const string AskOnExitKey = "like_in_baaazar_show";

    private const string RatedKey = "Rated";

    /// <summary>Levels won before the player has an opinion to leave with.</summary>
    private const int ExitPromptMinLevel = 10;

    /// <summary>Levels prepared since the game began, and that number when the player was last asked.</summary>
    private static readonly WorldLocal<int> passLevelCounter = new(), levelsAtLastPrompt = new();

    private static Store Store => World.Current.Store;
    private static bool CanAsk => Links.Current.Rating.Length > 0 && Store.Int(RatedKey) == 0;

    public static void AddToLevel(LevelSceneContext stage) => stage.Root.Add(new SceneObject("Rating") { Components = [new RatingPrompt(stage)] });

    public static void AddTo(Page page) => page.Navigation.Panel_exit = () =>
        CanAsk && Store.Text(AskOnExitKey) == "true" && Player.HighestLevel >= ExitPromptMinLevel ? CreateExitWindow(page.Navigation) : null;

    /// <summary>The question by itself; null when it isn't to be asked.</summary>
    public static Window? CreateIfAllowed(string name) =>
        CanAsk ? Build(name, static () => Like(), new Button("btn_later", Skin.GreyButton, "بعداً")) : null;

    private static bool IsDue(int prepared, int every) => prepared > 0 && every > 0 && prepared % every == 0;

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += CountLevel;
        LevelManager.OnMapState += ShowSoon;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= CountLevel;
        LevelManager.OnMapState -= ShowSoon;
    }

    private static void CountLevel() => passLevelCounter.Value++;

    /// <summary>The map may be only a step on the way home or to the next try: the question then waits for its next showing.</summary>
    private void ShowSoon() => CallAfter(0.4f, ShowRate);

    private void ShowRate()
    {
        var prepared = passLevelCounter.Value;
        if (!CanAsk || !IsDue(prepared, Links.Current.ShowRateEvery) || levelsAtLastPrompt.Value == prepared || !stage.IsMapFree) return;
        levelsAtLastPrompt.Value = prepared;
        var later = new Button("btn_later", Skin.GreyButton, "بعداً");
        var window = Build("Rate", static () => Like(), later);
        window.Active = false;
        stage.AddScreen(window, later.Press).Active = true;
        RunCoroutine(ContinueAfterClosed(window));
    }

    /// <summary>The question has stood in the way of the level that the player came for.</summary>
    private static IEnumerator ContinueAfterClosed(Window window)
    {
        while (window.Active) yield return null;
        window.Destroy();
        if (total_script.HalateMarhaleii_overScene) LevelsMap.ScheduleLevelEntryMenu();
    }

    private static Window CreateExitWindow(btn_Handeler hub) => Build("Panel_exit", () => LikeAndExit(hub),
        new Button("btn_yes", Skin.OrangeButton, "خروج") { Clicked = { () => exit_Panel_like_in_baazar(hub, "true") } },
        new Button("btn_no", Skin.BlueButton, "میمانم"));

    private static void LikeAndExit(btn_Handeler hub)
    {
        if (Like()) exit_Panel_like_in_baazar(hub, "false");
    }

    private static void exit_Panel_like_in_baazar(btn_Handeler hub, string askAgain)
    {
        Store.Set(AskOnExitKey, askAgain);
        Store.TrySave();
        hub.Exit_app();
    }

    /// <summary>Who was never led to the store has not rated.</summary>
    internal static bool Like()
    {
        if (!Links.Open(Links.Current.Rating)) return false;
        Store.Set(RatedKey, 1);
        Store.TrySave();
        return true;
    }

    private static Window Build(string name, Action rate, params Button[] others)
    {
        var window = Panels.QuestionWindow(name, "خوش گذشت؟", "اگر ترنویک را دوست داری،\nدر فروشگاه به آن امتیاز بده.", others);
        window.Size = (MenuParts.Width, 570);
        window.Add(new Row("stars")
        {
            Anchor = Anchor.Top, Offset = (0, 220), Gap = 8,
            Children = [.. Enumerable.Range(0, 5).Select(static _ => Star())],
        });
        window.Add(new Button("btn_rate", Skin.GreenButton, "امتیاز میدهم")
        {
            Anchor = Anchor.Top, Offset = (0, 336), Size = (560, 88), Clicked = { rate, window.Close },
        });
        return window;

        static Image Star() => new("star", "star") { Size = (88, 88), Components = [new PulseAnimation()] };
    }
}
