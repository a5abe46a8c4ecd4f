using static Tarnvik.Common.BoostType;

namespace Tarnvik.MainPage;

/// <summary>A product of the shop: coins, or a pack of coins and boosters.</summary>
/// <param name="Id">The product's name in the store and in reports to the server.</param>
/// <param name="AmountPerBooster">How many of each booster the product contains.</param>
public sealed record Product(string Id, int Coins, int PriceRials, string SpriteName, string Name = "", int AmountPerBooster = 0, params BoostType[] Boosters)
{
    public bool IsPack => Boosters.Length > 0;
}

/// <summary>All products of the shop. Their order must not change, because the store and the server identify a product by its index.</summary>
public static class Products
{
    private static readonly BoostType[] allBoosters = [ExtraMoves, Stripes, Bomb, ExplodeArea, FreeMove, MulticolorCandy, Marmalade];

    public static readonly Product[] All =
    [
        new("Ecoin1", 300, 299_000, "coins_pile_1"),
        new("Ecoin2", 600, 599_000, "coins_pile_2"),
        new("Ecoin3", 1200, 1_190_000, "coins_pile_3"),
        new("Ecoin4", 2400, 2_390_000, "coins_sack"),
        new("Ecoin5", 4800, 4_790_000, "coins_jar"),
        new("Ecoin6", 9600, 9_590_000, "coins_chest"),
        new("Epack1", 250, 299_000, "coins_pile_2", "بستهٔ شروع", 1, Stripes, Bomb, FreeMove, MulticolorCandy, Marmalade),
        new("Epack2", 500, 725_000, "coins_pile_3", "بستهٔ همسفر", 1, ExtraMoves, Stripes, Bomb, MulticolorCandy, Marmalade),
        new("Epack3", 850, 799_000, "coins_sack", "بستهٔ رنگارنگ", 1, allBoosters),
        new("Epack4", 2700, 2_490_000, "coins_chest", "بستهٔ بزرگ", 6, allBoosters),
        new("Epack5", 5500, 7_250_000, "coins_jar", "بستهٔ شاهانه", 18, allBoosters),
        new("Epack6", 9600, 7_990_000, "coins_chest", "گنج ترنویک", 25, allBoosters),
    ];

    public static Product? At(int index) => index >= 0 && index < All.Length ? All[index] : null;
}
