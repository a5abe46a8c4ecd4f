using static Tarnvik.Common.BoostType;

namespace Tarnvik.MainPage;

/// <param name="Id">Its name at the store and in reports.</param>
/// <param name="PriceRials">In rials.</param>
/// <param name="AmountPerBooster">How many of each of its boosters it brings.</param>
public sealed record Product(string Id, int Coins, int PriceRials, string SpriteName, string Name = "", int AmountPerBooster = 0, params BoostType[] Boosters)
{
    public bool IsPack => Boosters.Length > 0;
}

/// <summary>What the shop sells. Its buttons, the store and the server know a product by its place here.</summary>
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
