namespace Tarnvik.Football;

/// <summary>The four slots together, and the chest that is given away every other day.</summary>
public static class sandoogh
{
    private const int FreeEverySeconds = 172_800;
    private const string FreeKey = "football_sandoogh_free";

    public static IEnumerable<ChestSlot> All => Enumerable.Range(1, 4).Select(static number => new ChestSlot(number));

    public static bool IsCounting => Any(SlotState.Counting);

    public static long SecondsToFree => SecondsTo(FreeKey, FreeEverySeconds);

    public static bool OffersFree => SecondsToFree == 0 && Any(SlotState.Empty);

    /// <summary>Something can be opened, started or taken.</summary>
    public static bool NeedsPlayer => Any(SlotState.Open) || Any(SlotState.Locked) && !IsCounting || OffersFree;

    public static bool TryPut(SandooghKind kind)
    {
        if (!Any(SlotState.Empty)) return false;
        All.First(static slot => slot.State == SlotState.Empty).Put(kind);
        return true;
    }

    public static void free_sandoogh_in_shop()
    {
        if (!OffersFree) return;
        using var _ = World.Current.Store.Batch();
        DeviceClock.Note(FreeKey, DeviceClock.Now + FreeEverySeconds);
        show_notify_free_sandoogh();
        TryPut(SandooghKind.etaye_sandoogh_free);
    }

    /// <summary>Until a noted moment. After a clock was put back the wait is its whole length at most, and runs down from there.</summary>
    internal static long SecondsTo(string key, long length)
    {
        var left = DeviceClock.Noted(key) - DeviceClock.Now;
        if (left > length) DeviceClock.Note(key, DeviceClock.Now + length);
        return Math.Clamp(left, 0, length);
    }

    private static void show_notify_free_sandoogh() =>
        Reminders.Schedule("ترنویک 2018", "Tarnvik2018", "صندوق رایگان در دسترس است", FreeEverySeconds);

    private static bool Any(SlotState state) => All.Any(slot => slot.State == state);
}
