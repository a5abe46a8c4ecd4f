namespace Tarnvik.Common;

/// <param name="Due">The time at which the reminder is due, in seconds on the <see cref="DeviceClock"/>.</param>
public sealed record Reminder(string Title, string Name, string Message, long Due);

/// <summary>
/// Messages that are shown on the main page at a later time. If one becomes due while the app window is in the background, the window
/// flashes. If the game is closed, the message is shown after the next start.
/// </summary>
public static class Reminders
{
    private const string ListKey = "reminders", OffKey = "reminders_off";

    private static Store Store => World.Current.Store;

    /// <summary>The player's setting. Reminders that become due while it is off are dropped.</summary>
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

    /// <param name="name">Replaces an earlier reminder with the same name.</param>
    public static void Schedule(string title, string name, string message, int delaySeconds) =>
        Save([.. Waiting.Where(one => one.Name != name), new(title, name, message, DeviceClock.Now + delaySeconds)]);

    /// <summary>Removes the oldest reminder that is due and returns it. Null if there is none, or if reminders are off.</summary>
    public static Reminder? TakeDue() => Store.Has(ListKey) ? TakeDue(Waiting) : null;

    private static Reminder? TakeDue(Reminder[] waiting)
    {
        var due = waiting.Where(static one => one.Due <= DeviceClock.Now).MinBy(static one => one.Due);
        if (due != null) Save([.. waiting.Where(one => one != due)]);
        return IsOn ? due : null;
    }

    /// <summary>Sets the time at which the app window asks for the player's attention.</summary>
    public static void SetAlarm() => World.Current.Platform.ReminderTime = IsOn && Next is { } next ? DateTime.UnixEpoch.AddSeconds(next) : null;

    private static void Save(Reminder[] waiting)
    {
        if (waiting.Length == 0) Store.Delete(ListKey);
        else Store.Set(ListKey, Json.Write(waiting, CommonJsonContext.Default.ReminderArray));
        Store.TrySave();
        SetAlarm();
    }
}
