using System.Globalization;

namespace Tarnvik.Common;

/// <summary>The inbox for hearts from friends and chests. A slot keeps the giver's name even after its heart has been taken.</summary>
public static class ReceivedHeartSlots
{
    public const int Count = 10;

    private const string EmptySlotValue = "---", FilledSlotCountKey = "tedad_heart_in_inbox1";

    /// <summary>The storage key for the names of friends whose hearts didn't fit into the inbox. A separator follows each name.</summary>
    private const string QueuedHeartGiversKey = "heart_waiting";
    private const char GiverNameSeparator = '~';

    private static readonly string[] slotKeys = [.. Enumerable.Range(1, Count).Select(static slot => $"heart_id{slot}")];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static int FilledSlotCount
    {
        get
        {
            var filledSlots = 0;
            for (var slot = 1; slot <= Count; slot++) filledSlots += IsSlotFilled(slot) ? 1 : 0;
            return filledSlots;
        }
    }

    public static void Clear()
    {
        for (var slot = 1; slot <= Count; slot++)
        {
            Storage.Set(GetGiverNameKey(slot), EmptySlotValue);
            Storage.Set(GetSlotKey(slot), EmptySlotValue);
        }
    }

    /// <summary>Puts a heart into the first free slot of the inbox. Returns false if all slots are full.</summary>
    public static bool save_heart_in_myGame_sandoogh(string giver)
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(static candidate => !IsSlotFilled(candidate));
        if (slot == 0) return false;
        Storage.Set(GetGiverNameKey(slot), giver);
        Storage.Set(GetSlotKey(slot), slot.ToString(CultureInfo.InvariantCulture));
        Storage.Set(FilledSlotCountKey, FilledSlotCount);
        return true;
    }

    /// <summary>Puts hearts from a chest into free slots of the inbox. Returns the number of hearts that fitted.</summary>
    public static int StageLevelChestHearts91(int count, string chest) =>
        Enumerable.Range(0, count).Count(_ => save_heart_in_myGame_sandoogh(chest));

    /// <summary>Adds a friend's heart to the inbox. If the inbox is full, the heart waits until a slot becomes free.</summary>
    public static void save_heart_in_myGame(string giver)
    {
        if (!save_heart_in_myGame_sandoogh(giver))
            Storage.Set(QueuedHeartGiversKey, Storage.GetText(QueuedHeartGiversKey) + giver + GiverNameSeparator);
    }

    /// <summary>Moves the first heart from the inbox to the player's hearts, unless these are full.</summary>
    public static void use_ghalb_inbox()
    {
        var slot = Enumerable.Range(1, Count).FirstOrDefault(IsSlotFilled);
        if (slot > 0) TryTakeHeart(slot);
    }

    /// <summary>Moves a heart from an inbox slot to the player's hearts. Returns false if the slot is empty or the hearts are full.</summary>
    public static bool TryTakeHeart(int slot)
    {
        if (Hearts.AreHeartsFull || !IsSlotFilled(slot)) return false;
        using var _ = Storage.BeginBatch();
        Storage.Set(GetSlotKey(slot), EmptySlotValue);
        if (Storage.GetText(QueuedHeartGiversKey).Split(GiverNameSeparator, 2) is [var nextGiver, var otherGivers]
            && save_heart_in_myGame_sandoogh(nextGiver))
        {
            Storage.Set(QueuedHeartGiversKey, otherGivers);
        }
        Storage.Set(FilledSlotCountKey, FilledSlotCount);
        Hearts.Add();
        return true;
    }

    public static bool IsSlotFilled(int slot) => Storage.GetText(GetSlotKey(slot), EmptySlotValue) != EmptySlotValue;

    public static string GetGiverName(int slot) => Storage.GetText(GetGiverNameKey(slot));

    private static string GetGiverNameKey(int slot) => string.Create(CultureInfo.InvariantCulture, $"heart{slot}");
    private static string GetSlotKey(int slot) => slotKeys[slot - 1];
}
