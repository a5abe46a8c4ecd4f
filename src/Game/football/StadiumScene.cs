using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>What all football screens share: the place of the one that is shown, the windows before it, and the ways out.</summary>
internal sealed class StadiumScene : Component
{
    /// <summary>Kicks of a match, of both sides together.</summary>
    public const int tedad_raand_bazi = 6;

    private readonly Canvas screenLayer = new("Canvas_football");
    private readonly WindowStack windows = new("CanvasGlobal");
    private readonly Canvas coinShop;
    private readonly Canvas img_for_reload_scnce = SceneTransition.Build();

    public StadiumScene(SceneObject root, group_mgr server)
    {
        // A frame before the lobby is shown.
        KeepOnlySpriteSheets(StadiumLobbyScreen.RequiredSpriteSheets);
        OnlineOpponent = new OnlineOpponent(server);
        coinShop = Shop.CreateWindow(server);
        root.Add(new SceneObject("Total") { Components = [server, Sounds, new InterfaceSounds(), this] });
        foreach (var canvas in (Canvas[])[screenLayer, windows, Spotlight, coinShop, img_for_reload_scnce]) root.Add(canvas);
        server.ConnectionFailed.Add(OfferOfflinePractice);
    }

    public Engage_mgr Lessons { get; } = Engage_mgr.CreateForStadium();
    public LessonSpotlight Spotlight { get; } = new();
    public ui_sound Sounds { get; } = new();
    public OnlineOpponent OnlineOpponent { get; }

    /// <summary>Within the save that pays a league match which the player has won.</summary>
    public Signal MatchWon { get; } = new();

    public Element? CurrentScreen => screenLayer.Children.Count > 0 ? (Element)screenLayer.Children[0] : null;

    public bool HasOpenWindow => !windows.HasNoOpenWindow;

    public bool IsShopOpen => coinShop.Active;

    /// <summary>Takes the place of the screen before it, and of all that was open there: behind the curtain, if the player saw them.</summary>
    /// <param name="spriteSheetNames">Those of its first picture.</param>
    public void Show(Element screen, string[] spriteSheetNames)
    {
        if (CurrentScreen != null) KeepOnlySpriteSheets(spriteSheetNames);
        Spotlight.Cancel();
        windows.ClearChildren();
        screenLayer.ClearChildren().Add(screen);
    }

    public void ShowLobby() => Show(new StadiumLobbyScreen(this), StadiumLobbyScreen.RequiredSpriteSheets);

    public T Open<T>(T window) where T : Element => windows.Open(window);

    /// <summary>Opens the shop over everything; closing it uncovers what asked for the coins.</summary>
    public void OpenCoinShop() => coinShop.Active = true;

    /// <summary>For the player's own way back.</summary>
    public void ReturnToLobby() => SceneTransition.RunWhenCovered(ShowLobby);

    public void LeaveToGarden() => SceneTransition.RunWhenCovered(static () => World.Current.Scenes.LoadScene(SceneIndex.Main), delaySeconds: 0.2f);

    protected override void OnStart() => ShowLobby();

    /// <summary>All but these, and those that each screen has, leave the memory.</summary>
    private static void KeepOnlySpriteSheets(string[] spriteSheetNames) => World.Current.Assets.KeepOnlySpriteSheets(["ui", "lobby", "people", "prizes", .. spriteSheetNames]);

    /// <summary>Said once: the leagues go on without the server, against opponents of their own.</summary>
    private void OfferOfflinePractice()
    {
        Get<group_mgr>()!.ConnectionFailed.Remove(OfferOfflinePractice);
        if (CurrentScreen is not StadiumLobbyScreen || HasOpenWindow) return;
        Open(WindowBuilder.CreateQuestionWindow("panel_check_net", "اینترنت نیست", ServerMessages.ServerNotReachedText + ".\nبدون آن هم میتوانی مسابقه بدهی.",
            new Button("btn_bazi_offline", Skin.BlueButton, "تمرین") { OnClicked = { () => Practice.bazi_offline(this) } },
            new Button("btn_ok", Skin.GreenButton, "باشه")));
    }
}
