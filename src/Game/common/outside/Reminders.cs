namespace Tarnvik.Common;

/// <param name="Due">On the device's clock.</param>
public sealed record Reminder(string Title, string Name, string Message, long Due);

/// <summary>
/// Words for later. A window in the background calls for the player when one is due, and the main page tells it.
/// A game that is closed can't call: it tells them after its next start.
/// </summary>
public static class Reminders
{
    private const string ListKey = "reminders", OffKey = "reminders_off";

    private static Store Store => World.Current.Store;

    /// <summary>The player's switch. What comes due while it is off passes in silence.</summary>
    public static bool IsOn
    {
        get => Store.Int(OffKey) == 0;
        set
        {
            Store.Set(OffKey, value ? 0 : 1);
            Save(Waiting);
        }
    }

    private static long? Next => Waiting.Min(static one => (long?)Math.Clamp(one.Due, 0, uint.MaxValue));

    private static Reminder[] Waiting => [.. (Json.Read(Store.Text(ListKey, "[]"), CommonJsonContext.Default.ReminderArray) ?? []).OfType<Reminder>()];

    /// <param name="name">It takes the place of an earlier one of this name.</param>
    public static void Schedule(string title, string name, string message, int delaySeconds) =>
        Save([.. Waiting.Where(one => one.Name != name), new(title, name, message, DeviceClock.Now + delaySeconds)]);

    /// <summary>The oldest that is due, once.</summary>
    public static Reminder? TakeDue() => Store.Has(ListKey) ? TakeDue(Waiting) : null;

    private static Reminder? TakeDue(Reminder[] waiting)
    {
        var due = waiting.Where(static one => one.Due <= DeviceClock.Now).MinBy(static one => one.Due);
        if (due != null) Save([.. waiting.Where(one => one != due)]);
        return IsOn ? due : null;
    }

    /// <summary>Tells the machine when to call for the player.</summary>
    public static void SetAlarm() => World.Current.Platform.ReminderTime = IsOn && Next is { } next ? DateTime.UnixEpoch.AddSeconds(next) : null;

    private static void Save(Reminder[] waiting)
    {
        if (waiting.Length == 0) Store.Delete(ListKey);
        else Store.Set(ListKey, Json.Write(waiting, CommonJsonContext.Default.ReminderArray));
        Store.TrySave();
        SetAlarm();
    }
}
