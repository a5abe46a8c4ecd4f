using Tarnvik.LevelUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Lets the player open three puzzle minigames from the map, and adds the coins that they win to their balance.</summary>
public sealed class MapPuzzlesController(LevelMapUi levelMapUi, PuzzleTrioService service, PuzzleSettings settings) : Component, IUpdate
{
    private const string RewardReceiptKeyPrefix = "BrenmarPuzzleTrio.Receipt.";

    /// <summary>
    /// The clock of the puzzles. It uses the settings of the festival (another event on the map), so that both get the time from the same server.
    /// </summary>
    private readonly FestivalClock clock = new(FestivalSettings.Read(), new FestivalState());

    private PuzzleTrioView? view;

    public static void AddToMap(LevelMapUi levelMapUi)
    {
        var settings = PuzzleSettings.Read();
        if (settings.IsUnlocked) AddPuzzleComponents(levelMapUi, settings);
        else levelMapUi.Root.Add(new SceneObject("Puzzle Trio Lock") { Components = [new PuzzleUnlockWatcher(levelMapUi, settings)] });
    }

    private static void AddPuzzleComponents(LevelMapUi levelMapUi, PuzzleSettings settings)
    {
        var parent = settings.persistAcrossScenes ? World.Current.Scenes.PersistentRoot : levelMapUi.Root;
        var service = PuzzleTrioService.Current ?? parent.Add(new SceneObject("Puzzle Trio Service")).Add(new PuzzleTrioService(settings));
        var bridge = new TandrelTrioBridge(service, settings);
        levelMapUi.Root.Add(new SceneObject("Puzzle Trio") { Components = [new MapPuzzlesController(levelMapUi, service, settings), bridge] });
    }

    public void Update()
    {
        clock.RefreshClockWhenDue();
        if (view != null && !(view.Exists() && levelMapUi.IsMapShownWithoutMenu)) Close();
    }

    protected override void OnCreated()
    {
        clock.ServerTimeReceived.Add(SynchronizePuzzleClock);
        Object.Add(clock);
        SynchronizePuzzleClock();
    }

    protected override void OnEnabled()
    {
        service.onRewardReady.Add(GiveRewardCoins);
        service.onMainGameRequested.Add(Close);
        World.Current.AutoPlayModesByName["puzzle"] = () => PuzzleAutoPlayer.Play(view);
    }

    protected override void OnStart()
    {
        var iconImage = new Image("picture", "icon_puzzles") { Size = (84, 84), Offset = (0, -8) };
        var icon = new MapFeatureIcon("btn_puzzles", iconImage, "سه ماجرا", Open);
        levelMapUi.AddMapIcon(MapIconSlot.Puzzles, icon, () =>
        {
            icon.NotificationBadge.Active = service.HasAvailableAction;
            return true;
        });
        // Give the player coins that were won earlier but not added yet, because the game was closed or crashed.
        service.RetryPendingRewards();
        if (settings.showOnStart) Open();
    }

    protected override void OnDisabled()
    {
        service.onRewardReady.Remove(GiveRewardCoins);
        service.onMainGameRequested.Remove(Close);
        World.Current.AutoPlayModesByName.Remove("puzzle");
    }

    private void Open() => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        if (!levelMapUi.IsMapFullyVisible) return;
        // The save file may have been locked when the game tried to load it, so try again.
        if (!service.IsReady)
        {
            service.LoadProfile(settings.playerProfileId);
            SynchronizePuzzleClock();
        }
        view = new PuzzleTrioView(service);
        levelMapUi.AddScreenOverMap(view, view.GoBack).OpenLobby();
    });

    private void SynchronizePuzzleClock()
    {
        if (!clock.UsesServerTime) service.TrustDeviceClock();
        else if (clock.ClockReady) service.SetServerTime(clock.ServerOrDeviceUtcSeconds * 1000);
    }

    private void Close()
    {
        view?.Close();
        view = null;
    }

    private void GiveRewardCoins((string Id, int Coins) reward)
    {
        ExactlyOncePayment.AddCoinsOnce(RewardReceiptKeyPrefix + reward.Id, reward.Coins);
        World.Current.Storage.Save();
        service.AcknowledgeReward(reward.Id);
    }

    /// <summary>
    /// Adds the puzzles when the player has reached their unlock level and the map is shown. Until then, the puzzles' configuration and save file aren't read.
    /// </summary>
    private sealed class PuzzleUnlockWatcher(LevelMapUi levelMapUi, PuzzleSettings settings) : Component, IUpdate
    {
        public void Update()
        {
            if (!settings.IsUnlocked || !levelMapUi.IsMapShownWithoutMenu) return;
            Object.Destroy();
            AddPuzzleComponents(levelMapUi, settings);
        }
    }
}
