using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Minigames;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik;

/// <summary>The way into the game.</summary>
public static class TarnvikGame
{
    /// <summary>Fills a fresh world with the game's scenes and loads the first.</summary>
    public static void Start(World world, LaunchOptions options)
    {
        using var _ = world.Enter();
        SaveWarning.Watch(world);
        SafeCall.Run(Attribution_qev.Start);
        // Before anything else touches the coins.
        ContinueJournal.RecoverPaidContinue77();
        PendingMinigameRewards.Recover();
        hadie_update_1.ExcludeNewPlayer();
        world.Scenes.Define(SceneIndex.Loading, "loading", LoadingScene.Build);
        world.Scenes.Define(SceneIndex.Main, "main", MainScene.Build);
        world.Scenes.Define(SceneIndex.Level, "game", LevelScene.Build);
        world.Scenes.Define(SceneIndex.Football, "football", FootballScene.Build);
        AutoPlayer.AddTo(world);
        group_mgr.ServerAvailable.Add(BrenmarLevelTelemetry.SetupBrenmarLevelTelemetry);
        world.Scenes.Load(SceneIndex.Loading);
        // After the scene, which gives a new player what everybody starts with.
        if (options.WonLevels > 0) MarkLevelsWon(world.Store, options.WonLevels);
        foreach (var (key, value) in options.StoreValues) world.Store.SetFromText(key, value);
        if (options.StartLevel is { } level) OpenLevel(world, level);
        if (options.DemoSceneName is { } demo) DemoScenes.Open(world, demo);
    }

    /// <summary>The level scene goes on from its map by itself.</summary>
    private static void OpenLevel(World world, int level)
    {
        world.Store.Set(LevelManager.OpenLevelKey, level);
        world.Store.Set(LevelManager.TestLevelKey, level);
        world.Scenes.Load(SceneIndex.Level);
    }

    /// <summary>The first levels count as won, with stars.</summary>
    public static void MarkLevelsWon(Store store, int levels)
    {
        for (var level = 1; level <= levels; level++) store.Set(Player.StarsKey(level), 3);
        Player.HighestLevel = levels;
        store.Set(Chapters.NewestToldKey, Chapters.ForLevel(levels).Number);
        store.Set(GardenLand.StoreKey, Chapters.ForLevel(levels).Number);
        store.Set(StoredMapProgressManager.LastLevelKey, levels);
        store.Set(LevelManager.HighestOpenLevelKey, levels + 1);
        store.Set(moarrefi_chBig.ShownKey, 1);
    }
}
