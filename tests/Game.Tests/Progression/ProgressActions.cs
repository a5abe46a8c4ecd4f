/*
 * Drives a game with a town through days and levels by changing its clock and storage and loading
 * scenes. OpenNextLevel is the base of the level methods: it stores the level number, loads the
 * scene and hands back the running level, which WinLevel and LoseLevel then bring to an end. The
 * page has to be opened separately afterwards.
 */
namespace Tarnvik.Game.Tests.Progression;

/// <summary>Real levels and days for a game with a town.</summary>
internal static class ProgressActions
{
    /// <summary>A Saturday morning.</summary>
    public static readonly DateTime Saturday = new(2026, 3, 21, 9, 0, 0);

    public static void Set(this Store store, params (string Key, int Value)[] values)
    {
        // Pairs are written in the given order, so the last value wins if a key is repeated.
        foreach (var (key, value) in values) store.Set(key, value);
    }

    public static int[] GetInts(this Store store, params string[] keys) => Array.ConvertAll(keys, key => store.Int(key));

    /// <summary>The page opens so many days after <see cref="Saturday"/>.</summary>
    public static void OpenMainPageOnDay(this TestGameWithTown game, double day)
    {
        // Fractions work too: 0.5 means 21:00 on the Saturday. The clock is set first, so the page
        // never opens on the old day.
        game.Do(() => game.World.Clock.SetLocalTime(Saturday.AddDays(day)));
        game.OpenMainPage();
    }

    public static void OpenMainPage(this TestGameWithTown game, float seconds = 0.2f)
    {
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(seconds);
    }

    /// <summary>The automatic player wins the next level, and stays away from the page.</summary>
    public static LevelManager WinLevel(this TestGameWithTown game)
    {
        var level = game.AutoPlayLevel("win");
        // The automatic player can finish before the level reports the win, hence the second wait.
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Win, 90));
        return level;
    }

    public static void LoseLevel(this TestGameWithTown game)
    {
        var level = game.OpenNextLevel();
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Playing, 30));
        // Ends the level by setting its status, so no moves have to be used up.
        game.Do(() => level.GameStatus = GameState.GameOver);
    }

    public static LevelManager AutoPlayLevel(this TestGameWithTown game, string way)
    {
        var level = game.OpenNextLevel();
        var play = game.Do(() => game.World.Coroutines.Start(game.World.AutoPlayModes[way]()));
        Assert.True(game.World.RunUntil(() => play!.Done, 3000));
        return level;
    }

    public static LevelManager OpenNextLevel(this TestGameWithTown game)
    {
        var next = game.Store.Int("akharinMarhale") + 1;
        game.Store.Set((LevelManager.OpenLevelKey, next), (LevelManager.TestLevelKey, next), ("start_lvl1_newInstall", 1));
        game.Do(() => game.World.Scenes.Load(SceneIndex.Level));
        game.World.Run(0.2f);
        // THIS is read only after the scene has run for a moment, and inside the world it belongs
        // to.
        return game.Do(static () => LevelManager.THIS);
    }
}
