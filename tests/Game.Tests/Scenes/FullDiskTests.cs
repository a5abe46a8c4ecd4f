namespace Tarnvik.Game.Tests.Scenes;

public class FullDiskTests
{
    private sealed class FullStore : Store
    {
        public bool IsFull { get; set; }

        protected override void Write()
        {
            if (IsFull) throw new StoreException("The disk is full.");
        }
    }

    [Fact]
    public void Rewards_still_fly_and_windows_still_come()
    {
        var store = new FullStore();
        using var game = new TestGameWithTown(store: store);
        store.IsFull = true;
        store.Set(PendingRewards.CoinsKey, 25);
        game.Do(game.Page.Rewards.run_animation_coin_almas_heart);
        game.World.Run(4);
        Assert.False(game.Page.Rewards.IsAnimating);
        game.Do(game.Page.Navigation.Exit_panel);
        Assert.Contains("ذخیره نشده", game.TextOf("Panel_exit/txt"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_player_is_told_once_and_plays_on_but_pays_for_nothing_that_is_not_there()
    {
        var store = new FullStore();
        using var game = new TestGameWithTown(store: store);
        const string Moves = """[{"level":31,"moves":77}]""";
        var settings = game.Town.Service<Server.RegistrationService>().Settings;
        settings.moves = [new() { level = 31, moves = 77 }];
        settings.movesCount = 1;
        settings.movesRevision = Signature.Sha256Sum(Moves);
        store.IsFull = true;

        game.Do(game.Client.start_displayGameProperties);
        game.World.Run(1);
        Assert.True(game.IsVisible("panel_save_failed"));
        Assert.Equal(77, game.Do(static () => BrenmarRemoteMoves.ResolveInitialMoves(31, 20, true).Moves));
        var coins = store.Int("coinNumber");
        Assert.Throws<StoreException>(() => game.Do(static () => Common.Wallet.Coins.TrySpend(1)));
        Assert.Equal((coins, true), (store.Int("coinNumber"), game.Do(static () => Common.Wallet.Coins.TrySpend(0))));

        game.Do(() => game.World.Scenes.Load(SceneIndex.Level));
        game.World.Run(10);
        game.Do(static () => InitScript.OnLevelClicked(30));
        game.World.Run(1);
        Assert.Equal((true, false), (game.IsVisible("MenuPlay"), game.IsVisible("panel_save_failed")));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_is_won_or_bought_comes_once_and_is_seen()
    {
        var store = new FullStore();
        using var game = new TestGameWithTown(store: store, prepare: static store => store.Set("SandughSetare_Number", 12));
        game.PressButton("Panel_iconDailyReward_card", 6);
        store.IsFull = true;
        var before = Gifts();
        for (var card = 1; card <= 9; card++)
        {
            game.Do(() => SafeCall.Run(() => game.World.Scenes.Find($"card_{card}")!.Get<TouchEvents>()!.Click(default)));
            game.World.Run(0.1f);
        }
        Assert.Equal(before + 1, Gifts());
        game.World.Run(2);
        game.PressButton("btn_edame_select", 5);

        game.PressButton("SandughSetare_Open", 5);
        Assert.True(game.IsVisible("Panel_kart_setare"));

        store.Set("coinNumber", 1000);
        Assert.True(game.Do(static () => Boosters.TryBuy(BoostType.Bomb)));
        Assert.InRange(game.Coins, 1, 999);
        Assert.Empty(game.Errors);

        // A card has one heart or booster, or no more than fifty coins.
        int Gifts() => game.Do(() => (game.Coins + 49) / 50 + HeartSlots.FilledCount + Boosters.All.Sum(static one => Boosters.Count(one.Kind)));
    }
}
