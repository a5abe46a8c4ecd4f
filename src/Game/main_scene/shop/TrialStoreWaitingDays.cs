using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// Days that the player has waited, which pay in the trial store. A new player has enough for the smallest product. The days are those of the
/// calendar, so whoever sets the clock ahead to take something has to wait for it afterwards.
/// </summary>
public static class TrialStoreWaitingDays
{
    private const string PurchasesKey = "trial_store_book";

    /// <summary>What was kept before there was a book: since when the player had waited, on which day that was noted, and the last price.</summary>
    private const string OldStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product mostExpensiveProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>What was taken on a day.</summary>
    /// <param name="SavedDays">What the one before it has left, and the days since.</param>
    private readonly record struct DayPurchase(int Day, int SavedDays, int PriceDays)
    {
        public int DaysLeft => Math.Min(SavedDays, MaxSavedDays) - PriceDays;
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>No more than the dearest product costs is saved up.</summary>
    private static int MaxSavedDays => CalculatePriceInDays(mostExpensiveProduct);

    private static int TodayNumber => DateOnly.FromDateTime(World.Current.Clock.LocalTime).DayNumber;

    /// <summary>By their days. Those after today were made while the clock was ahead.</summary>
    private static DayPurchase[] Purchases
    {
        get => Store.HasKey(PurchasesKey) ? [.. Store.GetText(PurchasesKey).Split('|').Select(ParsePurchase)] : Store.HasKey(OldStartDayKey) ? OldFormatPurchases : [];
        set => Store.Set(PurchasesKey, string.Join('|', value.Select(static lastPurchase => string.Create(CultureInfo.InvariantCulture, $"{lastPurchase.Day} {lastPurchase.SavedDays} {lastPurchase.PriceDays}"))));
    }

    private static DayPurchase[] OldFormatPurchases
    {
        get
        {
            var (purchaseDay, priceDays) = (Store.GetInt(OldPurchaseDayKey), Store.GetInt(OldPriceKey));
            var lastPurchase = new DayPurchase(purchaseDay, purchaseDay - Store.GetInt(OldStartDayKey) + priceDays, priceDays);
            // Nobody knows any more what was saved before that.
            return purchaseDay <= TodayNumber ? [lastPurchase] : [new(TodayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>Below 0 for who still has to wait for what was taken ahead of time. That comes off before anything is cut, or the wait would never end.</summary>
    public static int AvailableDays => Math.Min(CountSavedDays(Purchases) - Purchases.Where(static purchase => purchase.Day > TodayNumber).Sum(static purchase => purchase.PriceDays), MaxSavedDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>Counts from the first start on, and from the first of a clock that was set back before it. The caller saves.</summary>
    public static void StartCountingDays()
    {
        if (!Store.HasKey(PurchasesKey) || TodayNumber < Purchases[0].Day) SpendDays(0);
    }

    /// <summary>The caller saves.</summary>
    public static void SpendDays(int days)
    {
        var purchases = Purchases;
        // What is over the most is gone with it, also for what was taken on later days.
        var lostDays = days + Math.Max(0, CountSavedDays(purchases) - MaxSavedDays);
        Purchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayNumber),
            new(TodayNumber, CountSavedDays(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayNumber).Select(purchase => purchase with { SavedDays = purchase.SavedDays - lostDays }),
        ];
    }

    /// <summary>All days, uncut. What later ones have taken is still in it.</summary>
    private static int CountSavedDays(DayPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].DaysLeft + TodayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.SavedDays
            : CalculatePriceInDays(cheapestProduct);
    }

    private static DayPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
