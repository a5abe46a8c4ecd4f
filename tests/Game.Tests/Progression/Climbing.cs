/*
 * Lets tests of a TownGame jump to a day, open the main page and play levels through to a result.
 * Win and Lose both rest on OpenLevel, which picks the level after the last one won and loads its
 * scene. They return with the level still loaded, so a test calls Home or OnDay to see what has
 * changed on the page.
 */
namespace Tarnvik.Game.Tests.Progression;

/// <summary>Real levels and days for a game with a town.</summary>
internal static class Climbing
{
    /// <summary>A Saturday morning.</summary>
    public static readonly DateTime Saturday = new(2026, 3, 21, 9, 0, 0);

    public static void Set(this Store store, params (string Key, int Value)[] values)
    {
        foreach (var (key, value) in values) store.Set(key, value);
    }

    public static int[] Ints(this Store store, params string[] keys) => Array.ConvertAll(keys, key => store.Int(key));

    /// <summary>The page opens so many days after <see cref="Saturday"/>.</summary>
    public static void OnDay(this TownGame game, double day)
    {
        // Reckoned from Saturday and not from the present day, so repeated calls do not add up.
        // The clock is set first, because Home loads the page under the new date.
        game.Do(() => game.World.Clock.SetLocal(Saturday.AddDays(day)));
        game.Home();
    }

    public static void Home(this TownGame game, float seconds = 0.2f)
    {
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(seconds);
    }

    /// <summary>The automatic player wins the next level, and stays away from the page.</summary>
    public static LevelManager Win(this TownGame game)
    {
        var level = game.Play("win");
        // The way to play may be done before the level counts as won, so the win itself is awaited
        // too.
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Win, 90));
        return level;
    }

    public static void Lose(this TownGame game)
    {
        var level = game.OpenLevel();
        // The level must be running before it is declared lost, or its own start could set another
        // state afterwards.
        Assert.True(game.World.RunUntil(() => level.GameStatus == GameState.Playing, 30));
        game.Do(() => level.GameStatus = GameState.GameOver);
    }

    public static LevelManager Play(this TownGame game, string way)
    {
        var level = game.OpenLevel();
        var play = game.Do(() => game.World.Routines.Start(game.World.WaysToPlay[way]()));
        Assert.True(game.World.RunUntil(() => play!.Done, 3000));
        return level;
    }

    public static LevelManager OpenLevel(this TownGame game)
    {
        var next = game.Store.Int("akharinMarhale") + 1;
        // Written before the scene loads, so that the level finds its number: with 7 levels won,
        // both keys hold 8.
        game.Store.Set((LevelManager.LevelKey, next), (LevelManager.LevelTestKey, next), ("start_lvl1_newInstall", 1));
        game.Do(() => game.World.Scenes.Load(SceneIndex.Level));
        game.World.Run(0.2f);
        return game.Do(static () => LevelManager.THIS);
    }
}
