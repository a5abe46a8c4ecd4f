namespace Tarnvik.Game.Tests.SimulatedDays;

/// <summary>Reads the number of coins, stars, tickets and boosters that the player owns. Hearts aren't included.</summary>
internal static class PlayerInventory
{
    public const string CoinsItem = "coins", StarsItem = "stars", TicketsItem = "tickets";

    public static readonly string[] AllItems = [CoinsItem, StarsItem, TicketsItem, .. Boosters.AllBoosters.Select(static booster => booster.Kind.ToString())];

    /// <summary>Returns the amounts in the order of <see cref="AllItems"/>, without gifts that the player hasn't seen yet.</summary>
    public static int[] ReadItemAmounts(KeyValueStorage storage)
    {
        var unshownGifts = Json.Read(storage.GetText("gifts_untold", "[]"), TestJsonContext.Default.GiftArray)!;
        string[] giftLines = [.. unshownGifts.SelectMany(static gift => gift.Lines).Select(static line => line.Text)];
        return
        [
            storage.GetInt("coinNumber") - unshownGifts.Sum(static gift => gift.Coins),
            Enumerable.Range(1, Main_marhaleHA.MaxValidLevel).Sum(level => storage.GetInt(Player.GetLevelStarsKey(level))),
            storage.GetInt("ticket_offline"),
            .. Boosters.AllBoosters.Select(booster => storage.GetInt(booster.Kind.ToString()) - CountBoosterInGift(giftLines, booster)),
        ];
    }

    public static int CountBoosterInGift(string[] giftLines, Booster booster) =>
        giftLines.Where(line => line.StartsWith(booster.Name + " ×", StringComparison.Ordinal)).Sum(static line => line[^1] - '0');
}

/// <summary>One change to the player's possessions, such as a purchase. The game must save the change either completely or not at all.</summary>
internal sealed record InventoryLedgerEntry(string Reason, params (string ItemName, int Amount)[] Changes)
{
    public int HeartChange { get; init; }

    /// <summary>Identifies an event that may happen only once, such as the prize of one tournament. Null if the event can be repeated.</summary>
    public string? OneTimeEventKey { get; init; }

    /// <summary>True if a crash may delay this reward until the player next opens the map. This can happen to coins from the puzzles.</summary>
    public bool CanRewardBeDelayedByCrash { get; init; }

    public DateTime RecordedAt { get; init; }

    public int GetItemChange(string itemName) => Changes.Where(line => line.ItemName == itemName).Sum(static line => line.Amount);

    public override string ToString() => $"{RecordedAt:dd HH:mm:ss} {Reason} {OneTimeEventKey} {string.Join(' ', Changes)} hearts {HeartChange}";
}

/// <summary>Records what a simulated player earns and spends, as shown on the screen. The totals must match the saved game.</summary>
internal sealed class InventoryLedger
{
    private static readonly TimeSpan HeartRefillTime = TimeSpan.FromMinutes(20);

    /// <summary>
    /// The largest allowed difference between the heart refill times in the ledger and in the game. The ledger records each change slightly late.
    /// </summary>
    private static readonly TimeSpan HeartRefillTimeTolerance = TimeSpan.FromSeconds(20);

    private List<InventoryLedgerEntry> entries = [];
    private InventoryLedgerEntry? rewardDelayedByCrash;

    public IReadOnlyList<InventoryLedgerEntry> Entries => entries;

    public int this[string itemName] => entries.Sum(entry => entry.GetItemChange(itemName));

    public string CoinTotalsByReasonText => string.Join(", ", entries.Where(static entry => entry.GetItemChange(PlayerInventory.CoinsItem) != 0)
        .GroupBy(static entry => entry.Reason.StartsWith("level ", StringComparison.Ordinal) ? "wins" : entry.Reason,
            static (reason, reasonEntries) => $"{reasonEntries.Sum(static entry => entry.GetItemChange(PlayerInventory.CoinsItem))} {reason}"));

    public bool HasRecordedEvent(string eventKey) => entries.Exists(entry => entry.OneTimeEventKey == eventKey);

    public void AddEntry(InventoryLedgerEntry entry)
    {
        Assert.False(entry.OneTimeEventKey != null && HasRecordedEvent(entry.OneTimeEventKey), $"the player received this reward twice: {entry}");
        entries.Add(entry);
    }

    public void AssertTotalsMatchGame(World world) => Assert.True(KeepFirstEntriesIfTheyMatchGame(world, entries.Count), DescribeDifferenceFromGame(world));

    /// <summary>
    /// Removes the entries whose changes weren't saved. A simulated crash only stops the saving: the game and this ledger continue until the restart.
    /// </summary>
    /// <param name="savedEntryCount">The number of entries at the moment of the crash. The saved game must contain all of them.</param>
    public void RemoveUnsavedEntries(World world, int savedEntryCount)
    {
        // Keep as few entries as possible. The player may receive a lost reward again, and its old entry would make the new one look like a duplicate.
        for (var count = savedEntryCount; count <= entries.Count; count++)
        {
            if (KeepFirstEntriesIfTheyMatchGame(world, count)) return;
        }
        Assert.Fail($"the game was killed before the last {entries.Count - savedEntryCount} entries were saved: {DescribeDifferenceFromGame(world)}");
    }

    /// <summary>After an error, adds entries that make the ledger match the game again, so that the next check only finds new errors.</summary>
    public void AddCorrectionEntries(World world)
    {
        var now = world.Clock.LocalTime;
        var itemChanges = PlayerInventory.AllItems.Zip(
            PlayerInventory.ReadItemAmounts(world.Storage), (itemName, amountInGame) => (itemName, amountInGame - this[itemName]));
        entries.Add(new("faults", [.. itemChanges]) { HeartChange = 15, RecordedAt = now });
        entries.Add(new("faults") { HeartChange = -5, RecordedAt = now + GetTimeUntilHeartsFull(world) - 5 * HeartRefillTime });
    }

    /// <summary>
    /// Keeps only the first <paramref name="count"/> entries if their totals match the player's coins, hearts and items in the game. Otherwise, changes nothing
    /// and returns false.
    /// </summary>
    private bool KeepFirstEntriesIfTheyMatchGame(World world, int count)
    {
        var keptEntries = entries[..count];
        if (!DoEntriesMatchGame(world, keptEntries))
        {
            if (rewardDelayedByCrash == null || !DoEntriesMatchGame(world, keptEntries = [.. keptEntries, rewardDelayedByCrash])) return false;
            rewardDelayedByCrash = null;
        }
        if (entries.ElementAtOrDefault(count) is { CanRewardBeDelayedByCrash: true } firstRemovedEntry) rewardDelayedByCrash = firstRemovedEntry;
        entries = keptEntries;
        return true;
    }

    private static bool DoEntriesMatchGame(World world, List<InventoryLedgerEntry> keptEntries)
    {
        return PlayerInventory.AllItems.Select(itemName => keptEntries.Sum(entry => entry.GetItemChange(itemName)))
            .SequenceEqual(PlayerInventory.ReadItemAmounts(world.Storage))
            && (GetTimeUntilHeartsFull(world) - GetTimeUntilHeartsFull(world, keptEntries)).Duration() <= HeartRefillTimeTolerance;
    }

    /// <summary>Combines the number of hearts and the refill timer in a single value: the time until the player has all five hearts again.</summary>
    private static TimeSpan GetTimeUntilHeartsFull(World world) =>
        world.RunAsCurrentWorld(static () => Hearts.AreHeartsFull
            ? TimeSpan.Zero
            : TimeSpan.FromSeconds(Hearts.SecondsToNextHeart) + (4 - Hearts.Count) * HeartRefillTime);

    private static TimeSpan GetTimeUntilHeartsFull(World world, List<InventoryLedgerEntry> entries)
    {
        var (fullAt, now) = (DateTime.MinValue, world.Clock.LocalTime);
        foreach (var entry in entries.Where(static entry => entry.HeartChange != 0))
        {
            fullAt = (fullAt > entry.RecordedAt ? fullAt : entry.RecordedAt) - entry.HeartChange * HeartRefillTime;
        }
        return fullAt > now ? fullAt - now : TimeSpan.Zero;
    }

    private string DescribeDifferenceFromGame(World world) => string.Join('\n', PlayerInventory.AllItems.Zip(PlayerInventory.ReadItemAmounts(world.Storage))
        .Where(pair => this[pair.First] != pair.Second)
        .Select(pair => $"{pair.First}: {this[pair.First]} in the ledger, {pair.Second} in the game")
        .Append($"hearts are full in: {GetTimeUntilHeartsFull(world, entries)} by the ledger, {GetTimeUntilHeartsFull(world)} in the game")
        .Concat(entries.TakeLast(6).Select(static entry => entry.ToString())));
}
