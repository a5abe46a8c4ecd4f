using Tarnvik.Board;
using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Asks the player to rate the game in the store, both at regular intervals between levels and when the player leaves the game.</summary>
public sealed class RatingPrompt(LevelMapUi levelMapUi) : Component
{
    internal const string AskForRatingOnExitKey = "like_in_baaazar_show";

    private const string HasRatedKey = "Rated";

    /// <summary>Players below this level aren't asked for a rating when they leave the game.</summary>
    private const int MinLevelForExitPrompt = 10;

    /// <summary>
    /// <c>passLevelCounter</c> counts the levels started since the launch of the game. <c>levelCountAtLastPrompt</c> is the count when the game last asked for
    /// a rating.
    /// </summary>
    private static readonly PerWorldValue<int> passLevelCounter = new(), levelCountAtLastPrompt = new();

    private static KeyValueStorage Storage => World.Current.Storage;
    private static bool CanAskForRating => WebLinks.Current.RatingUrl.Length > 0 && Storage.GetInt(HasRatedKey) == 0;

    public static void AddToLevel(LevelMapUi levelMapUi) =>
        levelMapUi.Root.Add(new SceneObject("Rating") { Components = [new RatingPrompt(levelMapUi)] });

    public static void AddTo(MainPageController page) => page.Navigation.Panel_exit = () =>
        // If saving fails, show the usual exit window, because it warns the player.
        CanAskForRating && Storage.GetText(AskForRatingOnExitKey) == "true" && Player.HighestLevel >= MinLevelForExitPrompt && Storage.TrySave()
            ? CreateExitRatingWindow(page.Navigation)
            : null;

    /// <summary>Creates a window that asks for a rating. Null if the player has already rated the game, or if there is no store.</summary>
    public static Window? CreateRatingWindowIfAllowed(string name) =>
        CanAskForRating ? Build(name, static () => Like(), new Button("btn_later", Skin.GreyButton, "بعداً")) : null;

    private static bool IsPromptDue(int startedLevelCount, int levelsPerPrompt) =>
        startedLevelCount > 0 && levelsPerPrompt > 0 && startedLevelCount % levelsPerPrompt == 0;

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += CountStartedLevel;
        LevelManager.OnMapState += ShowPromptSoon;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= CountStartedLevel;
        LevelManager.OnMapState -= ShowPromptSoon;
    }

    private static void CountStartedLevel() => passLevelCounter.Value++;

    /// <summary>Asks for a rating after a short delay, because the map may appear only briefly between two other screens.</summary>
    private void ShowPromptSoon() => CallAfter(0.4f, ShowRate);

    private void ShowRate()
    {
        var startedLevelCount = passLevelCounter.Value;
        if (!CanAskForRating || !IsPromptDue(startedLevelCount, WebLinks.Current.ShowRateEvery) || levelCountAtLastPrompt.Value == startedLevelCount
            || !levelMapUi.IsMapFullyVisible) return;
        levelCountAtLastPrompt.Value = startedLevelCount;
        var later = new Button("btn_later", Skin.GreyButton, "بعداً");
        var window = Build("Rate", static () => Like(), later);
        window.Active = false;
        levelMapUi.AddScreenOverMap(window, later.ClickIfUsable).Active = true;
        RunCoroutine(ContinueToLevelAfterPrompt(window));
    }

    /// <summary>
    /// Waits until the rating window is closed. Then opens the next level's start window, if the player came from the main page by pressing the start button.
    /// </summary>
    private static IEnumerator ContinueToLevelAfterPrompt(Window window)
    {
        while (window.Active) yield return null;
        window.Destroy();
        if (total_script.HalateMarhaleii_overScene) LevelsMap.ScheduleLevelStartMenu();
    }

    private static Window CreateExitRatingWindow(btn_Handeler navigation) => Build("Panel_exit", () => RateAndExit(navigation),
        new Button("btn_yes", Skin.OrangeButton, "خروج") { OnClicked = { () => exit_Panel_like_in_baazar(navigation, "true") } },
        new Button("btn_no", Skin.BlueButton, "میمانم"));

    private static void RateAndExit(btn_Handeler navigation)
    {
        if (Like()) exit_Panel_like_in_baazar(navigation, "false");
    }

    private static void exit_Panel_like_in_baazar(btn_Handeler navigation, string askAgain)
    {
        Storage.Set(AskForRatingOnExitKey, askAgain);
        Storage.TrySave();
        navigation.Exit_app();
    }

    internal static bool Like()
    {
        if (!WebLinks.Open(WebLinks.Current.RatingUrl)) return false;
        Storage.Set(HasRatedKey, 1);
        Storage.TrySave();
        return true;
    }

    private static Window Build(string name, Action onRate, params Button[] otherButtons)
    {
        var window = WindowBuilder.CreateQuestionWindow(name, "خوش گذشت؟", "اگر ترنویک را دوست داری،\nدر فروشگاه به آن امتیاز بده.", otherButtons);
        window.Size = (WindowParts.DefaultWindowWidth, 570);
        window.Add(new Row("stars")
        {
            Anchor = Anchor.Top, Offset = (0, 220), ChildSpacing = 8,
            Children = [.. Enumerable.Range(0, 5).Select(static _ => Star())],
        });
        window.Add(new Button("btn_rate", Skin.GreenButton, "امتیاز میدهم")
        {
            Anchor = Anchor.Top, Offset = (0, 336), Size = (560, 88), OnClicked = { onRate, window.Close },
        });
        return window;

        static Image Star() => new("star", "star") { Size = (88, 88), Components = [new PulseAnimation()] };
    }
}
