namespace Tarnvik.Game.Tests.Month;

/// <summary>What a player has that can be counted, hearts aside. Coins, stars, tickets, and each booster under its name.</summary>
internal static class Goods
{
    public const string Coins = "coins", Stars = "stars", Tickets = "tickets";

    public static readonly string[] All = [Coins, Stars, Tickets, .. Boosters.All.Select(static booster => booster.Kind.ToString())];

    /// <summary>Without the gifts that the game has paid already, and will tell of later.</summary>
    public static int[] Held(Store store)
    {
        var untold = Json.Read(store.Text("gifts_untold", "[]"), TestForms.Default.GiftArray)!;
        string[] lines = [.. untold.SelectMany(static gift => gift.Lines).Select(static line => line.Text)];
        return
        [
            store.Int("coinNumber") - untold.Sum(static gift => gift.Coins),
            Enumerable.Range(1, Main_marhaleHA.Highest).Sum(level => store.Int(Player.StarsKey(level))),
            store.Int("ticket_offline"),
            .. Boosters.All.Select(booster => store.Int(booster.Kind.ToString()) - CountIn(lines, booster)),
        ];
    }

    /// <summary>How many of a booster the lines of a gift name.</summary>
    public static int CountIn(string[] lines, Booster booster) =>
        lines.Where(line => line.StartsWith(booster.Name + " ×", StringComparison.Ordinal)).Sum(static line => line[^1] - '0');
}

/// <summary>One deal: all of it happens, or none.</summary>
internal sealed record Entry(string Why, params (string Good, int Amount)[] Lines)
{
    public int Hearts { get; init; }

    /// <summary>Names what can happen only once.</summary>
    public string? Receipt { get; init; }

    /// <summary>The game may owe it over a kill, and pay when its place is next visited.</summary>
    public bool MayBeLate { get; init; }

    public DateTime At { get; init; }

    public int Of(string good) => Lines.Where(line => line.Good == good).Sum(static line => line.Amount);

    public override string ToString() => $"{At:dd HH:mm:ss} {Why} {Receipt} {string.Join(' ', Lines)} hearts {Hearts}";
}

/// <summary>The player's own book, of what they were shown and what they did. It never copies a balance from the game.</summary>
internal sealed class Ledger
{
    private static readonly TimeSpan Refill = TimeSpan.FromMinutes(20);

    /// <summary>An entry is written a little after its deal, so a heart may come so much earlier or later than reckoned.</summary>
    private static readonly TimeSpan Slack = TimeSpan.FromSeconds(20);

    private List<Entry> entries = [];
    private Entry? owed;

    public IReadOnlyList<Entry> Entries => entries;

    public int this[string good] => entries.Sum(entry => entry.Of(good));

    public string CoinsByCause => string.Join(", ", entries.Where(static entry => entry.Of(Goods.Coins) != 0)
        .GroupBy(static entry => entry.Why.StartsWith("level ", StringComparison.Ordinal) ? "wins" : entry.Why,
            static (why, deals) => $"{deals.Sum(static deal => deal.Of(Goods.Coins))} {why}"));

    public bool Has(string receipt) => entries.Exists(entry => entry.Receipt == receipt);

    public void Write(Entry entry)
    {
        Assert.False(entry.Receipt != null && Has(entry.Receipt), $"for the second time: {entry}");
        entries.Add(entry);
    }

    public void Audit(World world) => Assert.True(TryClose(world, entries.Count), Difference(world));

    /// <summary>After a kill. What was written before it must have happened; the rest may break off, but only between two entries.</summary>
    public void StrikeWhatWasLost(World world, int certain)
    {
        // The longest would also keep the receipts of windows that changed no balance, and that rightly come again.
        for (var count = certain; count <= entries.Count; count++)
        {
            if (TryClose(world, count)) return;
        }
        Assert.Fail($"killed before the last {entries.Count - certain} entries: {Difference(world)}");
    }

    /// <summary>After a fault, so that the next one can be found.</summary>
    public void GiveIn(World world)
    {
        var now = world.Clock.LocalNow;
        var missing = Goods.All.Zip(Goods.Held(world.Store), (good, held) => (good, held - this[good]));
        entries.Add(new("faults", [.. missing]) { Hearts = 15, At = now });
        entries.Add(new("faults") { Hearts = -5, At = now + UntilFull(world) - 5 * Refill });
    }

    /// <summary>Ends the book after so many entries, if the game agrees with that.</summary>
    private bool TryClose(World world, int count)
    {
        var kept = entries[..count];
        if (!Agrees(world, kept))
        {
            if (owed == null || !Agrees(world, kept = [.. kept, owed])) return false;
            owed = null;
        }
        if (entries.ElementAtOrDefault(count) is { MayBeLate: true } cut) owed = cut;
        entries = kept;
        return true;
    }

    private static bool Agrees(World world, List<Entry> kept)
    {
        return Goods.All.Select(good => kept.Sum(entry => entry.Of(good))).SequenceEqual(Goods.Held(world.Store))
            && (UntilFull(world) - UntilFull(world, kept)).Duration() <= Slack;
    }

    /// <summary>The hearts and their clock as one figure: how long until all five are there.</summary>
    private static TimeSpan UntilFull(World world) =>
        world.Do(static () => Hearts.IsFull ? TimeSpan.Zero : TimeSpan.FromSeconds(Hearts.SecondsToNext) + (4 - Hearts.Count) * Refill);

    private static TimeSpan UntilFull(World world, List<Entry> entries)
    {
        var (full, now) = (DateTime.MinValue, world.Clock.LocalNow);
        foreach (var entry in entries.Where(static entry => entry.Hearts != 0))
        {
            full = (full > entry.At ? full : entry.At) - entry.Hearts * Refill;
        }
        return full > now ? full - now : TimeSpan.Zero;
    }

    private string Difference(World world) => string.Join('\n', Goods.All.Zip(Goods.Held(world.Store))
        .Where(pair => this[pair.First] != pair.Second)
        .Select(pair => $"{pair.First}: {this[pair.First]} in the ledger, {pair.Second} in the game")
        .Append($"hearts are full in: {UntilFull(world, entries)} by the ledger, {UntilFull(world)} in the game")
        .Concat(entries.TakeLast(6).Select(static entry => entry.ToString())));
}
