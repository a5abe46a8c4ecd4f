using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// The player's balance in the trial store, where products cost days of waiting instead of money. Each day that passes adds one to the balance.
/// </summary>
public static class WaitingDaysBalance
{
    private const string StoredPurchasesKey = "trial_store_book";

    /// <summary>
    /// Old versions of the game stored only the last purchase, under these keys. The keys are still read, so that an update keeps the player's balance.
    /// </summary>
    private const string OldBalanceStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product mostExpensiveProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>A purchase in the trial store, where players pay with the days that they have waited, not with money.</summary>
    /// <param name="BalanceBefore">The number of days that the player had saved before the purchase. Days above <see cref="MaxBalanceDays"/> are lost.</param>
    private readonly record struct StoredPurchase(int Day, int BalanceBefore, int PriceDays)
    {
        public int BalanceAfter => Math.Min(BalanceBefore, MaxBalanceDays) - PriceDays;
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    private static int MaxBalanceDays => CalculatePriceInDays(mostExpensiveProduct);

    private static int TodayDayNumber => DateOnly.FromDateTime(World.Current.Clock.LocalTime).DayNumber;

    /// <summary>All purchases, sorted by day. Some can be later than today, if the device's clock was set ahead.</summary>
    private static StoredPurchase[] StoredPurchases
    {
        get =>
            Storage.HasKey(StoredPurchasesKey)
                ? [.. Storage.GetText(StoredPurchasesKey).Split('|').Select(ParsePurchase)]
                : Storage.HasKey(OldBalanceStartDayKey) ? PurchasesFromOldFormat : [];
        set =>
            Storage.Set(StoredPurchasesKey, string.Join(
                '|', value.Select(static lastPurchase =>
                    string.Create(CultureInfo.InvariantCulture, $"{lastPurchase.Day} {lastPurchase.BalanceBefore} {lastPurchase.PriceDays}"))));
    }

    private static StoredPurchase[] PurchasesFromOldFormat
    {
        get
        {
            var (purchaseDay, priceDays) = (Storage.GetInt(OldPurchaseDayKey), Storage.GetInt(OldPriceKey));
            // Players pay with days instead of money. To get the balance before the purchase, add the price to the days that were left.
            var lastPurchase = new StoredPurchase(purchaseDay, purchaseDay - Storage.GetInt(OldBalanceStartDayKey) + priceDays, priceDays);
            // If the last purchase has a future date, the device's clock was wrong. Add an entry for today, from which the current balance can be calculated.
            return purchaseDay <= TodayDayNumber
                ? [lastPurchase]
                : [new(TodayDayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>
    /// The player's balance in a store where the currency is days of waiting, not money. Can be negative after the device's clock was set back.
    /// </summary>
    public static int AvailableDays =>
        // Also subtract the prices of purchases with a future date. Otherwise, players could avoid paying by changing the device's clock.
        Math.Min(
            CalculateUncappedBalance(StoredPurchases)
                - StoredPurchases.Where(static purchase => purchase.Day > TodayDayNumber).Sum(static purchase => purchase.PriceDays),
            MaxBalanceDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>Starts to count the days that the player has waited. A purchase for 0 days records today as the start date.</summary>
    public static void InitializeBalance()
    {
        if (!Storage.HasKey(StoredPurchasesKey) || TodayDayNumber < StoredPurchases[0].Day) SpendDays(0);
    }

    /// <summary>Pays for a product with days that the player has waited. The caller must save <see cref="Storage"/>.</summary>
    public static void SpendDays(int days)
    {
        var purchases = StoredPurchases;
        // If the device's clock was set ahead, some purchases have a future date. Subtract lostDays from their BalanceBefore, because they come after this
        // payment.
        var lostDays = days + Math.Max(0, CalculateUncappedBalance(purchases) - MaxBalanceDays);
        StoredPurchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayDayNumber),
            new(TodayDayNumber, CalculateUncappedBalance(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayDayNumber)
                .Select(purchase => purchase with { BalanceBefore = purchase.BalanceBefore - lostDays }),
        ];
    }

    /// <summary>
    /// Calculates the player's balance in days, which grows by one each day. Doesn't apply the maximum or subtract purchases with a future date.
    /// </summary>
    private static int CalculateUncappedBalance(StoredPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayDayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].BalanceAfter + TodayDayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.BalanceBefore
            // Players pay with days instead of money. A new player starts with enough days to buy the cheapest product.
            : CalculatePriceInDays(cheapestProduct);
    }

    private static StoredPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
