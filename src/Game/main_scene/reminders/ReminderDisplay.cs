using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>
/// Shows <see cref="Reminders"/> that are due, while the home tab is open and neither a window nor a lesson covers it. Also adds the switch for reminders to
/// the settings.
/// </summary>
public sealed class ReminderDisplay(MainPageController page) : Component
{
    private const float ReminderDisplaySeconds = 4;

    private bool CanShowReminder =>
        page.IsHomeViewFullyVisible && !page.LevelResultPresenter.AreResultsPending && !page.LessonSpotlight.IsLessonShown;

    public static void AddTo(MainPageController page)
    {
        page.Add(new ReminderDisplay(page));
        page.SettingsControls.AddSwitch(CreateReminderSwitch);
        if (BellSettings.Current.TestButton) page.SettingsControls.AddButton("btn_notify_test", Skin.GreyButton, "bell", "تست یادآوری", show_notify_qev);
    }

    protected override void OnStart()
    {
        Reminders.ScheduleAppWindowFlash();
        RunCoroutine(ShowDueReminders());
    }

    private static void show_notify_qev() => Reminders.Schedule("Test Name", "Test Title", "Test Label", 30);

    private IEnumerator ShowDueReminders()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (!CanShowReminder) continue;
            // Wait a moment longer, because a lesson may be about to appear. The reminder would cover the icon at which the lesson points.
            yield return Wait.Seconds(1);
            if (!CanShowReminder || Reminders.TakeDueReminder() is not { } dueReminder) continue;
            Audio.Play("notification");
            Toast.Show("panel_reminder", dueReminder.Title, dueReminder.Message, ReminderDisplaySeconds);
            yield return Wait.Seconds(ReminderDisplaySeconds);
        }
    }

    private static SettingsSwitchRow CreateReminderSwitch()
    {
        var row = new SettingsSwitchRow("Reminders", "یادآوری", Skin.RoundOrangeButton, "notify_on", "notify_off");
        row.ToggleSwitch.IsOn = Reminders.AreRemindersOn;
        row.ToggleSwitch.OnChanged.Add(static isOn =>
        {
            Reminders.AreRemindersOn = isOn;
            Audio.Play("toggle");
        });
        return row;
    }

    private sealed record BellSettings
    {
        private static readonly SettingsFile<BellSettings> settings = new("Reminders");

        public static BellSettings Current => settings.Value;

        public bool TestButton { get; init; }
    }
}
