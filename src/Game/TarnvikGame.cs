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
        SaveWarning.WatchForSaveErrors(world);
        SafeCall.Run(Attribution_qev.Start);
        // Before anything else touches the coins.
        PaidContinueJournal.RecoverPaidContinue77();
        PendingMinigameRewards.PayPendingRewards();
        hadie_update_1.ExcludeNewPlayerFromGift();
        world.Scenes.DefineScene(SceneIndex.Loading, "loading", LoadingScene.Build);
        world.Scenes.DefineScene(SceneIndex.Main, "main", MainScene.Build);
        world.Scenes.DefineScene(SceneIndex.Level, "game", LevelScene.Build);
        world.Scenes.DefineScene(SceneIndex.Football, "football", FootballScene.Build);
        LevelAutoPlayer.AddTo(world);
        group_mgr.ServerAvailable.Add(BrenmarLevelTelemetry.SetupBrenmarLevelTelemetry);
        world.Scenes.LoadScene(SceneIndex.Loading);
        // After the scene, which gives a new player what everybody starts with.
        if (options.WonLevels > 0) MarkLevelsWon(world.Store, options.WonLevels);
        foreach (var (key, value) in options.StoreValues) world.Store.SetFromText(key, value);
        if (options.StartLevel is { } level) OpenLevel(world, level);
        if (options.DemoSceneName is { } demo) DemoScenes.Open(world, demo);
    }

    /// <summary>The level scene goes on from its map by itself.</summary>
    private static void OpenLevel(World world, int level)
    {
        world.Store.Set(LevelManager.ChosenLevelKey, level);
        world.Store.Set(LevelManager.StartTestLevelKey, level);
        world.Scenes.LoadScene(SceneIndex.Level);
    }

    /// <summary>The first levels count as won, with stars.</summary>
    public static void MarkLevelsWon(KeyValueStorage store, int levelCount)
    {
        for (var level = 1; level <= levelCount; level++) store.Set(Player.GetLevelStarsKey(level), 3);
        Player.HighestLevel = levelCount;
        store.Set(StoryChapters.NewestShownChapterKey, StoryChapters.GetChapterForLevel(levelCount).Number);
        store.Set(GardenLand.LastSeenLandKey, StoryChapters.GetChapterForLevel(levelCount).Number);
        store.Set(StoredMapProgressManager.HighestWonLevelKey, levelCount);
        store.Set(LevelManager.HighestOpenLevelKey, levelCount + 1);
        store.Set(moarrefi_chBig.WasIntroductionShownKey, 1);
    }
}
