using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Tells the <see cref="Reminders"/> that are due while the garden is free, and has their switch in the options.</summary>
public sealed class ReminderDisplay(Page page) : Component
{
    private const float ToastSeconds = 4;

    public static void AddTo(Page page)
    {
        page.Add(new ReminderDisplay(page));
        page.Options.AddSwitch(CreateSwitchRow);
        if (BellSettings.Current.TestButton) page.Options.AddButton("btn_notify_test", Skin.GreyButton, "bell", "تست یادآوری", show_notify_qev);
    }

    protected override void OnStart()
    {
        Reminders.SetAlarm();
        RunCoroutine(ShowDueReminders());
    }

    private static void show_notify_qev() => Reminders.Schedule("Test Name", "Test Title", "Test Label", 30);

    private IEnumerator ShowDueReminders()
    {
        while (true)
        {
            yield return Wait.Seconds(2);
            if (!page.IsHomeUncovered || page.Results.IsRunning || Reminders.TakeDue() is not { } due) continue;
            Audio.Play("notification");
            Toast.Show("panel_reminder", due.Title, due.Message, ToastSeconds);
            yield return Wait.Seconds(ToastSeconds);
        }
    }

    private static SwitchRow CreateSwitchRow()
    {
        var row = new SwitchRow("Reminders", "یادآوری", Skin.RoundOrangeButton, "notify_on", "notify_off");
        row.Switch.IsOn = Reminders.IsOn;
        row.Switch.Changed.Add(static isOn =>
        {
            Reminders.IsOn = isOn;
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
