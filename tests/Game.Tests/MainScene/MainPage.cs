namespace Tarnvik.Game.Tests.MainScene;

/// <summary>The main page without a window, as the player finds it after a start of the game.</summary>
internal class MainPage : TestWorld
{
    public MainPage(Store? store = null, Action<Store>? prepare = null, IStoreService? sells = null, Action<World>? connect = null)
        : base(new WorldSetup { Store = store, Assets = Assets.Open(AssetMode.NoPictures | AssetMode.Strict) })
    {
        using var _ = World.Enter();
        if (sells != null) StoreService.Current = sells;
        // They would stand in the way of every test but their own, and the cup would pay for the same stars as all else.
        ContestSettings.Current.opensByItself = false;
        ContestSettings.Current.makersCup = false;
        connect?.Invoke(World);
        TarnvikGame.Start(World, new LaunchOptions());
        World.Store.Set(moarrefi_chBig.ShownKey, 1);
        if (prepare != null)
        {
            // Hearts that are set must not be filled up as for a new player.
            World.Store.Set("5ghalbAvalDadeSHod", 1);
            prepare(World.Store);
        }
        Assert.True(World.RunUntil(() => World.Scenes.ActiveName == "main", 10));
        World.Step();
    }

    public Page Page => FindComponent<Page>();
    public btn_Handeler Hub => Page.Navigation;

    /// <summary>Presses a button by its name and lets it work for some time.</summary>
    public void PressButton(string button, float seconds = 1)
    {
        Do(() => World.Scenes.AllObjects().OfType<Button>().First(one => IsShown(one, button)).Press());
        World.Run(seconds);
    }
}
