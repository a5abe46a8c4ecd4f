using static Tarnvik.Football.CardPools;

namespace Tarnvik.Football;

/// <summary>A card in a football chest.</summary>
/// <param name="PrizeCode">The ID of a football card, 1000 for gems, or 2000 for coins.</param>
public readonly record struct FootballChestCard(int PrizeCode, int Amount)
{
    public const int GemsPrizeCode = 1000, CoinsPrizeCode = 2000;

    public void GiveToPlayer()
    {
        if (PrizeCode >= CoinsPrizeCode) Wallet.Coins.Add(Amount);
        else if (PrizeCode >= GemsPrizeCode) Wallet.Gems.Add(Amount);
        else CardCollection.Add(PrizeCode, Amount);
    }
}

/// <param name="MaxCardAmount">Each consumable card in a chest comes in several copies. Their number is random, but always lower than MaxCardAmount.</param>
public sealed record FootballChestKind(
    string Key, string Name, string Tint, int DropWeight, int OpenNowGemPrice, int UnlockHours, int Gems, int Coins, int MaxCardAmount, int CardsToPick,
    int CardCount,
    int[]? CardIds = null)
{
    public static readonly FootballChestKind[] All =
    [
        // Columns: key, name, colour, drop weight, gem price, unlock hours, gems, coins, max copies per card, number of cards that the player picks,
        // number of cards in the chest, IDs of the cards that the chest can contain
        new("noghrei",       "نقرهای",         "#C3CEE6",  50,   6,   1,    2,   30,   5,   2,     6),
        new("talaei",        "طلایی",          "#FFC51F", 100,   6,   1,    4,   70,  10,   2,     9),
        new("bozorg",        "بزرگ",           "#FF8A2B",  10,  18,   3,    8,  250,  10,   2,     9),
        new("jadooei",       "جادویی",         "#A94BF0",  10,  24,   4,    9,  350,  15,   2,     9),
        new("super_jadooei", "خیلی جادویی",    "#F03CC8",   1,  36,   6,   12,  450,  15,   6,    12),
        new("avatorha",      "چهرهها",         "#F2936B",   1,   1,   1,    0,    0,  50,   3,     6, avatorha_arr),
        new("shoaarha",      "شعارها",         "#6CC62A",   1,   1,   1,    0,    0,  30,   2,     5, shoaarha_arr),
        new("bazikonha",     "بازیکنها",       "#19B9A4",   1,  24,   4,    0,    0,  10,   2,     3, bazikonha2_arr),
        new("shodiha",       "شادیها",         "#FF5C98",  10,  24,   4,    0,    0,   5,   3,     6, shodiha_arr),
        new("balls",         "توپها",          "#5B6CF0", 100,  18,   3,    0,    0,  30,   3,     3, balls_arr),
        new("defaeiha",      "دفاع",           "#1E9CF2",  10,  24,   4,    0,    0,  10,   3,     6, defaeiha_arr),
        new("hamleiha",      "حمله",           "#F03A3A",  10,  24,   4,    0,    0,  10,   3,     6, hamleiha_arr),
        new("omoomi",        "درهم",           "#D9C08A",   1,  48,   1,    0,    0,  50,   4,     9, omoomiha_arr),
        new("adiha",         "ساده",           "#B8875A",   1,  18,   1,    0,    0,  50,   8,    12, adiha_arr),
        new("kamyabha",      "کمیاب",          "#12C4D8",  10,  48,   8,    0,    0,  10,   4,     9, kamyabha_arr),
        new("afsaneiha",     "افسانهای",       "#FFE04A",   5,  48,   8,    0,    0,  10,   4,     9, afsaneiha_arr),
        new("arena1_full",   "بیسکویتی",       "#E8B060",   1,   6,   1,    0,    0,  10,   6,    12, GetArenaCardIds(1)),
        new("arena2_full",   "شکلاتی",         "#8C4E2C",  10,  48,   8,    0,    0,  10,   6,    12, GetArenaCardIds(2)),
        new("arena3_full",   "نباتی",          "#9FD4F5",  10,  48,   8,    0,    0,  10,   6,    12, GetArenaCardIds(3)),
        new("arena4_full",   "زعفرانی",        "#F08A10",   5,  48,   8,    0,    0,  10,   6,    12, GetArenaCardIds(4)),
        new("arena5_full",   "فیروزهای",       "#10C0A8",   5,  48,   8,    0,    0,  10,   6,    12, GetArenaCardIds(5)),
    ];

    private static readonly int[] commonCardIds = [.. GetArenaCardIds(1), .. GetArenaCardIds(2)];

    public static FootballChestKind etaye_sandoogh_free => All[0];

    /// <summary>Returns a random kind of chest as the prize for a won match.</summary>
    public static FootballChestKind etaye_sandoogh(RandomStream random) =>
        ChooseKindByWeight(random.NextInRange(1, All.Sum(static kind => kind.DropWeight) + 1));

    /// <summary>Returns the kind of chest for a random number from 1 to the sum of all weights. Kinds with a higher weight are more likely.</summary>
    public static FootballChestKind ChooseKindByWeight(int randomNumber) => All.First(kind => (randomNumber -= kind.DropWeight) <= 0);

    /// <summary>Chooses the cards in a chest at random. Permanent cards that the player already owns are left out.</summary>
    public FootballChestCard[] CreateRandomCards(RandomStream random)
    {
        List<FootballChestCard> cards = CardIds == null ? [new(FootballChestCard.GemsPrizeCode, Gems), new(FootballChestCard.CoinsPrizeCode, Coins)] : [];
        var availableCards = FindObtainableCards(CardIds ?? commonCardIds, random);
        if (availableCards.Length < CardCount) availableCards = [.. availableCards.Union(FindObtainableCards(commonCardIds, random))];
        FootballCard[] consumableCards = [.. availableCards.Where(static footballCard => footballCard.IsConsumable)];
        // If too few different cards are available, fill the chest with random consumable cards, even if it already contains them.
        for (var i = 0; cards.Count < CardCount; i++)
        {
            var footballCard = i < availableCards.Length ? availableCards[i] : random.PickItem(consumableCards);
            cards.Add(new(footballCard.Id, footballCard.IsConsumable ? random.NextInRange(MaxCardAmount / 2, MaxCardAmount) : 1));
        }
        random.Shuffle(cards);
        return [.. cards];
    }

    private static FootballCard[] FindObtainableCards(int[] cardIds, RandomStream random)
    {
        FootballCard[] obtainableCards = [
            .. cardIds.Select(FootballCard.GetById)
                .Where(static footballCard => footballCard.IsObtainable && (footballCard.IsConsumable || !CardCollection.OwnsCard(footballCard.Id)))];
        random.Shuffle(obtainableCards);
        return obtainableCards;
    }

    internal Image CreateChestImage(float size) => ApplyChestColors(UiFactory.CreateIcon("chest_plain_closed", size));

    internal Image ApplyChestColors(Image chest)
    {
        chest.Color = Color.FromHex(Tint);
        return chest.WithChildren(new Image("icing", "chest_plain_icing") { Anchor = Anchor.Stretch, IsTouchable = false });
    }
}
