using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The beginning of each game: shows a tip, makes a new player if there is none, and leads on to the main page.</summary>
/// <param name="storeNewPlayerDefaults">Stores what a new player begins with in the rooms above.</param>
public sealed class LoadingBarScript(Label tipLabel, ProgressBar progressBar, Action storeNewPlayerDefaults) : Component, IUpdate
{
    /// <summary>Long enough to read a tip, until the curtain is down.</summary>
    private const float LoadingSeconds = 1.8f - SceneTransition.FadeSeconds;

    private const string GameStartCountKey = "txt_help_num";

    private static readonly PerWorldValue<bool> isMainPageUnseen = new();

    private double startTime;

    /// <summary>The main page has not been seen since the game began.</summary>
    public static bool login_shode { get => isMainPageUnseen.Value; set => isMainPageUnseen.Value = value; }

    /// <summary>Before anything else of the game looks at the store.</summary>
    protected override void OnCreated()
    {
        var store = World.Current.Store;
        login_shode = true;
        using var _ = store.BeginBatch();
        store.Set(group_mgr.StartupRequestsPendingKey, 1);
        store.Set("cardha_refresh", "true");
        var gameStartCount = unchecked(store.GetInt(GameStartCountKey) + 1);
        store.Set(GameStartCountKey, gameStartCount);
        var tipNumber = LoadingTips.ChooseTipNumber(gameStartCount);
        tipLabel.Name = string.Create(CultureInfo.InvariantCulture, $"txt_help_disc{tipNumber}");
        tipLabel.Text = LoadingTips.GetTipText(tipNumber);

        EnsurePlayerExists();
        store.TrySave();
    }

    private void EnsurePlayerExists()
    {
        if (NewPlayerSetup.IsNewPlayer) NewPlayerSetup.CreateNewPlayer(storeNewPlayerDefaults);
        else NewPlayerSetup.GiveMissingStartCoins();
    }

    protected override void OnStart()
    {
        startTime = World.Current.Clock.RealTime;
        RunCoroutine(PreloadPageSpriteSheets());
    }

    /// <summary>Not before the first picture is seen.</summary>
    private static IEnumerator PreloadPageSpriteSheets()
    {
        yield return null;
        World.Current.Assets.PreloadSpriteSheets(Page.AlwaysLoadedSpriteSheetNames);
    }

    public void Update()
    {
        var progress = (float)(World.Current.Clock.RealTime - startTime) / LoadingSeconds;
        progressBar.Progress = Eases.InOutSine(MathF.Min(progress, 1));
        if (progress < 1) return;
        Enabled = false;
        SceneTransition.RunWhenCovered(() =>
        {
            World.Current.Scenes.LoadScene(SceneIndex.Main);
            // What was refused at first may be granted by now.
            EnsurePlayerExists();
        });
    }
}
