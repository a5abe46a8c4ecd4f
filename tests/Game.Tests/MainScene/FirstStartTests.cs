/*
 * Covers a player's first start of the game: the guest account, the first coins and hearts, the
 * loading tips, the gift for older installations and guest registration. Several tests keep one
 * KeyValueStorage alive while the game on top of it is disposed and created again, so a second
 * game object stands for a restart of the device. Values that must exist before launch are written
 * straight into that storage, because MainPage calls prepareStorage after GameLauncher.Start. The
 * registration tests use a game with a local server instead.
 */
namespace Tarnvik.Game.Tests.MainScene;

public class FirstStartTests
{
    [Fact]
    public void A_new_player_gets_a_guest_name_coins_and_hearts_and_keeps_them_after_a_restart()
    {
        var storage = new KeyValueStorage();
        string name;
        using (var page = new MainPage(storage))
        {
            name = storage.GetText("username");
            Assert.StartsWith("Guest", name);
            Assert.Equal((150, 5, "....", "---", "---"),
                (storage.GetInt("coinNumber"), page.RunInWorld(() => Hearts.Count), storage.GetText("code_GRP"), storage.GetText("heart_id10"),
                    storage.GetText("chat1")));
            Assert.Equal((name, "ha", page.RunInWorld(() => page.World.DeviceId)),
                (storage.GetText("currUser25"), storage.GetText("Guest3"), storage.GetText("code_user")));
            Assert.Equal("150", page.GetLabelText("coins/txt_value"));
            Assert.Empty(page.LoggedErrors);
            // Neither value is what a first start leaves behind. If the restart gave the first
            // coins again, 42 would become 150.
            storage.Set("coinNumber", 42);
            storage.Set("akharinMarhale", 7);
        }
        using var restartedPage = new MainPage(storage);
        Assert.Equal((name, 42, 7, 2),
            (storage.GetText("username"), storage.GetInt("coinNumber"), storage.GetInt("akharinMarhale"), storage.GetInt("txt_help_num")));
    }

    [Fact]
    public void A_new_player_starts_with_full_hearts_even_if_old_counts_are_stored()
    {
        var storage = new KeyValueStorage();
        // These counts go into the storage before the page exists. Through prepareStorage they
        // would arrive after the launch and would replace the new hearts. The stored 1 for
        // "5ghalbAvalDadeSHod" must not hold the gift back, since this storage has no player yet.
        foreach (var (key, value) in ((string, int)[])[("5ghalbAvalDadeSHod", 1), ("heartPlayerMarhaleii", 2), ("Lifes", 2)]) storage.Set(key, value);
        using var page = new MainPage(storage);
        Assert.Equal((5, 5), (storage.GetInt("heartPlayerMarhaleii"), storage.GetInt("Lifes")));
    }

    [Fact]
    public void After_a_crash_during_the_first_start_the_new_player_still_gets_coins_and_hearts()
    {
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 2))
        {
            // Counting must begin before the page is created, so that the saves of the first start
            // are counted.
            crash.StartCountingSaves();
            new MainPage(crash.StorageBeforeCrash).Dispose();
            using var restartedPage = new MainPage(crash.ReopenStorageAfterCrash());
            Assert.Equal((150, 5, "yes"),
                (restartedPage.Coins, restartedPage.Storage.GetInt("heartPlayerMarhaleii"), restartedPage.Storage.GetText("niaz_be_updateUser")));
        }
    }

    [Fact]
    public void A_new_player_still_gets_the_first_coins_if_a_file_could_not_be_written_at_first()
    {
        using var folder = new TemporaryFolder();
        var storage = new KeyValueStorage();
        // A folder occupies the path at which the game wants to write a file, so that write fails.
        // The start must then leave neither an account nor a coin entry, or a later start would
        // take the player for a complete one.
        var blockingFolder = Directory.CreateDirectory(Path.Combine(folder.Path, "device"));
        Start(seconds: 1);
        Assert.Equal(("", false), (storage.GetText("currUser25"), storage.HasKey("coinNumber")));

        blockingFolder.Delete();
        // After a power failure, a file may contain only zeros. Such a device ID must not become the player's ID, because the server would refuse it.
        File.WriteAllBytes(blockingFolder.FullName, new byte[32]);
        Start(seconds: 3);
        // The zeros in the file are as long as a real code, 32, so the length alone would not show
        // that they were rejected. IsValidCode makes the difference.
        Assert.Equal((150, 32, true),
            (storage.GetInt("coinNumber"), storage.GetText("code_user").Length, UserCtrlAccountIdentity.IsValidCode(storage.GetText("code_user"))));

        // The account stays and just the coins are missing. The gift must therefore depend on the
        // coin entry and not on whether the account is new.
        storage.DeleteKey("coinNumber");
        Start(seconds: 1);
        Assert.Equal(150, storage.GetInt("coinNumber"));

        // Each call builds a new world on the same storage and folder and disposes it at the end,
        // so consecutive calls act like consecutive starts of the program.
        void Start(float seconds)
        {
            using var world = new World(new WorldOptions { Storage = storage, DataFolder = folder.Path, Assets = Assets.Open(AssetLoadingMode.NoImages) });
            GameLauncher.Start(world, new LaunchOptions());
            world.RunForSeconds(seconds);
        }
    }

    /// <summary>
    /// Some numbers have no tip of their own and move on to the next one: 9 gives 10, and both 13
    /// and 14 give 15. After 16 the tips start over at 0, and even a negative start number leads to
    /// an existing tip.
    /// </summary>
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
    public void Each_start_of_the_game_shows_the_next_loading_tip(int startNumber, int expectedTipNumber)
    {
        Assert.Equal(expectedTipNumber, LoadingTips.ChooseTipNumber(startNumber));
        Assert.NotEmpty(LoadingTips.GetTipText(expectedTipNumber));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 3000)]
    public void Only_players_from_before_the_update_get_its_gift_and_only_once(bool isOldInstallation, int expectedGiftCoins)
    {
        var storage = new KeyValueStorage();
        if (isOldInstallation) storage.Set("Lauched", 1);
        // On the second start a new player has "Lauched" as well and must still have 150 coins. An
        // old player must stay at 3150 and not reach 6150.
        for (var start = 0; start < 2; start++)
        {
            // The gift is for players of the old version, who already have "Lauched" in their saved game. New players get this value only later, when they open
            // a level.
            using var page = new MainPage(storage, static storage => storage.Set("Lauched", 1));
            Assert.Equal(150 + expectedGiftCoins, storage.GetInt("coinNumber"));
        }
    }

    [Fact]
    public void An_invite_code_gives_coins_and_the_players_own_invite_code_never_changes()
    {
        using var game = new TestGameWithLocalServer(playerName: null);
        var coins = game.Coins;
        string RegisterAsGuest(string inviteCode)
        {
            game.RunInWorld(() => RegistrationWindow.Open(game.Page));
            // The invite code belongs in the last text field of the open windows. Another field
            // added behind it would receive the text instead.
            game.RunInWorld(() => game.Page.Windows.GetSelfAndDescendants().OfType<TextField>().Last().Text = inviteCode);
            game.PressButton("btn_guest_login");
            game.PressButton("btn_team_0");
            return game.Storage.GetText("my_code_invite");
        }
        // The arguments run from left to right, so the player registers without a code first and
        // then with 4711. Just the second registration may add 50 coins.
        Assert.Equal(RegisterAsGuest(""), RegisterAsGuest("4711"));
        Assert.Equal(coins + 50, game.Coins);
    }

    [Fact]
    public void A_confirmed_invite_code_still_counts_if_the_player_closes_the_window_and_registers_later()
    {
        using var game = new TestGameWithLocalServer(playerName: null);
        var coins = game.Coins;
        game.RunInWorld(() => RegistrationWindow.Open(game.Page));
        game.RunInWorld(() => game.Page.Windows.GetSelfAndDescendants().OfType<TextField>().Last().Text = "4711");
        game.PressButton("btn_CodeAnlys");
        game.PressButton("btn_close");
        // The code is not typed again here. The 50 coins must come from the confirmation before
        // the window was closed, and they must be counted once.
        game.RunInWorld(() => RegistrationWindow.Open(game.Page));
        game.PressButton("btn_guest_login");
        Assert.Equal(coins + 50, game.Coins);
    }

    [Fact]
    public void A_guest_who_has_chosen_a_team_in_the_stadium_is_not_asked_for_one_again()
    {
        using var game = new TestGameWithLocalServer(playerName: null, prepareStorage: static storage => storage.Set("football_team", 2));
        game.RunInWorld(() => RegistrationWindow.Open(game.Page));
        game.PressButton("btn_guest_login");
        Assert.True(game.Page.Windows.HasNoOpenWindow);
    }
}
