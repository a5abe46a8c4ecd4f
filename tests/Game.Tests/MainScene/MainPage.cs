namespace Tarnvik.Game.Tests.MainScene;

/// <summary>The main page without a window, as the player finds it after a start of the game.</summary>
internal class MainPage : TestWorld
{
    public MainPage(KeyValueStorage? store = null, Action<KeyValueStorage>? prepareStore = null, IStoreService? storeService = null, Action<World>? configureWorld = null)
        : base(new WorldOptions { Store = store, Assets = Assets.Open(AssetMode.NoImages | AssetMode.ThrowIfMissing) })
    {
        using var _ = World.Enter();
        if (storeService != null) StoreService.Current = storeService;
        // They would stand in the way of every test but their own, and the cup would pay for the same stars as all else.
        ContestSettings.Current.opensByItself = false;
        ContestSettings.Current.makersCup = false;
        configureWorld?.Invoke(World);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set(moarrefi_chBig.WasIntroductionShownKey, 1);
        if (prepareStore != null)
        {
            // Hearts that are set must not be filled up as for a new player.
            World.Store.Set("5ghalbAvalDadeSHod", 1);
            prepareStore(World.Store);
        }
        Assert.True(World.RunUntil(() => World.Scenes.ActiveSceneName == "main", 10));
        World.RunFrame();
    }

    public Page Page => FindComponent<Page>();
    public btn_Handeler Navigation => Page.Navigation;

    /// <summary>Presses a button by its name and lets it work for some time.</summary>
    public void PressButton(string buttonName, float secondsAfter = 1)
    {
        RunInWorld(() => World.Scenes.GetAllObjects().OfType<Button>().First(button => IsActiveAtPath(button, buttonName)).ClickIfUsable());
        World.RunForSeconds(secondsAfter);
    }
}
