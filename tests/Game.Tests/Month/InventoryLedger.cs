namespace Tarnvik.Game.Tests.Month;

/// <summary>What a player has that can be counted, hearts aside. Coins, stars, tickets, and each booster under its name.</summary>
internal static class PlayerInventory
{
    public const string CoinsItem = "coins", StarsItem = "stars", TicketsItem = "tickets";

    public static readonly string[] AllItems = [CoinsItem, StarsItem, TicketsItem, .. Boosters.AllBoosters.Select(static booster => booster.Kind.ToString())];

    /// <summary>Without the gifts that the game has paid already, and will tell of later.</summary>
    public static int[] ReadItemAmounts(KeyValueStorage store)
    {
        var unshownGifts = Json.Read(store.GetText("gifts_untold", "[]"), TestJsonContext.Default.GiftArray)!;
        string[] giftLines = [.. unshownGifts.SelectMany(static gift => gift.Lines).Select(static line => line.Text)];
        return
        [
            store.GetInt("coinNumber") - unshownGifts.Sum(static gift => gift.Coins),
            Enumerable.Range(1, Main_marhaleHA.MaxValidLevel).Sum(level => store.GetInt(Player.GetLevelStarsKey(level))),
            store.GetInt("ticket_offline"),
            .. Boosters.AllBoosters.Select(booster => store.GetInt(booster.Kind.ToString()) - CountBoosterInGift(giftLines, booster)),
        ];
    }

    /// <summary>How many of a booster the lines of a gift name.</summary>
    public static int CountBoosterInGift(string[] giftLines, Booster booster) =>
        giftLines.Where(line => line.StartsWith(booster.Name + " ×", StringComparison.Ordinal)).Sum(static line => line[^1] - '0');
}

/// <summary>One deal: all of it happens, or none.</summary>
internal sealed record InventoryLedgerEntry(string Reason, params (string ItemName, int Amount)[] Changes)
{
    public int HeartChange { get; init; }

    /// <summary>Names what can happen only once.</summary>
    public string? OneTimeKey { get; init; }

    /// <summary>The game may owe it over a kill, and pay when its place is next visited.</summary>
    public bool CanBePaidLater { get; init; }

    public DateTime RecordedAt { get; init; }

    public int GetItemChange(string itemName) => Changes.Where(line => line.ItemName == itemName).Sum(static line => line.Amount);

    public override string ToString() => $"{RecordedAt:dd HH:mm:ss} {Reason} {OneTimeKey} {string.Join(' ', Changes)} hearts {HeartChange}";
}

/// <summary>The player's own book, of what they were shown and what they did. It never copies a balance from the game.</summary>
internal sealed class InventoryLedger
{
    private static readonly TimeSpan HeartRefillTime = TimeSpan.FromMinutes(20);

    /// <summary>An entry is written a little after its deal, so a heart may come so much earlier or later than reckoned.</summary>
    private static readonly TimeSpan HeartTimeTolerance = TimeSpan.FromSeconds(20);

    private List<InventoryLedgerEntry> entries = [];
    private InventoryLedgerEntry? entryPaidLater;

    public IReadOnlyList<InventoryLedgerEntry> Entries => entries;

    public int this[string itemName] => entries.Sum(entry => entry.GetItemChange(itemName));

    public string CoinsByReason => string.Join(", ", entries.Where(static entry => entry.GetItemChange(PlayerInventory.CoinsItem) != 0)
        .GroupBy(static entry => entry.Reason.StartsWith("level ", StringComparison.Ordinal) ? "wins" : entry.Reason,
            static (reason, reasonEntries) => $"{reasonEntries.Sum(static entry => entry.GetItemChange(PlayerInventory.CoinsItem))} {reason}"));

    public bool ContainsOneTimeKey(string oneTimeKey) => entries.Exists(entry => entry.OneTimeKey == oneTimeKey);

    public void AddEntry(InventoryLedgerEntry entry)
    {
        Assert.False(entry.OneTimeKey != null && ContainsOneTimeKey(entry.OneTimeKey), $"for the second time: {entry}");
        entries.Add(entry);
    }

    public void AssertMatchesGame(World world) => Assert.True(TryRemoveEntriesAfter(world, entries.Count), DescribeDifference(world));

    /// <summary>After a kill. What was written before it must have happened; the rest may break off, but only between two entries.</summary>
    public void RemoveEntriesLostInCrash(World world, int savedEntryCount)
    {
        // The longest would also keep the receipts of windows that changed no balance, and that rightly come again.
        for (var count = savedEntryCount; count <= entries.Count; count++)
        {
            if (TryRemoveEntriesAfter(world, count)) return;
        }
        Assert.Fail($"killed before the last {entries.Count - savedEntryCount} entries: {DescribeDifference(world)}");
    }

    /// <summary>After a fault, so that the next one can be found.</summary>
    public void AddCorrectionToMatchGame(World world)
    {
        var now = world.Clock.LocalTime;
        var itemChanges = PlayerInventory.AllItems.Zip(PlayerInventory.ReadItemAmounts(world.Store), (itemName, amountInGame) => (itemName, amountInGame - this[itemName]));
        entries.Add(new("faults", [.. itemChanges]) { HeartChange = 15, RecordedAt = now });
        entries.Add(new("faults") { HeartChange = -5, RecordedAt = now + GetTimeUntilHeartsFull(world) - 5 * HeartRefillTime });
    }

    /// <summary>Ends the book after so many entries, if the game agrees with that.</summary>
    private bool TryRemoveEntriesAfter(World world, int count)
    {
        var keptEntries = entries[..count];
        if (!DoEntriesMatchGame(world, keptEntries))
        {
            if (entryPaidLater == null || !DoEntriesMatchGame(world, keptEntries = [.. keptEntries, entryPaidLater])) return false;
            entryPaidLater = null;
        }
        if (entries.ElementAtOrDefault(count) is { CanBePaidLater: true } firstRemovedEntry) entryPaidLater = firstRemovedEntry;
        entries = keptEntries;
        return true;
    }

    private static bool DoEntriesMatchGame(World world, List<InventoryLedgerEntry> keptEntries)
    {
        return PlayerInventory.AllItems.Select(itemName => keptEntries.Sum(entry => entry.GetItemChange(itemName))).SequenceEqual(PlayerInventory.ReadItemAmounts(world.Store))
            && (GetTimeUntilHeartsFull(world) - GetTimeUntilHeartsFull(world, keptEntries)).Duration() <= HeartTimeTolerance;
    }

    /// <summary>The hearts and their clock as one figure: how long until all five are there.</summary>
    private static TimeSpan GetTimeUntilHeartsFull(World world) =>
        world.RunInWorld(static () => Hearts.AreHeartsFull ? TimeSpan.Zero : TimeSpan.FromSeconds(Hearts.SecondsToNextHeart) + (4 - Hearts.Count) * HeartRefillTime);

    private static TimeSpan GetTimeUntilHeartsFull(World world, List<InventoryLedgerEntry> entries)
    {
        var (fullAt, now) = (DateTime.MinValue, world.Clock.LocalTime);
        foreach (var entry in entries.Where(static entry => entry.HeartChange != 0))
        {
            fullAt = (fullAt > entry.RecordedAt ? fullAt : entry.RecordedAt) - entry.HeartChange * HeartRefillTime;
        }
        return fullAt > now ? fullAt - now : TimeSpan.Zero;
    }

    private string DescribeDifference(World world) => string.Join('\n', PlayerInventory.AllItems.Zip(PlayerInventory.ReadItemAmounts(world.Store))
        .Where(pair => this[pair.First] != pair.Second)
        .Select(pair => $"{pair.First}: {this[pair.First]} in the ledger, {pair.Second} in the game")
        .Append($"hearts are full in: {GetTimeUntilHeartsFull(world, entries)} by the ledger, {GetTimeUntilHeartsFull(world)} in the game")
        .Concat(entries.TakeLast(6).Select(static entry => entry.ToString())));
}
