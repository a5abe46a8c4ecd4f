/*
 * Joins the puzzle service to a level scene. AddToLevel adds the controller at once, or leaves a
 * watcher that adds it after the unlock. The controller then passes the clock's time to the
 * service, opens the puzzle screen from a map icon, and pays the rewards that the service reports.
 * The service can outlive the scene, so each handler added to it in OnEnabled must be removed in
 * OnDisabled.
 */
using Tarnvik.LevelUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The three puzzles in the level scene: their icon on the map, their screen, and the way of their coins to the wallet.</summary>
public sealed class PuzzleTrioController(LevelSceneContext map, PuzzleTrioService service, TrioSettings settings) : Component, IUpdate
{
    private const string ReceiptPrefix = "BrenmarPuzzleTrio.Receipt.";

    /// <summary>That of the festival, for the same server.</summary>
    private readonly FestivalClock clock = new(FestivalSettings.Read(), new FestivalState());

    private PuzzleTrioView? view;

    public static void AddToLevel(LevelSceneContext map)
    {
        var settings = TrioSettings.Read();
        if (settings.IsUnlocked) AddComponents(map, settings);
        else map.Root.Add(new SceneObject("Puzzle Trio Lock") { Components = [new UnlockWatcher(map, settings)] });
    }

    private static void AddComponents(LevelSceneContext map, TrioSettings settings)
    {
        var home = settings.persistAcrossScenes ? World.Current.Scenes.PersistentRoot : map.Root;
        // A second service is created only if Current is null, so one that persists from an
        // earlier level is used again.
        var service = PuzzleTrioService.Current ?? home.Add(new SceneObject("Puzzle Trio Service")).Add(new PuzzleTrioService(settings));
        var bridge = new TandrelTrioBridge(service, settings);
        map.Root.Add(new SceneObject("Puzzle Trio") { Components = [new PuzzleTrioController(map, service, settings), bridge] });
    }

    public void Update()
    {
        clock.RefreshWhenDue();
        // The field can still hold a screen that no longer exists, so a null check alone isn't
        // enough.
        if (view != null && !(view.Exists() && map.IsMapShowing)) Close();
    }

    protected override void OnCreated()
    {
        // Subscribe before adding the clock, so that no sync is missed. The direct call below sets
        // the time without waiting for one.
        clock.Synced.Add(UpdateServiceTime);
        Object.Add(clock);
        UpdateServiceTime();
    }

    protected override void OnEnabled()
    {
        service.onRewardReady.Add(PayCoins);
        service.onMainGameRequested.Add(Close);
        World.Current.AutoPlayModes["puzzle"] = () => TrioAutoPlayer.Play(view);
    }

    protected override void OnStart()
    {
        var picture = new Image("picture", "icon_puzzles") { Size = (84, 84), Offset = (0, -8) };
        var icon = new MapIcon("btn_puzzles", picture, "سه ماجرا", Open);
        map.AddIcon(MapIconSlot.Puzzles, icon, () =>
        {
            icon.NotificationBadge.Active = service.NeedsAttention;
            return true;
        });
        // What a kill has left unpaid.
        service.RetryPendingRewards();
        if (settings.showOnStart) Open();
    }

    protected override void OnDisabled()
    {
        service.onRewardReady.Remove(PayCoins);
        service.onMainGameRequested.Remove(Close);
        World.Current.AutoPlayModes.Remove("puzzle");
    }

    private void Open() => SceneTransition.RunWhenCovered(() =>
    {
        // Checked only when the scene is covered, because the map may have become busy since the
        // tap.
        if (!map.IsMapFree) return;
        // Its file may have been in use.
        if (!service.IsReady)
        {
            service.LoadProfile(settings.playerProfileId);
            UpdateServiceTime();
        }
        view = new PuzzleTrioView(service);
        map.AddScreen(view, view.GoBack).OpenLobby();
    });

    private void UpdateServiceTime()
    {
        // Until the server's time is ready, neither branch runs, and the next sync tries again.
        // The service counts in milliseconds, so 1,700,000,000 seconds become 1,700,000,000,000.
        if (!clock.UsesServerTime) service.TrustDeviceClock();
        else if (clock.ClockReady) service.SetServerTime(clock.RawUtc * 1000);
    }

    private void Close()
    {
        view?.Close();
        view = null;
    }

    private void PayCoins((string Id, int Coins) delivery)
    {
        // Keep this order: pay, save, acknowledge. After a kill before the last step, the reward
        // is still pending, and its receipt key stops a second payment. Acknowledging first could
        // lose the coins.
        Payment.AddCoinsOnce(ReceiptPrefix + delivery.Id, delivery.Coins);
        World.Current.Store.Save();
        service.AcknowledgeReward(delivery.Id);
    }

    /// <summary>Until their level is reached, not even the files of the puzzles are read.</summary>
    private sealed class UnlockWatcher(LevelSceneContext map, TrioSettings settings) : Component, IUpdate
    {
        public void Update()
        {
            if (!settings.IsUnlocked || !map.IsMapShowing) return;
            // Without this, the next frame would add a second controller and icon.
            Object.Destroy();
            AddComponents(map, settings);
        }
    }
}
