using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>What all football screens share: the place of the one that is shown, the windows before it, and the ways out.</summary>
internal sealed class Stadium : Component
{
    /// <summary>Kicks of a match, of both sides together.</summary>
    public const int tedad_raand_bazi = 6;

    private readonly Canvas screens = new("Canvas_football");
    private readonly WindowStack windows = new("CanvasGlobal");
    private readonly Canvas shop;
    private readonly Canvas img_for_reload_scnce = Curtain.Build();

    public Stadium(SceneObject root, group_mgr server)
    {
        // A frame before the lobby is shown.
        Keep(Lobby.Sheets);
        Online = new OnlineOpponent(server);
        shop = Shop.Window(server);
        root.Add(new SceneObject("Total") { Components = [server, Sounds, new ClickSound(), this] });
        foreach (var canvas in (Canvas[])[screens, windows, Spotlight, shop, img_for_reload_scnce]) root.Add(canvas);
        server.NetworkFailed.Add(OfferOffline);
    }

    public Engage_mgr Lessons { get; } = Engage_mgr.OfStadium();
    public Spotlight Spotlight { get; } = new();
    public ui_sound Sounds { get; } = new();
    public OnlineOpponent Online { get; }

    /// <summary>Within the save that pays a league match which the player has won.</summary>
    public Signal MatchWon { get; } = new();

    public Element? Shown => screens.Children.Count > 0 ? (Element)screens.Children[0] : null;

    public bool HasWindow => !windows.IsEmpty;

    public bool IsShopping => shop.Active;

    /// <summary>Takes the place of the screen before it, and of all that was open there: behind the curtain, if the player saw them.</summary>
    /// <param name="sheets">Those of its first picture.</param>
    public void Show(Element screen, string[] sheets)
    {
        if (Shown != null) Keep(sheets);
        Spotlight.Drop();
        windows.Emptied();
        screens.Emptied().Add(screen);
    }

    public void ShowLobby() => Show(new Lobby(this), Lobby.Sheets);

    public T Open<T>(T window) where T : Element => windows.Open(window);

    /// <summary>Opens the shop over everything; closing it uncovers what asked for the coins.</summary>
    public void BuyCoins() => shop.Active = true;

    /// <summary>For the player's own way back.</summary>
    public void ReturnToLobby() => Curtain.Behind(ShowLobby);

    public void Leave() => Curtain.Behind(static () => World.Current.Scenes.Load(SceneIndex.Main), after: 0.2f);

    protected override void OnStart() => ShowLobby();

    /// <summary>All but these, and those that each screen has, leave the memory.</summary>
    private static void Keep(string[] sheets) => World.Current.Assets.Keep(["ui", "lobby", "people", "prizes", .. sheets]);

    /// <summary>Said once: the leagues go on without the server, against opponents of their own.</summary>
    private void OfferOffline()
    {
        Get<group_mgr>()!.NetworkFailed.Remove(OfferOffline);
        if (Shown is not Lobby || HasWindow) return;
        Open(Panels.Ask("panel_check_net", "اینترنت نیست", ServerWords.NotReached + ".\nبدون آن هم میتوانی مسابقه بدهی.",
            new Button("btn_bazi_offline", Skin.Blue, "تمرین") { Click = { () => Practice.bazi_offline(this) } },
            new Button("btn_ok", Skin.Green, "باشه")));
    }
}
