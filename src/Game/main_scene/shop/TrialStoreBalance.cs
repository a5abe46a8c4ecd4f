using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>The player's balance in the trial store, where products are paid for with days of waiting.</summary>
public static class TrialStoreBalance
{
    private const string PurchasesKey = "trial_store_book";

    /// <summary>The keys of an old format, which stored only the last purchase.</summary>
    private const string OldStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product mostExpensiveProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>A purchase in the trial store, which is paid with days of waiting.</summary>
    /// <param name="SavedDays">The player's balance before the purchase, in days. It can exceed the maximum.</param>
    private readonly record struct TrialPurchase(int Day, int SavedDays, int PriceDays)
    {
        public int DaysLeft => Math.Min(SavedDays, MaxSavedDays) - PriceDays;
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The balance can't grow beyond the price of the most expensive product.</summary>
    private static int MaxSavedDays => CalculatePriceInDays(mostExpensiveProduct);

    private static int TodayDayNumber => DateOnly.FromDateTime(World.Current.Clock.LocalTime).DayNumber;

    /// <summary>All purchases, sorted by day. Some can be later than today, if the device's clock was set ahead.</summary>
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
            // The days from the start day to the purchase are the balance after the purchase.
            var lastPurchase = new TrialPurchase(purchaseDay, purchaseDay - Store.GetInt(OldStartDayKey) + priceDays, priceDays);
            // If the clock was set ahead for this purchase, the balance before it is unknown. Start counting again today.
            return purchaseDay <= TodayDayNumber
                ? [lastPurchase]
                : [new(TodayDayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>The number of days that the player can spend. Negative if the clock was set ahead to buy something too early.</summary>
    public static int AvailableDays =>
        // Subtract purchases with a later date before applying the maximum. Otherwise, the balance could stay negative forever.
        Math.Min(CountSavedDays(Purchases) - Purchases.Where(static purchase => purchase.Day > TodayDayNumber).Sum(static purchase => purchase.PriceDays),
            MaxSavedDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>Starts counting the player's days, or restarts if the clock was set back to before the first day. The caller must save the store.</summary>
    public static void StartSavingDays()
    {
        if (!Store.HasKey(PurchasesKey) || TodayDayNumber < Purchases[0].Day) SpendDays(0);
    }

    /// <summary>Subtracts the price of a purchase from the balance. The caller must save the store.</summary>
    public static void SpendDays(int days)
    {
        var purchases = Purchases;
        // Days above the maximum are lost with a purchase. Purchases with a later date must start from the lower balance.
        var lostDays = days + Math.Max(0, CountSavedDays(purchases) - MaxSavedDays);
        Purchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayDayNumber),
            new(TodayDayNumber, CountSavedDays(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayDayNumber)
                .Select(purchase => purchase with { SavedDays = purchase.SavedDays - lostDays }),
        ];
    }

    /// <summary>Returns today's balance in days, without applying the maximum or subtracting purchases with a later date.</summary>
    private static int CountSavedDays(TrialPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayDayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].DaysLeft + TodayDayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.SavedDays
            // A new player starts with enough days for the cheapest product.
            : CalculatePriceInDays(cheapestProduct);
    }

    private static TrialPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
