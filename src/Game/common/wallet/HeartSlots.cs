using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// The hearts that wait for the player: presents of friends and finds in chests, ten at most. The name of a giver stays
/// when the heart is taken; only the second key tells whether a place is full.
/// </summary>
public static class HeartSlots
{
    public const int Count = 10;

    private const string Free = "---", CountKey = "tedad_heart_in_inbox1";

    /// <summary>The givers of hearts that have found no place, each ended by a sign that no name holds.</summary>
    private const string WaitingKey = "heart_waiting";
    private const char Separator = '~';

    private static readonly string[] keys = [.. Enumerable.Range(1, Count).Select(static slot => $"heart_id{slot}")];

    private static Store Store => World.Current.Store;

    public static int FilledCount
    {
        get
        {
            var full = 0;
            for (var slot = 1; slot <= Count; slot++) full += IsFull(slot) ? 1 : 0;
            return full;
        }
    }

    /// <summary>For a new player.</summary>
    public static void Clear()
    {
        for (var slot = 1; slot <= Count; slot++)
        {
            Store.Set(GiverKey(slot), Free);
            Store.Set(Key(slot), Free);
        }
    }

    /// <summary>Puts a heart into the first free place; false when there is none.</summary>
    public static bool save_heart_in_myGame_sandoogh(string giver)
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(static one => !IsFull(one));
        if (slot == 0) return false;
        Store.Set(GiverKey(slot), giver);
        Store.Set(Key(slot), slot.ToString(CultureInfo.InvariantCulture));
        Store.Set(CountKey, FilledCount);
        return true;
    }

    /// <summary>Puts in as many of a chest's hearts as there is room for, and says how many that were.</summary>
    public static int StageLevelChestHearts91(int count, string chest) =>
        Enumerable.Range(0, count).Count(_ => save_heart_in_myGame_sandoogh(chest));

    /// <summary>A friend's heart is never dropped: without a free place it waits for the next.</summary>
    public static void save_heart_in_myGame(string giver)
    {
        if (!save_heart_in_myGame_sandoogh(giver)) Store.Set(WaitingKey, Store.Text(WaitingKey) + giver + Separator);
    }

    /// <summary>Makes the first waiting heart one of the player's.</summary>
    public static void use_ghalb_inbox()
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(IsFull);
        if (slot > 0) TryUse(slot);
    }

    /// <summary>The same for the heart of one place. False for who has all their hearts: it stays here.</summary>
    public static bool TryUse(int slot)
    {
        if (Hearts.IsFull || !IsFull(slot)) return false;
        using var _ = Store.Batch();
        Store.Set(Key(slot), Free);
        if (Store.Text(WaitingKey).Split(Separator, 2) is [var next, var rest] && save_heart_in_myGame_sandoogh(next))
        {
            Store.Set(WaitingKey, rest);
        }
        Store.Set(CountKey, FilledCount);
        Hearts.Add();
        return true;
    }

    /// <summary>A place that was never used is free.</summary>
    public static bool IsFull(int slot) => Store.Text(Key(slot), Free) != Free;

    public static string GiverOf(int slot) => Store.Text(GiverKey(slot));

    private static string GiverKey(int slot) => string.Create(CultureInfo.InvariantCulture, $"heart{slot}");
    private static string Key(int slot) => keys[slot - 1];
}
