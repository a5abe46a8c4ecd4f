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

    /// <summary>What was taken on a day. Where it cost nothing, a count began.</summary>
    /// <param name="Saved">The days that the player had until then.</param>
    private readonly record struct Entry(int Day, int Saved, int Price)
    {
        public int Left => Saved - Price;
    }

    private static Store Store => World.Current.Store;

    private static int Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow).DayNumber;

    /// <summary>By their days. After today there are only beginnings: the clock was ahead then, or is behind now.</summary>
    private static Entry[] Book
    {
        get => InTime(Store.Has(BookKey) ? [.. Store.Text(BookKey).Split('|').Select(Read)] : Store.Has(FromKey) ? Earlier : []);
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

    /// <summary>Below 0 for who still has to wait for what was taken ahead of time.</summary>
    public static int Held => Saved(Book);

    public static int DaysFor(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rials ? (product.Price + rials - 1) / rials : 0;

    /// <summary>Counts from the first start on, and from the first of a clock that was set back before it. The caller saves.</summary>
    public static void Begin()
    {
        if (!Store.Has(BookKey) || Today < Book[0].Day) Spend(0);
        else Book = Book;
    }

    /// <summary>The caller saves.</summary>
    public static void Spend(int days)
    {
        var book = Book;
        Book =
        [
            .. book.Where(static one => one.Day <= Today),
            new(Today, Saved(book), days),
            .. book.Where(static one => one.Day > Today).Select(one => one with { Saved = one.Saved - days }),
        ];
    }

    /// <summary>
    /// What was taken on a day that is still to come counts as taken today. So the wait for it begins now, and that day changes nothing
    /// when it comes.
    /// </summary>
    private static Entry[] InTime(Entry[] book)
    {
        var ahead = Array.FindAll(book, static one => one.Day > Today);
        var taken = ahead.Sum(static one => one.Price);
        if (taken == 0) return book;
        // What stands before a beginning was taken off it when it was taken.
        var beginnings = ahead.Select((one, at) => one with { Saved = one.Saved - ahead[at..].Sum(static later => later.Price) })
            .Where(static one => one.Price == 0);
        return [.. book[..^ahead.Length], new(Today, Saved(book), taken), .. beginnings];
    }

    /// <summary>No more than the dearest product costs is saved up.</summary>
    private static int Saved(Entry[] book)
    {
        var last = Array.FindLastIndex(book, static one => one.Day <= Today);
        return last >= 0 ? Math.Min(book[last].Left + Today - book[last].Day, DaysFor(dearest))
            : book is [var first, ..] ? first.Saved
            : DaysFor(cheapest);
    }

    private static Entry Read(string text)
    {
        var numbers = Array.ConvertAll(text.Split(' '), static number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }
}
