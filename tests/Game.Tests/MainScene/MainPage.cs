namespace Tarnvik.Game.Tests.MainScene;

/// <summary>Runs the game's main page in a test, without a visible window. The page is in the state that players see after they start the game.</summary>
internal class MainPage : TestWorld
{
    public MainPage(KeyValueStorage? store = null, Action<KeyValueStorage>? prepareStore = null, IStoreService? storeService = null,
        Action<World>? configureWorld = null)
        : base(new WorldOptions { Store = store, Assets = Assets.Open(AssetMode.NoImages | AssetMode.ThrowIfMissing) })
    {
        using var _ = World.Enter();
        if (storeService != null) StoreService.Current = storeService;
        // Switch off two settings that would disturb most tests. Contests open windows by themselves, and the maker's cup (a competition) gives additional
        // rewards for stars. Tests that need these settings can switch them on again.
        ContestSettings.Current.opensByItself = false;
        ContestSettings.Current.makersCup = false;
        configureWorld?.Invoke(World);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set(moarrefi_chBig.WasIntroductionShownKey, 1);
        if (prepareStore != null)
        {
            // The game gives each new player full hearts once. Mark this as done, so that the game doesn't replace the number of hearts that a test stores.
            World.Store.Set("5ghalbAvalDadeSHod", 1);
            prepareStore(World.Store);
        }
        Assert.True(World.RunUntil(() => World.Scenes.ActiveSceneName == "main", 10));
        World.RunFrame();
    }

    public MainPageContext Page => FindComponent<MainPageContext>();
    public btn_Handeler Navigation => Page.Navigation;

    /// <param name="buttonName">The button's name, or its name with those of its parents, such as "window/button".</param>
    public void PressButton(string buttonName, float secondsAfter = 1)
    {
        RunInWorld(() => World.Scenes.GetAllObjects().OfType<Button>().First(button => IsActiveAtPath(button, buttonName)).ClickIfUsable());
        World.RunForSeconds(secondsAfter);
    }
}
