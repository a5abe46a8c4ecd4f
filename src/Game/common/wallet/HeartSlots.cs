using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// The hearts that wait for the player: presents of friends and finds in chests, ten at most. The name of a giver stays
/// when the heart is taken; only the second key tells whether a place is full.
/// </summary>
public static class HeartSlots
{
    public const int Count = 10;

    private const string Free = "---";

    private static Store Store => World.Current.Store;

    public static int Full => Enumerable.Range(1, Count).Count(IsFull);

    /// <summary>Puts a heart into the first free place; false when there is none.</summary>
    public static bool TryPut(string giver)
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(static one => !IsFull(one));
        if (slot == 0) return false;
        Store.Set(GiverKey(slot), giver);
        Store.Set(Key(slot), slot.ToString(CultureInfo.InvariantCulture));
        return true;
    }

    /// <summary>Takes the first heart; false when none waits.</summary>
    public static bool TryTake()
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(IsFull);
        if (slot == 0) return false;
        Store.Set(Key(slot), Free);
        return true;
    }

    /// <summary>A place that was never used is free.</summary>
    public static bool IsFull(int slot) => Store.Text(Key(slot), Free) != Free;

    public static string GiverOf(int slot) => Store.Text(GiverKey(slot));

    private static string GiverKey(int slot) => string.Create(CultureInfo.InvariantCulture, $"heart{slot}");
    private static string Key(int slot) => string.Create(CultureInfo.InvariantCulture, $"heart_id{slot}");
}
