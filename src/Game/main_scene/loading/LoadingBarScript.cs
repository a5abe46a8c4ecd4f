using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// The loading screen at the start of the game. It shows a tip, creates a new player if there is none, and then opens the main page. The screen is also
/// shown when the player tries to reconnect to the server.
/// </summary>
/// <param name="storeNewPlayerDefaults">Stores the initial values of features that this module has no access to.</param>
public sealed class LoadingBarScript(Label tipLabel, ProgressBar progressBar, Action storeNewPlayerDefaults) : Component, IUpdate
{
    /// <summary>How long the loading screen is shown. Including the fade to the main page, the player has 1.8 seconds to read the tip.</summary>
    private const float LoadingSeconds = 1.8f - SceneTransition.FadeSeconds;

    private const string GameStartCountKey = "txt_help_num";

    private static readonly PerWorldValue<bool> isMainPageUnseen = new();

    private double startTime;

    /// <summary>True from the start of the loading screen until the first refresh of the main page.</summary>
    public static bool login_shode { get => isMainPageUnseen.Value; set => isMainPageUnseen.Value = value; }

    /// <summary>Prepares the stored data when the game is launched. OnCreated runs before OnStart, in which other components read the data.</summary>
    protected override void OnCreated()
    {
        var storage = World.Current.Storage;
        login_shode = true;
        using var _ = storage.BeginBatch();
        storage.Set(group_mgr.StartupRequestsPendingKey, 1);
        storage.Set("cardha_refresh", "true");
        var gameStartCount = unchecked(storage.GetInt(GameStartCountKey) + 1);
        storage.Set(GameStartCountKey, gameStartCount);
        var tipNumber = LoadingTips.ChooseTipNumber(gameStartCount);
        tipLabel.Name = string.Create(CultureInfo.InvariantCulture, $"txt_help_disc{tipNumber}");
        tipLabel.Text = LoadingTips.GetTipText(tipNumber);

        EnsurePlayerExists();
        storage.TrySave();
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

    private static IEnumerator PreloadPageSpriteSheets()
    {
        // Wait for the first frame, so that the loading screen is visible while the sprite sheets are loaded.
        yield return null;
        World.Current.Assets.PreloadSpriteSheets(MainPageController.AlwaysLoadedSpriteSheetNames);
    }

    public void Update()
    {
        var progress = (float)(World.Current.Clock.RealTime - startTime) / LoadingSeconds;
        progressBar.Progress = Easings.InOutSine(MathF.Min(progress, 1));
        if (progress < 1) return;
        Enabled = false;
        SceneTransition.ChangeSceneWhileCovered(() =>
        {
            World.Current.Scenes.LoadScene(SceneIndex.Main);
            // The first attempt to create the player may have failed, for example because a file couldn't be written. Try again.
            EnsurePlayerExists();
        });
    }
}
