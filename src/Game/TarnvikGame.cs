namespace Tarnvik;

/// <summary>The way into the game.</summary>
public static class TarnvikGame
{
    /// <summary>Fills a fresh world with the game's scenes and loads the first.</summary>
    public static void Start(World world, LaunchOptions options)
    {
        using var _ = world.Enter();
        world.Scenes.Define(0, "loading", LoadingScene.Build);
        foreach (var (key, value) in options.Values) world.Store.SetWritten(key, value);
        world.Scenes.Load(0);
    }
}
