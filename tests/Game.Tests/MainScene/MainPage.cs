namespace Tarnvik.Game.Tests.MainScene;

/// <summary>Runs the game in a test, without a visible window, from its start to the main page.</summary>
internal class MainPage : GameTestBase
{
    public MainPage(KeyValueStorage? storage = null, Action<KeyValueStorage>? prepareStorage = null, IPurchaseService? storeService = null,
        Action<World>? configureWorld = null)
        : base(new WorldOptions { Storage = storage, Assets = Assets.Open(AssetLoadingMode.NoImages | AssetLoadingMode.ThrowIfMissing) })
    {
        using var _ = World.Enter();
        if (storeService != null) PurchaseService.Current = storeService;
        // Contests open windows by themselves and give extra rewards, which would disturb most tests. Tests can switch them on again.
        ContestSettings.Current.opensByItself = false;
        ContestSettings.Current.makersCup = false;
        configureWorld?.Invoke(World);
        GameLauncher.Start(World, new LaunchOptions());
        World.Storage.Set(moarrefi_chBig.WasIntroductionShownKey, 1);
        if (prepareStorage != null)
        {
            // New players get full hearts once. Mark this gift as already given, so that it doesn't replace the number of hearts that a test stores.
            World.Storage.Set("5ghalbAvalDadeSHod", 1);
            prepareStorage(World.Storage);
        }
        Assert.True(World.RunUntil(() => World.Scenes.ActiveSceneName == "main", 10));
        World.RunFrame();
    }

    public MainPageController Page => FindComponent<MainPageController>();
    public btn_Handeler Navigation => Page.Navigation;

    /// <param name="buttonName">The button's name or path, such as "window/button".</param>
    public void PressButton(string buttonName, float secondsAfter = 1)
    {
        RunInWorld(() => World.Scenes.GetAllObjects().OfType<Button>().First(button => IsActiveAndMatchesPath(button, buttonName)).ClickIfUsable());
        World.RunForSeconds(secondsAfter);
    }
}
