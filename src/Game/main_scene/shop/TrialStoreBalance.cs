using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// Days that the player has waited, which pay in the trial store. A new player has enough for the smallest product. The days are those of the
/// calendar, so whoever sets the clock ahead to take something has to wait for it afterwards.
/// </summary>
public static class TrialStoreBalance
{
    private const string PurchasesKey = "trial_store_book";

    /// <summary>What was kept before there was a book: since when the player had waited, on which day that was noted, and the last price.</summary>
    private const string OldStartDayKey = "trial_store_from", OldPurchaseDayKey = "trial_store_noted", OldPriceKey = "trial_store_spent";

    private static readonly Product cheapestProduct = Products.All.MinBy(static product => product.PriceRials)!;
    private static readonly Product dearestProduct = Products.All.MaxBy(static product => product.PriceRials)!;

    /// <summary>What was taken on a day.</summary>
    /// <param name="SavedDays">What the one before it has left, and the days since.</param>
    private readonly record struct DayPurchase(int Day, int SavedDays, int PriceDays)
    {
        public int DaysLeft => Math.Min(SavedDays, MaxDays) - PriceDays;
    }

    private static Store Store => World.Current.Store;

    /// <summary>No more than the dearest product costs is saved up.</summary>
    private static int MaxDays => PriceInDays(dearestProduct);

    private static int Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow).DayNumber;

    /// <summary>By their days. Those after today were made while the clock was ahead.</summary>
    private static DayPurchase[] Purchases
    {
        get => Store.Has(PurchasesKey) ? [.. Store.Text(PurchasesKey).Split('|').Select(ParsePurchase)] : Store.Has(OldStartDayKey) ? OldFormatPurchases : [];
        set => Store.Set(PurchasesKey, string.Join('|', value.Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Day} {one.SavedDays} {one.PriceDays}"))));
    }

    private static DayPurchase[] OldFormatPurchases
    {
        get
        {
            var (noted, price) = (Store.Int(OldPurchaseDayKey), Store.Int(OldPriceKey));
            var last = new DayPurchase(noted, noted - Store.Int(OldStartDayKey) + price, price);
            // Nobody knows any more what was saved before that.
            return noted <= Today ? [last] : [new(Today, price > 0 ? 0 : PriceInDays(cheapestProduct), 0), last];
        }
    }

    /// <summary>Below 0 for who still has to wait for what was taken ahead of time. That comes off before anything is cut, or the wait would never end.</summary>
    public static int AvailableDays => Math.Min(SavedDays(Purchases) - Purchases.Where(static one => one.Day > Today).Sum(static one => one.PriceDays), MaxDays);

    public static int PriceInDays(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rials ? (product.PriceRials + rials - 1) / rials : 0;

    /// <summary>Counts from the first start on, and from the first of a clock that was set back before it. The caller saves.</summary>
    public static void StartCounting()
    {
        if (!Store.Has(PurchasesKey) || Today < Purchases[0].Day) SpendDays(0);
    }

    /// <summary>The caller saves.</summary>
    public static void SpendDays(int days)
    {
        var book = Purchases;
        // What is over the most is gone with it, also for what was taken on later days.
        var lost = days + Math.Max(0, SavedDays(book) - MaxDays);
        Purchases =
        [
            .. book.Where(static one => one.Day <= Today),
            new(Today, SavedDays(book), days),
            .. book.Where(static one => one.Day > Today).Select(one => one with { SavedDays = one.SavedDays - lost }),
        ];
    }

    /// <summary>All days, uncut. What later ones have taken is still in it.</summary>
    private static int SavedDays(DayPurchase[] book)
    {
        var last = Array.FindLastIndex(book, static one => one.Day <= Today);
        return last >= 0 ? book[last].DaysLeft + Today - book[last].Day
            : book is [var first, ..] ? first.SavedDays
            : PriceInDays(cheapestProduct);
    }

    private static DayPurchase ParsePurchase(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
