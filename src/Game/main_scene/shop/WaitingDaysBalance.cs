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

    /// <summary>A purchase in the trial store. Players pay there with a currency called days, and receive one day for each day that passes.</summary>
    /// <param name="BalanceBefore">The player's balance before the purchase. Any amount above <see cref="MaxBalanceDays"/> is lost.</param>
    private readonly record struct StoredPurchase(int Day, int BalanceBefore, int PriceDays)
    {
        public int BalanceAfter => Math.Min(BalanceBefore, MaxBalanceDays) - PriceDays;
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// The most days that a player can save up. Products cost days of waiting instead of money, and the most expensive product costs this many.
    /// </summary>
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
            // Each day since the start day added 1 to the player's balance. Add the price back to get the balance before the purchase.
            var lastPurchase = new StoredPurchase(purchaseDay, purchaseDay - Storage.GetInt(OldBalanceStartDayKey) + priceDays, priceDays);
            // The purchase has a future date if the device's clock was set ahead. In this case, add an entry with today's date and a starting balance.
            return purchaseDay <= TodayDayNumber
                ? [lastPurchase]
                : [new(TodayDayNumber, priceDays > 0 ? 0 : CalculatePriceInDays(cheapestProduct), 0), lastPurchase];
        }
    }

    /// <summary>
    /// The player's balance in the trial store, where prices are in days of waiting. Negative if products were bought while the device's clock was set ahead.
    /// </summary>
    public static int AvailableDays =>
        // First subtract the purchases made while the device's clock was set ahead, then apply the maximum. With a balance of 50, purchases for 20 and a
        // maximum of 30, the player keeps 30.
        Math.Min(CalculateUncappedBalance(StoredPurchases) - StoredPurchases.Where(static purchase => purchase.Day > TodayDayNumber)
            .Sum(static purchase => purchase.PriceDays),
            MaxBalanceDays);

    public static int CalculatePriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rialsPerDay ? (product.PriceRials + rialsPerDay - 1) / rialsPerDay : 0;

    /// <summary>Creates the player's balance if there is none yet, by storing a purchase with the price 0. The caller must save the store.</summary>
    public static void InitializeBalance()
    {
        if (!Storage.HasKey(StoredPurchasesKey) || TodayDayNumber < StoredPurchases[0].Day) SpendDays(0);
    }

    /// <summary>Pays for a product from the player's balance, which grows by one each day. The caller must save the store.</summary>
    public static void SpendDays(int days)
    {
        var purchases = StoredPurchases;
        // If the device's clock was once set ahead, some purchases have a future date. Insert today's purchase before them, and reduce their balances by the
        // days lost today.
        var lostDays = days + Math.Max(0, CalculateUncappedBalance(purchases) - MaxBalanceDays);
        StoredPurchases =
        [
            .. purchases.Where(static purchase => purchase.Day <= TodayDayNumber),
            new(TodayDayNumber, CalculateUncappedBalance(purchases), days),
            .. purchases.Where(static purchase => purchase.Day > TodayDayNumber)
                .Select(purchase => purchase with { BalanceBefore = purchase.BalanceBefore - lostDays }),
        ];
    }

    /// <summary>Returns the player's balance, which grows by one each day. Ignores the maximum balance and purchases with a future date.</summary>
    private static int CalculateUncappedBalance(StoredPurchase[] purchases)
    {
        var lastPurchase = Array.FindLastIndex(purchases, static purchase => purchase.Day <= TodayDayNumber);
        return lastPurchase >= 0 ? purchases[lastPurchase].BalanceAfter + TodayDayNumber - purchases[lastPurchase].Day
            : purchases is [var first, ..] ? first.BalanceBefore
            // Products cost days of waiting instead of money. A new player starts with enough days for the cheapest product.
            : CalculatePriceInDays(cheapestProduct);
    }

    private static StoredPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
