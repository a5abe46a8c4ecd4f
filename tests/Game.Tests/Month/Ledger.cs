namespace Tarnvik.Game.Tests.Month;

/// <summary>What a player has that can be counted, hearts aside. Coins, stars, tickets, and each booster under its name.</summary>
internal static class Inventory
{
    public const string Coins = "coins", Stars = "stars", Tickets = "tickets";

    public static readonly string[] All = [Coins, Stars, Tickets, .. Boosters.All.Select(static booster => booster.Kind.ToString())];

    /// <summary>Without the gifts that the game has paid already, and will tell of later.</summary>
    public static int[] ReadAmounts(Store store)
    {
        var untold = Json.Read(store.Text("gifts_untold", "[]"), TestJsonContext.Default.GiftArray)!;
        string[] lines = [.. untold.SelectMany(static gift => gift.Lines).Select(static line => line.Text)];
        return
        [
            store.Int("coinNumber") - untold.Sum(static gift => gift.Coins),
            Enumerable.Range(1, Main_marhaleHA.MaxLevel).Sum(level => store.Int(Player.StarsKey(level))),
            store.Int("ticket_offline"),
            .. Boosters.All.Select(booster => store.Int(booster.Kind.ToString()) - CountBoosterIn(lines, booster)),
        ];
    }

    /// <summary>How many of a booster the lines of a gift name.</summary>
    public static int CountBoosterIn(string[] lines, Booster booster) =>
        lines.Where(line => line.StartsWith(booster.Name + " ×", StringComparison.Ordinal)).Sum(static line => line[^1] - '0');
}

/// <summary>One deal: all of it happens, or none.</summary>
internal sealed record LedgerEntry(string Reason, params (string Good, int Amount)[] Changes)
{
    public int Hearts { get; init; }

    /// <summary>Names what can happen only once.</summary>
    public string? OneTimeKey { get; init; }

    /// <summary>The game may owe it over a kill, and pay when its place is next visited.</summary>
    public bool MayBePaidLater { get; init; }

    public DateTime Time { get; init; }

    public int AmountOf(string good) => Changes.Where(line => line.Good == good).Sum(static line => line.Amount);

    public override string ToString() => $"{Time:dd HH:mm:ss} {Reason} {OneTimeKey} {string.Join(' ', Changes)} hearts {Hearts}";
}

/// <summary>The player's own book, of what they were shown and what they did. It never copies a balance from the game.</summary>
internal sealed class Ledger
{
    private static readonly TimeSpan HeartRefillTime = TimeSpan.FromMinutes(20);

    /// <summary>An entry is written a little after its deal, so a heart may come so much earlier or later than reckoned.</summary>
    private static readonly TimeSpan TimeTolerance = TimeSpan.FromSeconds(20);

    private List<LedgerEntry> entries = [];
    private LedgerEntry? lateEntry;

    public IReadOnlyList<LedgerEntry> Entries => entries;

    public int this[string good] => entries.Sum(entry => entry.AmountOf(good));

    public string CoinsByCause => string.Join(", ", entries.Where(static entry => entry.AmountOf(Inventory.Coins) != 0)
        .GroupBy(static entry => entry.Reason.StartsWith("level ", StringComparison.Ordinal) ? "wins" : entry.Reason,
            static (why, deals) => $"{deals.Sum(static deal => deal.AmountOf(Inventory.Coins))} {why}"));

    public bool ContainsOneTimeKey(string receipt) => entries.Exists(entry => entry.OneTimeKey == receipt);

    public void AddEntry(LedgerEntry entry)
    {
        Assert.False(entry.OneTimeKey != null && ContainsOneTimeKey(entry.OneTimeKey), $"for the second time: {entry}");
        entries.Add(entry);
    }

    public void AssertMatchesGame(World world) => Assert.True(TryTruncate(world, entries.Count), DescribeDifference(world));

    /// <summary>After a kill. What was written before it must have happened; the rest may break off, but only between two entries.</summary>
    public void RemoveLostEntries(World world, int certain)
    {
        // The longest would also keep the receipts of windows that changed no balance, and that rightly come again.
        for (var count = certain; count <= entries.Count; count++)
        {
            if (TryTruncate(world, count)) return;
        }
        Assert.Fail($"killed before the last {entries.Count - certain} entries: {DescribeDifference(world)}");
    }

    /// <summary>After a fault, so that the next one can be found.</summary>
    public void AcceptGameState(World world)
    {
        var now = world.Clock.LocalNow;
        var missing = Inventory.All.Zip(Inventory.ReadAmounts(world.Store), (good, held) => (good, held - this[good]));
        entries.Add(new("faults", [.. missing]) { Hearts = 15, Time = now });
        entries.Add(new("faults") { Hearts = -5, Time = now + TimeUntilHeartsFull(world) - 5 * HeartRefillTime });
    }

    /// <summary>Ends the book after so many entries, if the game agrees with that.</summary>
    private bool TryTruncate(World world, int count)
    {
        var kept = entries[..count];
        if (!MatchesGame(world, kept))
        {
            if (lateEntry == null || !MatchesGame(world, kept = [.. kept, lateEntry])) return false;
            lateEntry = null;
        }
        if (entries.ElementAtOrDefault(count) is { MayBePaidLater: true } cut) lateEntry = cut;
        entries = kept;
        return true;
    }

    private static bool MatchesGame(World world, List<LedgerEntry> kept)
    {
        return Inventory.All.Select(good => kept.Sum(entry => entry.AmountOf(good))).SequenceEqual(Inventory.ReadAmounts(world.Store))
            && (TimeUntilHeartsFull(world) - TimeUntilHeartsFull(world, kept)).Duration() <= TimeTolerance;
    }

    /// <summary>The hearts and their clock as one figure: how long until all five are there.</summary>
    private static TimeSpan TimeUntilHeartsFull(World world) =>
        world.Do(static () => Hearts.IsFull ? TimeSpan.Zero : TimeSpan.FromSeconds(Hearts.SecondsToNext) + (4 - Hearts.Count) * HeartRefillTime);

    private static TimeSpan TimeUntilHeartsFull(World world, List<LedgerEntry> entries)
    {
        var (full, now) = (DateTime.MinValue, world.Clock.LocalNow);
        foreach (var entry in entries.Where(static entry => entry.Hearts != 0))
        {
            full = (full > entry.Time ? full : entry.Time) - entry.Hearts * HeartRefillTime;
        }
        return full > now ? full - now : TimeSpan.Zero;
    }

    private string DescribeDifference(World world) => string.Join('\n', Inventory.All.Zip(Inventory.ReadAmounts(world.Store))
        .Where(pair => this[pair.First] != pair.Second)
        .Select(pair => $"{pair.First}: {this[pair.First]} in the ledger, {pair.Second} in the game")
        .Append($"hearts are full in: {TimeUntilHeartsFull(world, entries)} by the ledger, {TimeUntilHeartsFull(world)} in the game")
        .Concat(entries.TakeLast(6).Select(static entry => entry.ToString())));
}
