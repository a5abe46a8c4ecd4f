using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>Shows one screen of the football game at a time, with windows in front of it.</summary>
internal sealed class StadiumScene : Component
{
    /// <summary>The number of kicks in a league match, counting both sides. Practice matches are shorter.</summary>
    public const int tedad_raand_bazi = 6;

    /// <summary>Static, because the scene is loaded again after a demo match.</summary>
    private static readonly PerWorldValue<FootballLeague?> selectedLeague = new();

    private readonly Canvas currentScreenCanvas = new("Canvas_football");
    private readonly WindowStack windows = new("CanvasGlobal");
    private readonly Canvas coinShop;
    private readonly Canvas img_for_reload_scnce = SceneTransition.Build();

    public StadiumScene(SceneObject root, group_mgr server)
    {
        // The lobby opens in the next frame. Load its images now, and unload the images of the previous scene.
        ReplaceLoadedSpriteSheets(StadiumLobbyScreen.RequiredSpriteSheets);
        OnlineOpponents = new OnlineOpponents(server);
        coinShop = Shop.CreateWindow(server);
        root.Add(new SceneObject("Total") { Components = [server, Sounds, new InterfaceSounds(), this] });
        foreach (var canvas in (Canvas[])[currentScreenCanvas, windows, Spotlight, coinShop, img_for_reload_scnce]) root.Add(canvas);
        server.ConnectionFailed.Add(OfferOfflinePractice);
    }

    public Engage_mgr FootballLessons { get; } = Engage_mgr.CreateForStadium();
    public LessonSpotlight Spotlight { get; } = new();
    public ui_sound Sounds { get; } = new();
    public OnlineOpponents OnlineOpponents { get; }

    /// <summary>Raised when the player has won a league match. Values that listeners store are saved together with the prize.</summary>
    public Signal MatchWon { get; } = new();

    /// <summary>The league that the player has selected in the lobby during this visit. Null if the player hasn't changed the suggested league.</summary>
    public FootballLeague? SelectedLeague { get => selectedLeague.Value; set => selectedLeague.Value = value; }

    public Element? CurrentScreen => currentScreenCanvas.Children.Count > 0 ? (Element)currentScreenCanvas.Children[0] : null;

    public bool HasOpenWindow => !windows.HasNoOpenWindow;

    public bool IsShopOpen => coinShop.Active;

    /// <summary>
    /// Replaces the current screen. Call this method while a scene transition covers the display, because loading the new screen's images can take a moment.
    /// </summary>
    /// <param name="spriteSheetNames">The sprite sheets that the new screen needs in its first frame.</param>
    public void Show(Element screen, string[] spriteSheetNames)
    {
        if (CurrentScreen != null) ReplaceLoadedSpriteSheets(spriteSheetNames);
        Spotlight.Cancel();
        windows.ClearChildren();
        currentScreenCanvas.ClearChildren().Add(screen);
    }

    public void ShowLobby() => Show(new StadiumLobbyScreen(this), StadiumLobbyScreen.RequiredSpriteSheets);

    public T Open<T>(T window) where T : Element => windows.Open(window);

    public void OpenCoinShop() => coinShop.Active = true;

    public void ReturnToLobby() => SceneTransition.ChangeSceneWhileCovered(ShowLobby);

    public void ReturnToMainPage() => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        SelectedLeague = null;
        World.Current.Scenes.LoadScene(SceneIndex.Main);
    }, delaySeconds: 0.2f);

    protected override void OnStart() => ShowLobby();

    /// <summary>Preloads the given sprite sheets and the ones that all football screens share, and frees all other sheets.</summary>
    private static void ReplaceLoadedSpriteSheets(string[] neededSheetNames) =>
        World.Current.Assets.ReplaceLoadedSpriteSheets(["ui", "lobby", "people", "prizes", .. neededSheetNames]);

    private void OfferOfflinePractice()
    {
        if (CurrentScreen is not StadiumLobbyScreen || HasOpenWindow) return;
        // Show this window at most once, not after each failed connection.
        Get<group_mgr>()!.ConnectionFailed.Remove(OfferOfflinePractice);
        Open(WindowBuilder.CreateQuestionWindow(
            "panel_check_net", "اینترنت نیست", ServerConnectionNotices.ServerNotReachedText + ".\nبدون آن هم میتوانی مسابقه بدهی.",
            new Button("btn_bazi_offline", Skin.BlueButton, "تمرین")
            {
                OnClicked = { () => SceneTransition.ChangeSceneWhileCovered(() => Practice.bazi_offline(this)) },
            },
            new Button("btn_ok", Skin.GreenButton, "باشه")));
    }
}
