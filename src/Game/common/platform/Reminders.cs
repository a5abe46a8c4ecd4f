namespace Tarnvik.Common;

/// <param name="Due">The time at which the reminder is due, in seconds on the <see cref="DeviceClock"/>.</param>
public sealed record Reminder(string Title, string Name, string Message, long Due);

/// <summary>Messages that appear on the main page at a set time. If the game is closed at that time, they appear after the next start.</summary>
public static class Reminders
{
    private const string ReminderListKey = "reminders", AreRemindersOffKey = "reminders_off";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The player's setting for reminders. While reminders are off, those that become due are deleted without being shown.</summary>
    public static bool AreRemindersOn
    {
        get => Storage.GetInt(AreRemindersOffKey) == 0;
        set
        {
            Storage.Set(AreRemindersOffKey, value ? 0 : 1);
            Save(PendingReminders);
        }
    }

    private static long? NextDueTime => PendingReminders.Min(static reminder => (long?)Math.Clamp(reminder.Due, 0, uint.MaxValue));

    private static Reminder[] PendingReminders => [
        .. (Json.Read(Storage.GetText(ReminderListKey, "[]"), CommonJsonContext.Default.ReminderArray) ?? []).OfType<Reminder>()];

    /// <param name="name">Identifies the reminder. An earlier reminder with the same name is replaced.</param>
    public static void Schedule(string title, string name, string message, int delaySeconds) =>
        Save([.. PendingReminders.Where(reminder => reminder.Name != name), new(title, name, message, DeviceClock.Now + delaySeconds)]);

    /// <summary>Removes the oldest reminder that is due, and returns it. Null if no reminder is due, or if reminders are off.</summary>
    public static Reminder? TakeDueReminder() => Storage.HasKey(ReminderListKey) ? TakeDueReminder(PendingReminders) : null;

    private static Reminder? TakeDueReminder(Reminder[] pendingReminders)
    {
        var due = pendingReminders.Where(static reminder => reminder.Due <= DeviceClock.Now).MinBy(static reminder => reminder.Due);
        if (due != null) Save([.. pendingReminders.Where(reminder => reminder != due)]);
        return AreRemindersOn ? due : null;
    }

    /// <summary>Makes the app window flash if the next reminder becomes due while the player is using another program.</summary>
    public static void ScheduleAppWindowFlash() =>
        World.Current.Platform.AppWindowFlashTime = AreRemindersOn && NextDueTime is { } next ? DateTime.UnixEpoch.AddSeconds(next) : null;

    private static void Save(Reminder[] pendingReminders)
    {
        if (pendingReminders.Length == 0) Storage.DeleteKey(ReminderListKey);
        else Storage.Set(ReminderListKey, Json.Write(pendingReminders, CommonJsonContext.Default.ReminderArray));
        Storage.TrySave();
        ScheduleAppWindowFlash();
    }
}
