namespace Tarnvik.Football;

/// <summary>Manages the football chests: four slots for won and free chests, and a free chest every two days.</summary>
public static class sandoogh
{
    private const int FreeChestIntervalSeconds = 172_800;
    private const string NextFreeChestKey = "football_sandoogh_free";

    public static IEnumerable<ChestSlot> ChestSlots => Enumerable.Range(1, 4).Select(static number => new ChestSlot(number));

    public static bool IsChestCountdownRunning => HasSlotInState(ChestSlotState.Counting);

    public static long SecondsToFreeChest => CalculateSecondsUntil(NextFreeChestKey, FreeChestIntervalSeconds);

    public static bool CanTakeFreeChest => SecondsToFreeChest == 0 && HasSlotInState(ChestSlotState.Empty);

    public static bool HasAvailableChestAction =>
        HasSlotInState(ChestSlotState.Open) || HasSlotInState(ChestSlotState.Locked) && !IsChestCountdownRunning || CanTakeFreeChest;

    public static bool TryAddChest(FootballChestKind kind)
    {
        if (!HasSlotInState(ChestSlotState.Empty)) return false;
        ChestSlots.First(static slot => slot.State == ChestSlotState.Empty).StoreChest(kind);
        return true;
    }

    public static void free_sandoogh_in_shop()
    {
        if (!CanTakeFreeChest) return;
        using var _ = World.Current.Storage.BeginBatch();
        DeviceClock.StoreTime(NextFreeChestKey, DeviceClock.Now + FreeChestIntervalSeconds);
        show_notify_free_sandoogh();
        TryAddChest(FootballChestKind.etaye_sandoogh_free);
    }

    /// <summary>
    /// Returns the seconds until a stored time. If the device's clock was set back, the wait could become too long, so <paramref name="maxSeconds"/> limits it.
    /// </summary>
    internal static long CalculateSecondsUntil(string timeKey, long maxSeconds)
    {
        var left = DeviceClock.ReadStoredTime(timeKey) - DeviceClock.Now;
        if (left > maxSeconds) DeviceClock.StoreTime(timeKey, DeviceClock.Now + maxSeconds);
        return Math.Clamp(left, 0, maxSeconds);
    }

    private static void show_notify_free_sandoogh() =>
        Reminders.Schedule("ترنویک 2018", "Tarnvik2018", "صندوق رایگان در دسترس است", FreeChestIntervalSeconds);

    private static bool HasSlotInState(ChestSlotState state) => ChestSlots.Any(slot => slot.State == state);
}
