namespace Tarnvik.MainPage;

/// <summary>The heap of coins on an offer. The larger it is, the more places it has from which they fly to the counter.</summary>
internal sealed class OfferCoinPile : Component
{
    private const int CountUpSteps = 190;

    private static readonly (int From, string Picture)[] piles =
    [
        (0, "coins_pile_1"), (500, "coins_pile_2"), (1000, "coins_pile_3"), (2000, "coins_sack"), (4000, "coins_jar"), (8000, "coins_chest"),
    ];

    private readonly tolid_delkhah_coin[] coinEmitters = [.. piles.Select(static _ => new tolid_delkhah_coin(static () => new get_one_coin()))];

    protected override void OnCreated()
    {
        foreach (var (i, source) in coinEmitters.Index())
        {
            Point place = (20 * (i % 3 - 1), 24 * (i / 3) - 12);
            Object.Add(new Element($"img_loc{i + 1}_packOffer_coin") { Size = default, Offset = place, Components = [source] });
        }
    }

    public static string PileSprite(int coins) => piles[PileSize(coins) - 1].Picture;

    /// <summary>Shows the coming of coins that are in the purse already.</summary>
    public void kharid_shop_coin_packOffer(BalanceDisplay balance, int amount)
    {
        balance.CountUp(amount, delay: 1, CountUpSteps, stepSeconds: 0.1f);
        foreach (var source in coinEmitters.Take(PileSize(amount))) source.tolidCoin();
    }

    private static int PileSize(int coins) => Math.Max(1, piles.Count(heap => coins >= heap.From));
}
