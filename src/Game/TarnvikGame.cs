namespace Tarnvik;

/// <summary>The way into the game.</summary>
public static class TarnvikGame
{
    private const int FirstScene = 0;

    /// <summary>Fills a fresh world with the game's scenes and loads the first.</summary>
    public static void Start(World world, LaunchOptions options)
    {
        using var _ = world.Enter();
        // Before anything else touches the coins.
        ContinueJournal.RecoverPaidContinue77();
        world.Scenes.Define(FirstScene, "loading", LoadingScene.Build);
        world.Scenes.Load(FirstScene);
        // After the scene, which gives a new player what everybody starts with.
        if (options.Won > 0) Win(world.Store, options.Won);
        foreach (var (key, value) in options.Values) world.Store.SetWritten(key, value);
    }

    private static void Win(Store store, int levels)
    {
        for (var level = 1; level <= levels; level++) store.Set($"Level.{level:000}.StarsCount", 3);
        store.Set("akharinMarhale", levels);
        store.Set("LastLevel", levels);
        store.Set("ReachedLevel", levels + 1);
    }
}
