/*
 * Moves a simulated game between the main page and its levels for the tests of this namespace. The
 * page helpers set the clock, load the scene and run the world briefly. The level helpers build on
 * OpenNextLevel, which picks the level after the stored highest one; the game is then either
 * played automatically or ended by force. Code that touches the world goes through RunInWorld,
 * while time advances outside it. None of the level helpers returns to the main page, so a test
 * has to open it itself.
 */
namespace Tarnvik.Game.Tests.Progression;

/// <summary>Methods that open the main page on a certain day, and play the game's real levels.</summary>
internal static class LevelAndMainPageTestHelpers
{
    /// <summary>
    /// A Saturday at 9:00. Day offsets count from here, so offset 0 gives challenge kind 1.
    /// </summary>
    public static readonly DateTime TestWeekStart = new(2026, 3, 21, 9, 0, 0);

    public static void Set(this KeyValueStorage storage, params (string Key, int Value)[] values)
    {
        foreach (var (key, value) in values) storage.Set(key, value);
    }

    public static int[] ReadStoredNumbers(this KeyValueStorage storage, params string[] keys) => Array.ConvertAll(keys, key => storage.GetInt(key));

    public static void OpenMainPageOnDay(this TestGameWithLocalServer game, double daysAfterSaturday)
    {
        // The clock has to change before the scene loads, so that the page already opens on the
        // new day.
        game.RunInWorld(() => game.World.Clock.SetLocalTime(TestWeekStart.AddDays(daysAfterSaturday)));
        game.OpenMainPage();
    }

    /// <summary>
    /// The short default is enough to check stored values. Tests that wait for a window which opens
    /// by itself pass about 4 seconds.
    /// </summary>
    public static void OpenMainPage(this TestGameWithLocalServer game, float secondsAfter = 0.2f)
    {
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        game.World.RunForSeconds(secondsAfter);
    }

    /// <summary>
    /// Lets the automatic player win the next level, without returning to the main page. The page shows the new progress only when it is opened again.
    /// </summary>
    public static LevelManager WinNextLevel(this TestGameWithLocalServer game)
    {
        var level = game.AutoPlayNextLevel("win");
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Win, 90));
        return level;
    }

    public static void LoseNextLevel(this TestGameWithLocalServer game)
    {
        var level = game.OpenNextLevel();
        // Waits for the level to be playable before forcing the defeat, so that the status change
        // comes from a running game.
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Playing, 30));
        game.RunInWorld(() => level.GameStatus = GameState.GameOver);
    }

    public static LevelManager AutoPlayNextLevel(this TestGameWithLocalServer game, string autoPlayMode)
    {
        var level = game.OpenNextLevel();
        var play = game.RunInWorld(() => game.World.Coroutines.Start(game.World.AutoPlayModesByName[autoPlayMode]()));
        Assert.True(game.World.RunUntil(() => play!.IsDone, 3000));
        return level;
    }

    public static LevelManager OpenNextLevel(this TestGameWithLocalServer game)
    {
        // With 2 as the highest won level, this opens level 3. Both level keys must be stored
        // before the scene is loaded.
        var nextLevel = game.Storage.GetInt("akharinMarhale") + 1;
        game.Storage.Set((LevelManager.ChosenLevelKey, nextLevel), (LevelManager.StartTestLevelKey, nextLevel), ("start_lvl1_newInstall", 1));
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Level));
        game.World.RunForSeconds(0.2f);
        return game.RunInWorld(static () => LevelManager.THIS);
    }
}
