namespace Tarnvik.Game.Tests.Football;

/// <summary>What the tests do in the stadium.</summary>
internal static class FootballActions
{
    /// <summary>A player of the mint team who has heard the coach, on the main page.</summary>
    /// <param name="lessons">Lines for the lessons' settings; none unless given.</param>
    public static MainScene.MainPage CreateMainPage(Action<Store>? prepare = null, string lessons = "") => new(
        connect: world => world.Assets.ReplaceText("Settings/Lessons", lessons),
        prepare: store =>
        {
            TarnvikGame.MarkLevelsWon(store, 30);
            store.Set("football_team", 0);
            store.Set("help_morabi_aval_nasb", 1);
            prepare?.Invoke(store);
        });

    public static T OpenStadium<T>(this T game) where T : MainScene.MainPage
    {
        game.Do(() => game.World.Scenes.Load(SceneIndex.Football));
        game.World.Run(1);
        return game;
    }

    public static void WaitFor(this MainScene.MainPage game, string name)
    {
        for (var waited = 0f; waited < 120 && !game.IsVisible(name); waited += 0.25f) game.World.Run(0.25f);
        Assert.True(game.IsVisible(name), $"{name} doesn't come");
    }

    public static void AutoPlay(this MainScene.MainPage game, string way)
    {
        var playing = game.Do(() => game.World.Coroutines.Start(game.World.AutoPlayModes[way]()));
        Assert.True(game.World.RunUntil(() => playing.Done, 150), "the game hangs");
        game.World.Run(0.5f);
    }

    public static void Tap(this MainScene.MainPage game, float x, float y)
    {
        game.Do(() => game.World.Coroutines.Start(SimulatedPointer.Tap(new(x, y))));
        game.World.Run(0.2f);
    }

    public static void OpenLevel(this MainScene.MainPage game, int level)
    {
        game.PressButton("btn_marhalei");
        game.PressButton($"btn_marhale{level}");
    }

    public static void StartLevel(this MainScene.MainPage game, int level)
    {
        game.OpenLevel(level);
        game.PressButton("btn_okMamuriat");
    }
}
