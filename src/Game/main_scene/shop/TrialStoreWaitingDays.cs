using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// Counts the days that the player has waited, which are the currency of the trial store. A new player starts with enough for the cheapest product. If players
/// set the clock ahead to buy something earlier, they must wait for those days afterwards.
/// </summary>
public static class TrialStoreWaitingDays
{
    private const string PurchasesKey = "trial_store_book";

    /// <summary>The keys of an old format, which stored only the last purchase. The start day is the day from which the waiting was counted.</summary>
    private const string OldStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product mostExpensiveProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>A purchase in the trial store, which is paid with days of waiting.</summary>
    /// <param name="SavedDays">The days that the player could spend before this purchase: what was left after the previous one, and the days since
    /// then.</param>
    private readonly record struct TrialPurchase(int Day, int SavedDays, int PriceDays)
    {
        public int DaysLeft => Math.Min(SavedDays, MaxSavedDays) - PriceDays;
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The player can save up days until they are enough for the most expensive product.</summary>
    private static int MaxSavedDays => CalculatePriceInDays(mostExpensiveProduct);

    private static int TodayNumber => DateOnly.FromDateTime(World.Current.Clock.LocalTime).DayNumber;

    /// <summary>All purchases, sorted by day. Those after today were made while the device's clock was set ahead.</summary>
    private static TrialPurchase[] Purchases
    {
        get =>
            Store.HasKey(PurchasesKey)
                ? [.. Store.GetText(PurchasesKey).Split('|').Select(ParsePurchase)]
                : Store.HasKey(OldStartDayKey) ? OldFormatPurchases : [];
        set =>
            Store.Set(PurchasesKey, string.Join(
                '|', value.Select(static lastPurchase =>
                    string.Create(CultureInfo.InvariantCulture, $"{lastPurchase.Day} {lastPurchase.SavedDays} {lastPurchase.PriceDays}"))));
    }

    private static TrialPurchase[] OldFormatPurchases
    {
        get
        {
            var (purchaseDay, priceDays) = (Store.GetInt(OldPurchaseDayKey), Store.GetInt(OldPriceKey));
            var lastPurchase = new TrialPurchase(purchaseDay, purchaseDay - Store.GetInt(OldStartDayKey) + priceDays, priceDays);
            // If the last purchase is in the future, the old format doesn't contain how many days were saved before it.
            return purchaseDay <= TodayNumber ? [lastPurchase] : [new(TodayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>
    /// The number of days that the player can spend. Negative if the player set the clock ahead to buy something, and must still wait for it. The price of such
    /// purchases is subtracted before the number is limited to the maximum. Otherwise, it could stay negative forever.
    /// </summary>
    public static int AvailableDays =>
        Math.Min(CountSavedDays(Purchases) - Purchases.Where(static purchase => purchase.Day > TodayNumber).Sum(static purchase => purchase.PriceDays),
            MaxSavedDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>
    /// Starts counting the days when the game is first started. If the clock was set back to before the first stored day, the count begins again. The caller
    /// must save the store.
    /// </summary>
    public static void StartCountingDays()
    {
        if (!Store.HasKey(PurchasesKey) || TodayNumber < Purchases[0].Day) SpendDays(0);
    }

    /// <summary>Records a purchase that costs this many days. The caller must save the store.</summary>
    public static void SpendDays(int days)
    {
        var purchases = Purchases;
        // A purchase costs its price and all saved days above the maximum. Subtract both from the purchases on later days, too.
        var lostDays = days + Math.Max(0, CountSavedDays(purchases) - MaxSavedDays);
        Purchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayNumber),
            new(TodayNumber, CountSavedDays(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayNumber).Select(purchase => purchase with { SavedDays = purchase.SavedDays - lostDays }),
        ];
    }

    /// <summary>Returns all days that the player has saved until today, even above the maximum. Purchases on later days aren't subtracted.</summary>
    private static int CountSavedDays(TrialPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].DaysLeft + TodayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.SavedDays
            : CalculatePriceInDays(cheapestProduct);
    }

    private static TrialPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
