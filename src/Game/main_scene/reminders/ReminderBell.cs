/*
 * Polls for due reminders in a coroutine that starts with the component, and shows them one at a
 * time as toasts with a sound. AddTo is the way in: it puts the component on the page and adds the
 * switch, which reads and writes Reminders.IsOn, to the options.
 */
using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Tells the <see cref="Reminders"/> that are due while the garden is free, and has their switch in the options.</summary>
public sealed class ReminderBell(Page page) : Component
{
    /// <summary>
    /// Serves both the toast and the pause after it, so two toasts are at least 4 + 2 = 6 seconds
    /// apart.
    /// </summary>
    private const float Shown = 4;

    public static void AddTo(Page page)
    {
        page.Add(new ReminderBell(page));
        page.Options.AddSwitch(Row);
        if (BellSettings.Current.TestButton) page.Options.AddButton("btn_notify_test", Skin.Grey, "bell", "تست یادآوری", show_notify_qev);
    }

    protected override void OnStart()
    {
        Reminders.SetAlarm();
        Run(Watch());
    }

    private static void show_notify_qev() => Reminders.Schedule("Test Name", "Test Title", "Test Label", 30);

    private IEnumerator Watch()
    {
        while (true)
        {
            yield return Wait.Seconds(2);
            // TakeDue comes last, so that no reminder is taken while the page can't show it.
            if (!page.IsHome || page.Turns.IsRunning || Reminders.TakeDue() is not { } due) continue;
            Audio.Play("notification");
            Toast.Show("panel_reminder", due.Title, due.Message, Shown);
            yield return Wait.Seconds(Shown);
        }
    }

    private static SwitchRow Row()
    {
        var row = new SwitchRow("Reminders", "یادآوری", Skin.RoundOrange, "notify_on", "notify_off");
        row.Power.IsOn = Reminders.IsOn;
        // Added after IsOn is set, so that filling in the current state can't play the sound.
        row.Power.Changed.Add(static isOn =>
        {
            Reminders.IsOn = isOn;
            Audio.Play("toggle");
        });
        return row;
    }

    private sealed record BellSettings
    {
        private static readonly Tuned<BellSettings> settings = new("Reminders");

        public static BellSettings Current => settings.Value;

        public bool TestButton { get; init; }
    }
}
