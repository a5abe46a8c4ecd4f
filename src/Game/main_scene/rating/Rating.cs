using Tarnvik.Board;
using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>
/// Asks for a rating in the store: on the map after every so many levels, and at the way out. Only where there is a store,
/// and only until the player has been there.
/// </summary>
public sealed class Rating(LevelStage stage) : Component
{
    /// <summary>Under which it is stored whether to ask at the way out.</summary>
    internal const string OnExitKey = "like_in_baaazar_show";

    private const string RatedKey = "Rated";

    /// <summary>Levels won before the player has an opinion to leave with.</summary>
    private const int OnExitAfter = 10;

    /// <summary>Levels prepared since the game began, and that number when the player was last asked.</summary>
    private static readonly WorldLocal<int> passLevelCounter = new(), askedAt = new();

    private static Store Store => World.Current.Store;
    private static bool IsWanted => Links.Current.Rating.Length > 0 && Store.Int(RatedKey) == 0;

    public static void Join(LevelStage stage) => stage.Root.Add(new SceneObject("Rating") { Components = [new Rating(stage)] });

    public static void AddTo(Page page) => page.Hub.Panel_exit = () =>
        IsWanted && Store.Text(OnExitKey) == "true" && Player.HighestLevel >= OnExitAfter ? OnExit(page.Hub) : null;

    /// <summary>The question by itself; null when it isn't to be asked.</summary>
    public static Window? Question(string name) =>
        IsWanted ? Build(name, static () => Like(), new Button("btn_later", Skin.Grey, "بعداً")) : null;

    private static bool IsDue(int prepared, int every) => prepared > 0 && every > 0 && prepared % every == 0;

    protected override void OnEnabled()
    {
        LevelManager.OnEnterGame += Count;
        LevelManager.OnMapState += AskSoon;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnEnterGame -= Count;
        LevelManager.OnMapState -= AskSoon;
    }

    private static void Count() => passLevelCounter.Value++;

    /// <summary>The map may be only a step on the way home or to the next try: the question then waits for its next showing.</summary>
    private void AskSoon() => Later(0.4f, ShowRate);

    private void ShowRate()
    {
        var prepared = passLevelCounter.Value;
        if (!IsWanted || !IsDue(prepared, Links.Current.ShowRateEvery) || askedAt.Value == prepared || !stage.IsMapFree) return;
        askedAt.Value = prepared;
        var later = new Button("btn_later", Skin.Grey, "بعداً");
        var window = Build("Rate", static () => Like(), later);
        window.Active = false;
        stage.AddScreen(window, later.Press).Active = true;
        Run(GoOnAfter(window));
    }

    /// <summary>The question has stood in the way of the level that the player came for.</summary>
    private static IEnumerator GoOnAfter(Window window)
    {
        while (window.Active) yield return null;
        window.Destroy();
        if (total_script.HalateMarhaleii_overScene) LevelsMap.OfferNext();
    }

    private static Window OnExit(btn_Handeler hub) => Build("Panel_exit", () => LikeAndLeave(hub),
        new Button("btn_yes", Skin.Orange, "خروج") { Click = { () => exit_Panel_like_in_baazar(hub, "true") } },
        new Button("btn_no", Skin.Blue, "میمانم"));

    private static void LikeAndLeave(btn_Handeler hub)
    {
        if (Like()) exit_Panel_like_in_baazar(hub, "false");
    }

    private static void exit_Panel_like_in_baazar(btn_Handeler hub, string askAgain)
    {
        Store.Set(OnExitKey, askAgain);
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
        var window = Panels.Ask(name, "خوش گذشت؟", "اگر ترنویک را دوست داری،\nدر فروشگاه به آن امتیاز بده.", others);
        window.Size = (MenuParts.Width, 570);
        window.Add(new Row("stars")
        {
            Anchor = Anchor.Top, Offset = (0, 220), Gap = 8,
            Children = [.. Enumerable.Range(0, 5).Select(static _ => Star())],
        });
        window.Add(new Button("btn_rate", Skin.Green, "امتیاز میدهم")
        {
            Anchor = Anchor.Top, Offset = (0, 336), Size = (560, 88), Click = { rate, window.Close },
        });
        return window;

        static Image Star() => new("star", "star") { Size = (88, 88), Components = [new Breathing()] };
    }
}
