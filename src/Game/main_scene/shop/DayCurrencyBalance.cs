using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>The player's balance of days, with which products are paid for instead of money. Each day that passes adds one to the balance.</summary>
public static class DayCurrencyBalance
{
    private const string StoredPurchasesKey = "trial_store_book";

    /// <summary>The keys of an old format, which stored only the last purchase.</summary>
    private const string OldBalanceStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product mostExpensiveProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>A purchase that was paid in days instead of money.</summary>
    /// <param name="BalanceBefore">The balance before the purchase, in days. Days above <see cref="MaxBalanceDays"/> are lost.</param>
    private readonly record struct StoredPurchase(int Day, int BalanceBefore, int PriceDays)
    {
        public int BalanceAfter => Math.Min(BalanceBefore, MaxBalanceDays) - PriceDays;
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The highest number of days that a player can save up. It is just enough to pay for the most expensive product.</summary>
    private static int MaxBalanceDays => CalculatePriceInDays(mostExpensiveProduct);

    private static int TodayDayNumber => DateOnly.FromDateTime(World.Current.Clock.LocalTime).DayNumber;

    /// <summary>All purchases, sorted by day. Some can be later than today, if the device's clock was set ahead.</summary>
    private static StoredPurchase[] StoredPurchases
    {
        get =>
            Store.HasKey(StoredPurchasesKey)
                ? [.. Store.GetText(StoredPurchasesKey).Split('|').Select(ParsePurchase)]
                : Store.HasKey(OldBalanceStartDayKey) ? PurchasesFromOldFormat : [];
        set =>
            Store.Set(StoredPurchasesKey, string.Join(
                '|', value.Select(static lastPurchase =>
                    string.Create(CultureInfo.InvariantCulture, $"{lastPurchase.Day} {lastPurchase.BalanceBefore} {lastPurchase.PriceDays}"))));
    }

    private static StoredPurchase[] PurchasesFromOldFormat
    {
        get
        {
            var (purchaseDay, priceDays) = (Store.GetInt(OldPurchaseDayKey), Store.GetInt(OldPriceKey));
            // In the old format, the balance was the number of days since the start day. Add the price to get the balance before the purchase.
            var lastPurchase = new StoredPurchase(purchaseDay, purchaseDay - Store.GetInt(OldBalanceStartDayKey) + priceDays, priceDays);
            // If the purchase has a future date, the clock was wrong and the stored balance is unreliable. Start with a new balance today.
            return purchaseDay <= TodayDayNumber
                ? [lastPurchase]
                : [new(TodayDayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>The days that the player can spend. Negative if products were bought while the device's clock was set ahead.</summary>
    public static int AvailableDays =>
        // Subtract purchases with a future date first, and apply the maximum afterwards. Together, these purchases can cost more than the maximum.
        Math.Min(CalculateUncappedBalance(StoredPurchases) - StoredPurchases.Where(static purchase => purchase.Day > TodayDayNumber)
            .Sum(static purchase => purchase.PriceDays),
            MaxBalanceDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>Records today's balance if there is no record from today or earlier. The caller must save the store.</summary>
    public static void InitializeBalance()
    {
        if (!Store.HasKey(StoredPurchasesKey) || TodayDayNumber < StoredPurchases[0].Day) SpendDays(0);
    }

    /// <summary>Subtracts the price of a purchase from the balance. The caller must save the store.</summary>
    public static void SpendDays(int days)
    {
        var purchases = StoredPurchases;
        // Some stored purchases can have a future date, because the device's clock was once set ahead. Lower the balances in their records by the price of the
        // new purchase, and by the days above the maximum, which are lost.
        var lostDays = days + Math.Max(0, CalculateUncappedBalance(purchases) - MaxBalanceDays);
        StoredPurchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayDayNumber),
            new(TodayDayNumber, CalculateUncappedBalance(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayDayNumber)
                .Select(purchase => purchase with { BalanceBefore = purchase.BalanceBefore - lostDays }),
        ];
    }

    /// <summary>Returns today's balance in days, without applying the maximum or subtracting purchases with a future date.</summary>
    private static int CalculateUncappedBalance(StoredPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayDayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].BalanceAfter + TodayDayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.BalanceBefore
            // A new player starts with enough days for the cheapest product.
            : CalculatePriceInDays(cheapestProduct);
    }

    private static StoredPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
