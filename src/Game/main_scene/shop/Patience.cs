using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>
/// Days that the player has waited, which pay in the trial store. A new player has enough for the smallest product. The days are those of the
/// calendar, so whoever sets the clock ahead to take something has to wait for it afterwards.
/// </summary>
public static class Patience
{
    private const string BookKey = "trial_store_book";

    /// <summary>What was kept before there was a book: since when the player had waited, on which day that was noted, and the last price.</summary>
    private const string FromKey = "trial_store_from", NotedKey = "trial_store_noted", SpentKey = "trial_store_spent";

    private static readonly Product cheapest = Products.All.MinBy(static product => product.Price)!;
    private static readonly Product dearest = Products.All.MaxBy(static product => product.Price)!;

    /// <summary>What was taken on a day.</summary>
    /// <param name="Saved">What the one before it has left, and the days since.</param>
    private readonly record struct Entry(int Day, int Saved, int Price)
    {
        public int Left => Math.Min(Saved, Most) - Price;
    }

    private static Store Store => World.Current.Store;

    /// <summary>No more than the dearest product costs is saved up.</summary>
    private static int Most => DaysFor(dearest);

    private static int Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow).DayNumber;

    /// <summary>By their days. Those after today were made while the clock was ahead.</summary>
    private static Entry[] Book
    {
        get => Store.Has(BookKey) ? [.. Store.Text(BookKey).Split('|').Select(Read)] : Store.Has(FromKey) ? Earlier : [];
        set => Store.Set(BookKey, string.Join('|', value.Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Day} {one.Saved} {one.Price}"))));
    }

    private static Entry[] Earlier
    {
        get
        {
            var (noted, price) = (Store.Int(NotedKey), Store.Int(SpentKey));
            var last = new Entry(noted, noted - Store.Int(FromKey) + price, price);
            // Nobody knows any more what was saved before that.
            return noted <= Today ? [last] : [new(Today, price > 0 ? 0 : DaysFor(cheapest), 0), last];
        }
    }

    /// <summary>Below 0 for who still has to wait for what was taken ahead of time. That comes off before anything is cut, or the wait would never end.</summary>
    public static int Held => Math.Min(Saved(Book) - Book.Where(static one => one.Day > Today).Sum(static one => one.Price), Most);

    public static int DaysFor(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rials ? (product.Price + rials - 1) / rials : 0;

    /// <summary>Counts from the first start on, and from the first of a clock that was set back before it. The caller saves.</summary>
    public static void Begin()
    {
        if (!Store.Has(BookKey) || Today < Book[0].Day) Spend(0);
    }

    /// <summary>The caller saves.</summary>
    public static void Spend(int days)
    {
        var book = Book;
        // What is over the most is gone with it, also for what was taken on later days.
        var lost = days + Math.Max(0, Saved(book) - Most);
        Book =
        [
            .. book.Where(static one => one.Day <= Today),
            new(Today, Saved(book), days),
            .. book.Where(static one => one.Day > Today).Select(one => one with { Saved = one.Saved - lost }),
        ];
    }

    /// <summary>All days, uncut. What later ones have taken is still in it.</summary>
    private static int Saved(Entry[] book)
    {
        var last = Array.FindLastIndex(book, static one => one.Day <= Today);
        return last >= 0 ? book[last].Left + Today - book[last].Day
            : book is [var first, ..] ? first.Saved
            : DaysFor(cheapest);
    }

    private static Entry Read(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
