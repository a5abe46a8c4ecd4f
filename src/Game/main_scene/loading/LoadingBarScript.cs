using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The beginning of each game: shows a tip, makes a new player if there is none, and leads on to the main page.</summary>
/// <param name="begin">Stores what a new player begins with in the rooms above.</param>
public sealed class LoadingBarScript(Label tip, ProgressBar bar, Action begin) : Component, IUpdate
{
    /// <summary>Long enough to read a tip, until the curtain is down.</summary>
    private const float LoadingSeconds = 1.8f - SceneTransition.FadeSeconds;

    private const string StartCountKey = "txt_help_num";

    private static readonly WorldLocal<bool> isMainPageUnseen = new();

    private double startTime;

    /// <summary>The main page has not been seen since the game began.</summary>
    public static bool login_shode { get => isMainPageUnseen.Value; set => isMainPageUnseen.Value = value; }

    /// <summary>Before anything else of the game looks at the store.</summary>
    protected override void OnCreated()
    {
        var store = World.Current.Store;
        login_shode = true;
        using var _ = store.Batch();
        store.Set(group_mgr.StartupPendingKey, 1);
        store.Set("cardha_refresh", "true");
        var start = unchecked(store.Int(StartCountKey) + 1);
        store.Set(StartCountKey, start);
        var number = LoadingTips.NumberAtStart(start);
        tip.Name = string.Create(CultureInfo.InvariantCulture, $"txt_help_disc{number}");
        tip.Text = LoadingTips.TextOf(number);

        EnsurePlayerExists();
        store.TrySave();
    }

    private void EnsurePlayerExists()
    {
        if (FirstInstall.IsNewPlayer) FirstInstall.CreatePlayer(begin);
        else FirstInstall.GiveMissingCoins();
    }

    protected override void OnStart()
    {
        startTime = World.Current.Clock.RealTime;
        RunCoroutine(PreloadPageSheets());
    }

    /// <summary>Not before the first picture is seen.</summary>
    private static IEnumerator PreloadPageSheets()
    {
        yield return null;
        World.Current.Assets.PreloadSheets(Page.ResidentSheets);
    }

    public void Update()
    {
        var share = (float)(World.Current.Clock.RealTime - startTime) / LoadingSeconds;
        bar.Value = Eases.InOutSine(MathF.Min(share, 1));
        if (share < 1) return;
        Enabled = false;
        SceneTransition.RunWhenCovered(() =>
        {
            World.Current.Scenes.Load(SceneIndex.Main);
            // What was refused at first may be granted by now.
            EnsurePlayerExists();
        });
    }
}
