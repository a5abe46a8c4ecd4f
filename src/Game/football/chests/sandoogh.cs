namespace Tarnvik.Football;

/// <summary>The four slots together, and the chest that is given away every other day.</summary>
public static class sandoogh
{
    private const int FreeChestIntervalSeconds = 172_800;
    private const string NextFreeChestKey = "football_sandoogh_free";

    public static IEnumerable<ChestSlot> Slots => Enumerable.Range(1, 4).Select(static number => new ChestSlot(number));

    public static bool IsCountdownRunning => HasSlotIn(ChestSlotState.Counting);

    public static long SecondsToFreeChest => SecondsUntil(NextFreeChestKey, FreeChestIntervalSeconds);

    public static bool CanTakeFreeChest => SecondsToFreeChest == 0 && HasSlotIn(ChestSlotState.Empty);

    /// <summary>Something can be opened, started or taken.</summary>
    public static bool NeedsAttention => HasSlotIn(ChestSlotState.Open) || HasSlotIn(ChestSlotState.Locked) && !IsCountdownRunning || CanTakeFreeChest;

    public static bool TryAddChest(FootballChestKind kind)
    {
        if (!HasSlotIn(ChestSlotState.Empty)) return false;
        Slots.First(static slot => slot.State == ChestSlotState.Empty).SetChest(kind);
        return true;
    }

    public static void free_sandoogh_in_shop()
    {
        if (!CanTakeFreeChest) return;
        using var _ = World.Current.Store.Batch();
        DeviceClock.StoreTime(NextFreeChestKey, DeviceClock.Now + FreeChestIntervalSeconds);
        show_notify_free_sandoogh();
        TryAddChest(FootballChestKind.etaye_sandoogh_free);
    }

    /// <summary>Until a noted moment. After a clock was put back the wait is its whole length at most, and runs down from there.</summary>
    internal static long SecondsUntil(string key, long length)
    {
        var left = DeviceClock.ReadStoredTime(key) - DeviceClock.Now;
        if (left > length) DeviceClock.StoreTime(key, DeviceClock.Now + length);
        return Math.Clamp(left, 0, length);
    }

    private static void show_notify_free_sandoogh() =>
        Reminders.Schedule("ترنویک 2018", "Tarnvik2018", "صندوق رایگان در دسترس است", FreeChestIntervalSeconds);

    private static bool HasSlotIn(ChestSlotState state) => Slots.Any(slot => slot.State == state);
}
