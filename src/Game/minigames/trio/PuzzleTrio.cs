/*
 * Connects the puzzles to the map in two stages: Join either furnishes the map at once or leaves a
 * Lock there, which does it later. The service holds the state of the puzzles and can outlast the
 * map, while this component, its clock and its view belong to one map. Time flows from the clock
 * into the service, and won coins flow back through onRewardReady to Pay, which credits and then
 * acknowledges them.
 */
using Tarnvik.LevelUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The three puzzles in the level scene: their icon on the map, their screen, and the way of their coins to the wallet.</summary>
public sealed class PuzzleTrio(LevelStage map, PuzzleTrioService service, TrioSettings settings) : Component, IUpdate
{
    private const string Receipts = "BrenmarPuzzleTrio.Receipt.";

    /// <summary>That of the festival, for the same server.</summary>
    private readonly FestivalClock clock = new(FestivalSettings.Read(), new FestivalState());

    private PuzzleTrioView? view;

    public static void Join(LevelStage map)
    {
        var settings = TrioSettings.Read();
        if (settings.IsUnlocked) Furnish(map, settings);
        else map.Root.Add(new SceneObject("Puzzle Trio Lock") { Components = [new Lock(map, settings)] });
    }

    private static void Furnish(LevelStage map, TrioSettings settings)
    {
        var home = settings.persistAcrossScenes ? World.Current.Scenes.Lasting : map.Root;
        // A service that survived an earlier map is reused, so a second one never competes with it
        // for the same progress.
        var service = PuzzleTrioService.Current ?? home.Add(new SceneObject("Puzzle Trio Service")).Add(new PuzzleTrioService(settings));
        var bridge = new TandrelTrioBridge(service, settings);
        map.Root.Add(new SceneObject("Puzzle Trio") { Components = [new PuzzleTrio(map, service, settings), bridge] });
    }

    public void Update()
    {
        clock.RefreshWhenDue();
        // Also drops the reference when the view was destroyed elsewhere, for example with its
        // screen.
        if (view != null && !(view.Exists() && map.IsMapShowing)) Close();
    }

    protected override void OnCreated()
    {
        clock.Synced.Add(TellTime);
        Object.Add(clock);
        TellTime();
    }

    protected override void OnEnabled()
    {
        // Pay must be registered before OnStart retries the pending rewards, or nobody would
        // receive them. OnDisabled removes both handlers, because a lasting service would
        // otherwise keep calling this component.
        service.onRewardReady.Add(Pay);
        service.onMainGameRequested.Add(Close);
        World.Current.WaysToPlay["puzzle"] = () => TrioPlayer.Play(view);
    }

    protected override void OnStart()
    {
        var picture = new Image("picture", "icon_puzzles") { Size = (84, 84), Offset = (0, -8) };
        var icon = new MapIcon("btn_puzzles", picture, "سه ماجرا", Open);
        map.AddIcon(MapPlace.Puzzles, icon, () =>
        {
            icon.Mark.Active = service.IsWaiting;
            return true;
        });
        // What a kill has left unpaid.
        service.RetryPendingRewards();
        if (settings.showOnStart) Open();
    }

    protected override void OnDisabled()
    {
        service.onRewardReady.Remove(Pay);
        service.onMainGameRequested.Remove(Close);
        World.Current.WaysToPlay.Remove("puzzle");
    }

    private void Open() => Curtain.Behind(() =>
    {
        // Checked behind the curtain, since the map may have become busy after the tap.
        if (!map.IsMapFree) return;
        // Its file may have been in use.
        if (!service.IsReady)
        {
            service.LoadProfile(settings.playerProfileId);
            TellTime();
        }
        view = new PuzzleTrioView(service);
        map.AddScreen(view, view.GoBack).OpenLobby();
    });

    private void TellTime()
    {
        // While a server is expected but hasn't answered, the service is told nothing. Seconds
        // become milliseconds: 5 turns into 5000.
        if (!clock.AsksServer) service.TrustDevice();
        else if (clock.ClockReady) service.SetServerTime(clock.Utc * 1000);
    }

    private void Close()
    {
        view?.Close();
        view = null;
    }

    private void Pay((string Id, int Coins) delivery)
    {
        // The order matters: pay, save, then acknowledge. If the game dies before the
        // acknowledgement, the same Id comes again, and its receipt prevents a second payment.
        Payment.Once(Receipts + delivery.Id, delivery.Coins);
        World.Current.Store.Save();
        service.AcknowledgeReward(delivery.Id);
    }

    /// <summary>Until their level is reached, not even the files of the puzzles are read.</summary>
    private sealed class Lock(LevelStage map, TrioSettings settings) : Component, IUpdate
    {
        public void Update()
        {
            if (!settings.IsUnlocked || !map.IsMapShowing) return;
            // Removes the lock's object, so that the puzzles are added only once.
            Object.Destroy();
            Furnish(map, settings);
        }
    }
}
