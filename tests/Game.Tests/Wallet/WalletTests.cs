using Coins = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.Wallet;

public class WalletTests
{
    private const string ReceiptKey = ContinueJournal.ContinueReceiptKey77;

    private readonly World world = new(new WorldSetup { Assets = AssetsWithoutWarnings() });

    private Store Store => world.Store;

    private static Assets AssetsWithoutWarnings()
    {
        var assets = Assets.Empty();
        assets.Warn = _ => { };
        return assets;
    }

    [Theory]
    [InlineData(100, 100, true, 0)]
    [InlineData(100, 101, false, 100)]
    [InlineData(100, -1, false, 100)]
    public void A_continue_is_paid_if_the_coins_reach(int coins, int cost, bool paid, int left)
    {
        using var _ = world.Enter();
        Store.Set("coinNumber", coins);
        Assert.Equal((paid, left, paid), (ContinueJournal.BeginPaidContinue77(cost, out var token), Coins.Coins.Amount, Store.Has(ReceiptKey)));
        Assert.False(ContinueJournal.BeginPaidContinue77(0, out var second) && paid);
        if (!paid) return;

        Assert.Equal("", second);
        Assert.Equal($$"""{"token":"{{token}}","before":100,"after":0,"cost":100}""", Store.Text(ReceiptKey));
        Assert.Throws<InvalidOperationException>(() => ContinueJournal.CommitPaidContinue77("another"));
        Assert.True(Store.Has(ReceiptKey));
        ContinueJournal.CommitPaidContinue77(token);
        ContinueJournal.RefundPaidContinue77(token);
        Assert.Equal((0, false), (Coins.Coins.Amount, Store.Has(ReceiptKey)));
    }

    [Fact]
    public void A_payment_for_nothing_comes_back_whatever_was_earned_meanwhile()
    {
        using var _ = world.Enter();
        Coins.Coins.Amount = 50;
        Assert.True(ContinueJournal.BeginPaidContinue77(12, out var token));
        Coins.Coins.Add(7);
        ContinueJournal.RefundPaidContinue77(token);
        Assert.Equal((57, false), (Coins.Coins.Amount, Store.Has(ReceiptKey)));
        Assert.True(ContinueJournal.BeginPaidContinue77(12, out token));
    }

    [Theory]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 38, 50, false)]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 50, 50, false)]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 44, 44, true)]
    [InlineData("""{"token":"a","before":50,"after":40,"cost":12}""", 40, 40, true)]
    [InlineData("no receipt", 40, 40, true)]
    public void The_start_of_the_game_undoes_a_payment_that_was_cut(string receipt, int coins, int then, bool kept)
    {
        Store.Set("currUser25", "Guest12345");
        Store.Set(ReceiptKey, receipt);
        Store.Set("coinNumber", coins);
        TarnvikGame.Start(world, new LaunchOptions());
        Assert.Equal((then, kept), (Store.Int("coinNumber"), Store.Has(ReceiptKey)));
        Assert.Equal(kept ? 1 : 0, world.Log.Lines.Count(line => line.Level == LogLevel.Error));
    }

    [Fact]
    public void The_first_visit_to_the_levels_leaves_earned_coins_alone()
    {
        foreach (var (before, then) in ((int?, int)[])[(null, 150), (3000, 3000), (0, 0)])
        {
            using var fresh = new World();
            using var _ = fresh.Enter();
            if (before is { } coins) fresh.Store.Set("coinNumber", coins);
            fresh.Scenes.Add(new SceneObject("wallet") { Components = [new InitScript()] });
            Assert.Equal(then, fresh.Store.Int("coinNumber"));
        }
    }

    [Fact]
    public void There_are_never_fewer_boosters_than_none()
    {
        using var _ = world.Enter();
        Boosters.SpendBoost(BoostType.Bomb);
        Boosters.Add(BoostType.Bomb, 1);
        Assert.Equal(1, Boosters.Count(BoostType.Bomb));

        Coins.Coins.Amount = Prices.Current.Of(BoostType.Bomb);
        Assert.True(Boosters.TryBuy(BoostType.Bomb));
        Assert.False(Boosters.TryBuy(BoostType.Bomb));
        Assert.Equal((1 + Prices.Current.BoosterPack, 0), (Boosters.Count(BoostType.Bomb), Coins.Coins.Amount));

        Boosters.Add(BoostType.Bomb, int.MaxValue);
        Assert.Equal(int.MaxValue, Boosters.Count(BoostType.Bomb));
    }
}
