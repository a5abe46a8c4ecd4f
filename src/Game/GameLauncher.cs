using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;
using Tarnvik.Minigames;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik;

/// <summary>The entry point of the game. The desktop program and the tests call it.</summary>
public static class GameLauncher
{
    /// <summary>Defines all scenes of the game in a new world, and loads the first one.</summary>
    public static void Start(World world, LaunchOptions options)
    {
        using var _ = world.Enter();
        SavedGameWarnings.WatchForSaveErrors(world);
        SafeCall.Run(Attribution_qev.Start);
        // This may refund coins from an interrupted payment, so it must run before anything else changes the coins.
        LevelContinuePayment.RecoverPaidContinue77();
        PendingMinigameRewards.PayPendingRewards();
        hadie_update_1.ExcludeNewPlayerFromGift();
        world.Scenes.DefineScene(SceneIndex.Loading, "loading", LoadingScene.Build);
        world.Scenes.DefineScene(SceneIndex.Main, "main", MainScene.Build);
        world.Scenes.DefineScene(SceneIndex.Level, "game", LevelScene.Build);
        world.Scenes.DefineScene(SceneIndex.Football, "football", FootballScene.Build);
        LevelAutoPlayer.RegisterScriptCommands(world);
        group_mgr.ServerAvailable.Add(BrenmarLevelTelemetry.SetupBrenmarLevelTelemetry);
        world.Scenes.LoadScene(SceneIndex.Loading);
        // For a new player, the loading scene has just stored default values. Apply the launch options only now, so that the defaults don't overwrite them.
        if (options.HighestWonLevel > 0) MarkLevelsWon(world.Storage, options.HighestWonLevel);
        foreach (var (key, value) in options.SavedGameOverrides) world.Storage.SetFromText(key, value);
        if (options.StartLevel is { } level) OpenLevel(world, level);
        if (options.DemoSceneName is { } demo) DemoScenes.Open(world, demo);
    }

    /// <summary>Opens a level directly, without showing its map first.</summary>
    private static void OpenLevel(World world, int level)
    {
        // The level scene reads these values when it is loaded.
        world.Storage.Set(LevelManager.ChosenLevelKey, level);
        world.Storage.Set(LevelManager.StartTestLevelKey, level);
        world.Scenes.LoadScene(SceneIndex.Level);
    }

    /// <summary>
    /// Marks the first levels as won, with three stars each. Also marks their story chapters and the introduction of the ten-step challenge as seen, so that
    /// these don't open.
    /// </summary>
    public static void MarkLevelsWon(KeyValueStorage storage, int levelCount)
    {
        for (var level = 1; level <= levelCount; level++) storage.Set(Player.GetLevelStarsKey(level), 3);
        Player.HighestLevel = levelCount;
        storage.Set(StoryChapters.NewestShownChapterKey, StoryChapters.GetChapterForLevel(levelCount).Number);
        storage.Set(GardenLandscape.LastSeenLandscapeKey, StoryChapters.GetChapterForLevel(levelCount).Number);
        storage.Set(StoredMapProgressManager.LastWonLevelKey, levelCount);
        storage.Set(LevelManager.HighestOpenLevelKey, levelCount + 1);
        storage.Set(moarrefi_chBig.WasIntroductionShownKey, 1);
    }
}
