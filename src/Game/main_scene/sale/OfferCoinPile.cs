namespace Tarnvik.MainPage;

/// <summary>The pile of coins in the window of a special offer. After a purchase, coins fly from it to the counter.</summary>
internal sealed class OfferCoinPile : Component
{
    private const int CounterAnimationStepCount = 190;

    private static readonly (int MinCoins, string SpriteName)[] pileSpritesByMinCoins =
    [
        (0, "coins_pile_1"), (500, "coins_pile_2"), (1000, "coins_pile_3"), (2000, "coins_sack"), (4000, "coins_jar"), (8000, "coins_chest"),
    ];

    private readonly tolid_delkhah_coin[] flyingCoinEmitters = [
        .. pileSpritesByMinCoins.Select(static _ => new tolid_delkhah_coin(static () => new get_one_coin()))];

    protected override void OnCreated()
    {
        foreach (var (i, coinEmitter) in flyingCoinEmitters.Index())
        {
            Point position = (20 * (i % 3 - 1), 24 * (i / 3) - 12);
            Object.Add(new Element($"img_loc{i + 1}_packOffer_coin") { Size = default, Offset = position, Components = [coinEmitter] });
        }
    }

    public static string FindPileSpriteName(int coins) => pileSpritesByMinCoins[GetPileSize(coins) - 1].SpriteName;

    /// <summary>Animates bought coins that fly to the counter, which then counts up. The player's balance already includes these coins.</summary>
    public void kharid_shop_coin_packOffer(BalanceLabelUpdater balance, int amount)
    {
        balance.CountUp(amount, delaySeconds: 1, CounterAnimationStepCount, stepSeconds: 0.1f);
        foreach (var coinEmitter in flyingCoinEmitters.Take(GetPileSize(amount))) coinEmitter.tolidCoin();
    }

    private static int GetPileSize(int coins) => Math.Max(1, pileSpritesByMinCoins.Count(pile => coins >= pile.MinCoins));
}
