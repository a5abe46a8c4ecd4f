namespace Tarnvik.MainPage;

/// <summary>The heap of coins on an offer. The larger it is, the more places it has from which they fly to the counter.</summary>
internal sealed class OfferCoins : Component
{
    private const int CountingSteps = 190;

    private static readonly (int From, string Picture)[] heaps =
    [
        (0, "coins_pile_1"), (500, "coins_pile_2"), (1000, "coins_pile_3"), (2000, "coins_sack"), (4000, "coins_jar"), (8000, "coins_chest"),
    ];

    private readonly tolid_delkhah_coin[] sources = [.. heaps.Select(static _ => new tolid_delkhah_coin(static () => new get_one_coin()))];

    protected override void OnCreated()
    {
        foreach (var (i, source) in sources.Index())
        {
            Point place = (20 * (i % 3 - 1), 24 * (i / 3) - 12);
            Object.Add(new Element($"img_loc{i + 1}_packOffer_coin") { Size = default, Offset = place, Components = [source] });
        }
    }

    public static string Heap(int coins) => heaps[SizeOf(coins) - 1].Picture;

    /// <summary>Shows the coming of coins that are in the purse already.</summary>
    public void kharid_shop_coin_packOffer(ShownBalance balance, int amount)
    {
        balance.CountUp(amount, delay: 1, CountingSteps, stepSeconds: 0.1f);
        foreach (var source in sources.Take(SizeOf(amount))) source.tolidCoin();
    }

    private static int SizeOf(int coins) => Math.Max(1, heaps.Count(heap => coins >= heap.From));
}
