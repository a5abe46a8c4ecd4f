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
        Guard.Run(Attribution_qev.Start);
        // Before anything else touches the coins.
        ContinueJournal.RecoverPaidContinue77();
        SidePayments.Recover();
        hadie_update_1.PassOverNewPlayer();
        world.Scenes.Define(SceneIndex.Loading, "loading", LoadingScene.Build);
        world.Scenes.Define(SceneIndex.Main, "main", MainScene.Build);
        world.Scenes.Define(SceneIndex.Level, "game", LevelScene.Build);
        world.Scenes.Define(SceneIndex.Football, "football", FootballScene.Build);
        AutoPlayer.Join(world);
        group_mgr.Connected.Add(BrenmarLevelTelemetry.SetupBrenmarLevelTelemetry);
        world.Scenes.Load(SceneIndex.Loading);
        // After the scene, which gives a new player what everybody starts with.
        if (options.Won > 0) Win(world.Store, options.Won);
        foreach (var (key, value) in options.Values) world.Store.SetWritten(key, value);
        if (options.Level is { } level) Open(world, level);
        if (options.Demo is { } demo) Demonstrations.Open(world, demo);
    }

    /// <summary>The level scene goes on from its map by itself.</summary>
    private static void Open(World world, int level)
    {
        world.Store.Set(LevelManager.LevelKey, level);
        world.Store.Set(LevelManager.LevelTestKey, level);
        world.Scenes.Load(SceneIndex.Level);
    }

    /// <summary>The first levels count as won, with stars.</summary>
    public static void Win(Store store, int levels)
    {
        for (var level = 1; level <= levels; level++) store.Set(Player.StarsKey(level), 3);
        Player.HighestLevel = levels;
        store.Set(Chapters.Key, Chapters.At(levels).Number);
        store.Set(Land.Key, Chapters.At(levels).Number);
        store.Set(StoredMapProgressManager.LastLevelKey, levels);
        store.Set(LevelManager.ReachedKey, levels + 1);
        store.Set(moarrefi_chBig.ShownKey, 1);
    }
}
