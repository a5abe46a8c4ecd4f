using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// The inbox for hearts from friends and chests. Each slot has two store keys: one for the name of the giver, which stays after the
/// heart has been taken, and one that tells whether the slot is full.
/// </summary>
public static class HeartSlots
{
    public const int Count = 10;

    private const string Free = "---", CountKey = "tedad_heart_in_inbox1";

    /// <summary>Store key for the givers of hearts that didn't fit into the inbox. Each is followed by a separator, which no name contains.</summary>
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

    public static void Clear()
    {
        for (var slot = 1; slot <= Count; slot++)
        {
            Store.Set(GiverKey(slot), Free);
            Store.Set(Key(slot), Free);
        }
    }

    /// <summary>Puts a heart into the first free slot. Returns false if all slots are full.</summary>
    public static bool save_heart_in_myGame_sandoogh(string giver)
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(static one => !IsFull(one));
        if (slot == 0) return false;
        Store.Set(GiverKey(slot), giver);
        Store.Set(Key(slot), slot.ToString(CultureInfo.InvariantCulture));
        Store.Set(CountKey, FilledCount);
        return true;
    }

    /// <summary>Puts hearts from a chest into free slots and returns how many fitted.</summary>
    public static int StageLevelChestHearts91(int count, string chest) =>
        Enumerable.Range(0, count).Count(_ => save_heart_in_myGame_sandoogh(chest));

    /// <summary>Adds a heart from a friend. If all slots are full, the heart waits until one becomes free.</summary>
    public static void save_heart_in_myGame(string giver)
    {
        if (!save_heart_in_myGame_sandoogh(giver)) Store.Set(WaitingKey, Store.Text(WaitingKey) + giver + Separator);
    }

    /// <summary>Takes the first heart from the inbox and adds it to the player's hearts.</summary>
    public static void use_ghalb_inbox()
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(IsFull);
        if (slot > 0) TryUse(slot);
    }

    /// <summary>Takes the heart from one slot and adds it to the player's hearts. Returns false if these are full or the slot is empty.</summary>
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

    public static bool IsFull(int slot) => Store.Text(Key(slot), Free) != Free;

    public static string GiverOf(int slot) => Store.Text(GiverKey(slot));

    private static string GiverKey(int slot) => string.Create(CultureInfo.InvariantCulture, $"heart{slot}");
    private static string Key(int slot) => keys[slot - 1];
}
