/*
 * Checks that the game keeps running when its storage can't be written: rewards still arrive, the
 * player is warned, and TrySpend refuses to take coins. Each test starts the game with a working
 * StorageWithFullDisk and only then sets IsDiskFull, so the start itself can save. After that, new
 * values stay readable in memory, but writing them throws StorageException.
 */
namespace Tarnvik.Game.Tests.Scenes;

public class FullDiskTests
{
    private sealed class StorageWithFullDisk : KeyValueStorage
    {
        public bool IsDiskFull { get; set; }

        protected override void WriteChanges()
        {
            if (IsDiskFull) throw new StorageException("The disk is full.");
        }
    }

    [Fact]
    public void With_a_full_disk_reward_animations_finish_and_the_exit_window_warns_of_unsaved_data()
    {
        var storage = new StorageWithFullDisk();
        // With a store, the exit window would usually ask for a rating.
        using var game = new TestGameWithLocalServer(
            storage: storage, prepareStorage: static _ => World.Current.Assets.AppendLineInMemory("settings/Links", "Store = https://example.org"));
        storage.IsDiskFull = true;
        // Set after the disk is full, so these coins were never saved when the animation starts.
        storage.Set(PendingRewards.PendingCoinsKey, 25);
        game.RunInWorld(game.Page.Rewards.run_animation_coin_almas_heart);
        game.World.RunForSeconds(4);
        Assert.False(game.Page.Rewards.IsAnimating);
        game.RunInWorld(game.Page.Navigation.Exit_panel);
        // The text means "not saved".
        Assert.Contains("ذخیره نشده", game.GetLabelText("Panel_exit/txt"));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void With_a_full_disk_a_warning_appears_once_and_coins_cannot_be_spent()
    {
        var storage = new StorageWithFullDisk();
        using var game = new TestGameWithLocalServer(storage: storage);
        // Has to describe the same list as settings.moves below, because its hash is sent as the
        // revision of that list.
        const string MovesJson = """[{"level":31,"moves":77}]""";
        var settings = game.ServerState.GetService<Server.PlayerSyncService>().Settings;
        settings.moves = [new() { level = 31, moves = 77 }];
        settings.movesCount = 1;
        settings.movesRevision = SignatureScheme.Sha256Sum(MovesJson);
        storage.IsDiskFull = true;

        game.RunInWorld(game.ServerClient.start_displayGameProperties);
        game.World.RunForSeconds(1);
        Assert.True(game.IsVisible("panel_save_failed"));
        // The server's 77 moves apply instead of the 20 passed in, even though saving failed.
        Assert.Equal(77, game.RunInWorld(static () => BrenmarRemoteMoves.ResolveInitialMoves(31, 20, true).Moves));
        var coinsBefore = storage.GetInt("coinNumber");
        // Spending even one coin throws and has to leave the balance as it was. Spending 0 still
        // returns true, as nothing is taken.
        Assert.Throws<StorageException>(() => game.RunInWorld(static () => Common.Wallet.Coins.TrySpend(1)));
        Assert.Equal((coinsBefore, true), (storage.GetInt("coinNumber"), game.RunInWorld(static () => Common.Wallet.Coins.TrySpend(0))));

        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Level));
        game.World.RunForSeconds(10);
        game.RunInWorld(static () => InitScript.OnLevelClicked(30));
        game.World.RunForSeconds(1);
        // Opening a level after a scene change has to work without showing the warning a second
        // time.
        Assert.Equal((true, false), (game.IsVisible("MenuPlay"), game.IsVisible("panel_save_failed")));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void With_a_full_disk_rewards_and_bought_boosters_are_still_granted_once()
    {
        var storage = new StorageWithFullDisk();
        using var game = new TestGameWithLocalServer(storage: storage, prepareStorage: static storage => storage.Set("SandughSetare_Number", 12));
        game.PressButton("Panel_iconDailyReward_card", 6);
        storage.IsDiskFull = true;
        // From 150 coins, (150 + 49) / 50 gives 3. A gift of 10 coins gives 209 / 50 = 4 and one
        // of 50 coins gives 249 / 50 = 4, so both count as one.
        var giftsBefore = CountGifts();
        // All nine cards are clicked, but only one may grant a gift, even though saving fails.
        for (var card = 1; card <= 9; card++)
        {
            game.RunInWorld(() => SafeCall.Run(() => game.World.Scenes.FindObject($"card_{card}")!.Get<TouchEvents>()!.Click(default)));
            game.World.RunForSeconds(0.1f);
        }
        Assert.Equal(giftsBefore + 1, CountGifts());
        game.World.RunForSeconds(2);
        game.PressButton("btn_edame_select", 5);

        game.PressButton("SandughSetare_Open", 5);
        Assert.True(game.IsVisible("Panel_kart_setare"));

        storage.Set("coinNumber", 1000);
        Assert.True(game.RunInWorld(static () => Boosters.TryBuyPack(BoostType.Bomb)));
        // An amount below 1000 proves that the pack was paid for, without fixing its price here.
        Assert.InRange(game.Coins, 1, 999);
        Assert.Empty(game.LoggedErrors);

        // Each card gives a heart, a booster or up to 50 coins. Count the coins in units of 50, rounded up, so that a few coins also count as one gift. This
        // works because the player starts with 150 coins, a multiple of 50.
        int CountGifts() =>
            game.RunInWorld(() => (game.Coins + 49) / 50 + ReceivedHeartSlots.FilledSlotCount
                + Boosters.AllBoosters.Sum(static booster => Boosters.Count(booster.Kind)));
    }
}
