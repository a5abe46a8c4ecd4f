namespace Tarnvik.Game.Tests.Football;

/// <summary>Opens the football stadium and its levels in tests, and plays them.</summary>
internal static class StadiumTestActions
{
    /// <summary>Opens the main page. The player has won 30 levels, belongs to the first football team, and has already seen the coach's introduction.</summary>
    /// <param name="lessonSettings">The text of the settings file for lessons. If empty, no lesson appears.</param>
    public static MainScene.MainPage CreateMainPageForStadium(Action<KeyValueStorage>? prepareStorage = null, string lessonSettings = "") => new(
        configureWorld: world => world.Assets.OverwriteTextInMemory("Settings/Lessons", lessonSettings),
        prepareStorage: storage =>
        {
            GameLauncher.MarkLevelsWon(storage, 30);
            storage.Set("football_team", 0);
            storage.Set("help_morabi_aval_nasb", 1);
            prepareStorage?.Invoke(storage);
        });

    public static T OpenFootballStadium<T>(this T game) where T : MainScene.MainPage
    {
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Football));
        game.World.RunForSeconds(1);
        return game;
    }

    public static void WaitForElement(this MainScene.MainPage game, string elementName)
    {
        for (var waitedSeconds = 0f; waitedSeconds < 120 && !game.IsVisible(elementName); waitedSeconds += 0.25f) game.World.RunForSeconds(0.25f);
        Assert.True(game.IsVisible(elementName), $"{elementName} doesn't appear");
    }

    public static void PlayAutomatically(this MainScene.MainPage game, string autoPlayMode)
    {
        var coroutine = game.RunInWorld(() => game.World.Coroutines.Start(game.World.AutoPlayModesByName[autoPlayMode]()));
        Assert.True(game.World.RunUntil(() => coroutine.IsDone, 150), "the game hangs");
        game.World.RunForSeconds(0.5f);
    }

    public static void Tap(this MainScene.MainPage game, float x, float y)
    {
        game.RunInWorld(() => game.World.Coroutines.Start(SimulatedPointer.Tap(new(x, y))));
        game.World.RunForSeconds(0.2f);
    }

    public static void OpenFootballLevel(this MainScene.MainPage game, int level)
    {
        game.PressButton("btn_marhalei");
        game.PressButton($"btn_marhale{level}");
    }

    public static void StartFootballLevel(this MainScene.MainPage game, int level)
    {
        game.OpenFootballLevel(level);
        game.PressButton("btn_okMamuriat");
    }
}
