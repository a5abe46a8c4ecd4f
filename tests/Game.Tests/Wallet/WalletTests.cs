/*
 * Checks how coins and boosters are spent, refunded and given out in a test world. Paying to
 * continue a lost level leaves a receipt in the world's storage beside the balance:
 * BeginPaidContinue77 writes it, and a commit or a refund removes it. Tests that call the wallet
 * or payment code directly enter the world first, because those calls take no world of their own.
 * The test of starting coins builds a new world for each case, so that no saved balance carries
 * over.
 */
using Coins = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.Wallet;

public class WalletTests
{
    private const string LevelContinuationReceiptKey = LevelContinuePayment.ContinueReceiptKey77;

    private readonly World world = new(new WorldOptions { Assets = CreateEmptyGameAssets() });

    private KeyValueStorage Storage => world.Storage;

    private static Assets CreateEmptyGameAssets()
    {
        var assets = Assets.CreateEmpty();
        assets.OnMissingAsset = _ => { };
        return assets;
    }

    [Theory]
    [InlineData(100, 100, true, 0)]
    [InlineData(100, 101, false, 100)]
    [InlineData(100, -1, false, 100)]
    public void Continuing_a_lost_level_is_possible_only_with_enough_coins(int coins, int cost, bool isPaymentExpected, int expectedCoinsLeft)
    {
        using var _ = world.Enter();
        Storage.Set("coinNumber", coins);
        // A tuple is evaluated from left to right, so the payment is tried before the balance and
        // the receipt are read. With 100 coins and a cost of 101 it must give (false, 100, false).
        Assert.Equal((isPaymentExpected, expectedCoinsLeft, isPaymentExpected),
            (LevelContinuePayment.BeginPaidContinue77(cost, out var token), Coins.Coins.Amount, Storage.HasKey(LevelContinuationReceiptKey)));
        // While a receipt is open, a second payment must be refused, even one that costs nothing.
        // In the rows without a payment the last operand is false, so there the line demands
        // nothing.
        Assert.False(LevelContinuePayment.BeginPaidContinue77(0, out var secondToken) && isPaymentExpected);
        if (!isPaymentExpected) return;

        Assert.Equal("", secondToken);
        // Only the first row gets this far, so the numbers are fixed: 100 before, less 100, leaves
        // 0. The text is compared whole, so the order of the fields counts too.
        Assert.Equal($$"""{"token":"{{token}}","before":100,"after":0,"cost":100}""", Storage.GetText(LevelContinuationReceiptKey));
        // A wrong token must throw and leave the receipt, or the right token could no longer
        // commit.
        Assert.Throws<InvalidOperationException>(() => LevelContinuePayment.CommitPaidContinue77("another"));
        Assert.True(Storage.HasKey(LevelContinuationReceiptKey));
        LevelContinuePayment.CommitPaidContinue77(token);
        // After the commit there is no receipt to refund, so the balance must stay at 0 and not go
        // back to 100.
        LevelContinuePayment.RefundPayment(token);
        Assert.Equal((0, false), (Coins.Coins.Amount, Storage.HasKey(LevelContinuationReceiptKey)));
    }

    [Fact]
    public void A_refund_for_continuing_a_level_keeps_coins_that_were_earned_after_the_payment()
    {
        using var _ = world.Enter();
        Coins.Coins.Amount = 50;
        Assert.True(LevelContinuePayment.BeginPaidContinue77(12, out var token));
        Coins.Coins.Add(7);
        LevelContinuePayment.RefundPayment(token);
        // 50 - 12 + 7 = 45, and the refund adds the cost: 57. Putting back the balance from before
        // the payment would give 50 and lose the 7 earned since.
        Assert.Equal((57, false), (Coins.Coins.Amount, Storage.HasKey(LevelContinuationReceiptKey)));
        Assert.True(LevelContinuePayment.BeginPaidContinue77(12, out token));
    }

    /// <summary>
    /// A balance equal to "after" (38) shows that the coins were taken, so 12 come back; one equal
    /// to "before" (50) needs nothing. In both cases the receipt goes. 44 fits neither, 50 - 12 is
    /// not 40, and the last text can't be read: there balance and receipt stay, with one error
    /// logged.
    /// </summary>
    [Theory]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 38, 50, false)]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 50, 50, false)]
    [InlineData("""{"token":"a","before":50,"after":38,"cost":12}""", 44, 44, true)]
    [InlineData("""{"token":"a","before":50,"after":40,"cost":12}""", 40, 40, true)]
    [InlineData("no receipt", 40, 40, true)]
    public void Starting_the_game_refunds_an_interrupted_payment_for_continuing_a_level(string receipt, int coins, int expectedCoins, bool isReceiptKept)
    {
        Storage.Set("currUser25", "Guest12345");
        Storage.Set(LevelContinuationReceiptKey, receipt);
        Storage.Set("coinNumber", coins);
        GameLauncher.Start(world, new LaunchOptions());
        Assert.Equal((expectedCoins, isReceiptKept), (Storage.GetInt("coinNumber"), Storage.HasKey(LevelContinuationReceiptKey)));
        Assert.Equal(isReceiptKept ? 1 : 0, world.Log.Lines.Count(line => line.Level == LogLevel.Error));
    }

    [Fact]
    public void Starting_coins_are_given_only_if_no_coin_balance_has_been_saved()
    {
        // Null stands for no saved key at all. A saved 0 is a real balance and must not be topped
        // up to 150.
        foreach (var (savedCoins, expectedCoins) in ((int?, int)[])[(null, 150), (3000, 3000), (0, 0)])
        {
            using var newWorld = new World();
            using var _ = newWorld.Enter();
            if (savedCoins is { } coins) newWorld.Storage.Set("coinNumber", coins);
            newWorld.Scenes.Add(new SceneObject("wallet") { Components = [new InitScript()] });
            Assert.Equal(expectedCoins, newWorld.Storage.GetInt("coinNumber"));
        }
    }

    [Fact]
    public void The_number_of_boosters_never_becomes_negative()
    {
        using var _ = world.Enter();
        // Spending from an empty stock must leave 0. If it went to -1, the next line would bring
        // the count to 0 instead of 1.
        Boosters.SpendBoost(BoostType.Bomb);
        Boosters.Add(BoostType.Bomb, 1);
        Assert.Equal(1, Boosters.Count(BoostType.Bomb));

        // Enough for exactly one pack, so the second purchase must fail and change neither the
        // count nor the coins.
        Coins.Coins.Amount = Prices.Current.GetBoosterPackPrice(BoostType.Bomb);
        Assert.True(Boosters.TryBuyPack(BoostType.Bomb));
        Assert.False(Boosters.TryBuyPack(BoostType.Bomb));
        Assert.Equal((1 + Prices.Current.BoosterPack, 0), (Boosters.Count(BoostType.Bomb), Coins.Coins.Amount));

        // The count is already above zero, so a plain int sum would overflow; it has to stop at
        // the maximum.
        Boosters.Add(BoostType.Bomb, int.MaxValue);
        Assert.Equal(int.MaxValue, Boosters.Count(BoostType.Bomb));
    }
}
