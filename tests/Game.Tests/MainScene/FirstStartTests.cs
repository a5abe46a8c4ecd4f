namespace Tarnvik.Game.Tests.MainScene;

public class FirstStartTests
{
    [Fact]
    public void A_new_player_is_a_guest_with_coins_and_hearts_and_is_known_the_next_time()
    {
        var store = new Store();
        string name;
        using (var page = new MainPage(store))
        {
            name = store.Text("username");
            Assert.StartsWith("Guest", name);
            Assert.Equal((150, 5, "....", "---", "---"),
                (store.Int("coinNumber"), page.Do(() => Hearts.Count), store.Text("code_GRP"), store.Text("heart_id10"), store.Text("chat1")));
            Assert.Equal((name, "ha", page.Do(() => page.World.DeviceId)), (store.Text("currUser25"), store.Text("Guest3"), store.Text("code_user")));
            Assert.Equal("150", page.TextOf("coins/txt_value"));
            Assert.Empty(page.Errors);
            store.Set("coinNumber", 42);
            store.Set("akharinMarhale", 7);
        }
        using var again = new MainPage(store);
        Assert.Equal((name, 42, 7, 2), (store.Text("username"), store.Int("coinNumber"), store.Int("akharinMarhale"), store.Int("txt_help_num")));
    }

    [Fact]
    public void Who_begins_anew_has_all_hearts_in_every_scene()
    {
        var store = new Store();
        foreach (var (key, value) in ((string, int)[])[("5ghalbAvalDadeSHod", 1), ("heartPlayerMarhaleii", 2), ("Lifes", 2)]) store.Set(key, value);
        using var page = new MainPage(store);
        Assert.Equal((5, 5), (store.Int("heartPlayerMarhaleii"), store.Int("Lifes")));
    }

    [Fact]
    public void A_first_start_that_is_killed_leaves_a_whole_player_or_none()
    {
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 2))
        {
            kill.StartCounting();
            new MainPage(kill.Store).Dispose();
            using var next = new MainPage(kill.ReopenStore());
            Assert.Equal((150, 5, "yes"), (next.Coins, next.Store.Int("heartPlayerMarhaleii"), next.Store.Text("niaz_be_updateUser")));
        }
    }

    [Fact]
    public void A_file_that_refuses_at_the_first_start_costs_no_coins()
    {
        using var folder = new TemporaryFolder();
        var store = new Store();
        var device = Directory.CreateDirectory(Path.Combine(folder.Path, "device"));
        Start(seconds: 1);
        Assert.Equal(("", false), (store.Text("currUser25"), store.Has("coinNumber")));

        device.Delete();
        Start(seconds: 3);
        Assert.Equal((150, 32), (store.Int("coinNumber"), store.Text("code_user").Length));

        store.Delete("coinNumber");
        Start(seconds: 1);
        Assert.Equal(150, store.Int("coinNumber"));

        void Start(float seconds)
        {
            using var world = new World(new WorldSetup { Store = store, DataFolder = folder.Path, Assets = Assets.Open(AssetMode.NoPictures) });
            TarnvikGame.Start(world, new LaunchOptions());
            world.Run(seconds);
        }
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(8, 8)]
    [InlineData(9, 10)]
    [InlineData(11, 12)]
    [InlineData(13, 15)]
    [InlineData(14, 15)]
    [InlineData(16, 16)]
    [InlineData(17, 0)]
    [InlineData(int.MinValue, 1)]
    public void Tips_take_turns(int start, int tip)
    {
        Assert.Equal(tip, LoadingTips.NumberAtStart(start));
        Assert.NotEmpty(LoadingTips.TextOf(tip));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 3000)]
    public void Only_an_old_install_gets_the_update_gift_and_only_once(bool isOld, int gift)
    {
        var store = new Store();
        if (isOld) store.Set("Lauched", 1);
        for (var start = 0; start < 2; start++)
        {
            // A new player may be in a level before they have seen the page.
            using var page = new MainPage(store, static store => store.Set("Lauched", 1));
            Assert.Equal(150 + gift, store.Int("coinNumber"));
        }
    }

    [Fact]
    public void An_invitation_needs_no_confirming_and_the_own_code_is_drawn_once()
    {
        using var game = new TestGameWithTown(name: null);
        var coins = game.Coins;
        string AsGuest(string invite)
        {
            game.Do(() => RegistrationWindow.Open(game.Page));
            game.Do(() => game.Page.Windows.SelfAndDescendants().OfType<TextField>().Last().Text = invite);
            game.PressButton("btn_guest_login");
            game.PressButton("btn_team_0");
            return game.Store.Text("my_code_invite");
        }
        Assert.Equal(AsGuest(""), AsGuest("4711"));
        Assert.Equal(coins + 50, game.Coins);
    }
}
