namespace Tarnvik.MainPage;

/// <summary>Tells the <see cref="Reminders"/> that are due while the garden is free, and has their switch in the options.</summary>
public sealed class ReminderBell(Page page) : Component
{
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
            if (!page.IsHome || page.Turns.IsRunning || Reminders.TakeDue() is not { } due) continue;
            World.Current.Sound.Play("notification", 0.7f);
            Toast.Show("panel_reminder", due.Title, due.Message, Shown);
            yield return Wait.Seconds(Shown);
        }
    }

    private static Image Row()
    {
        var icon = new Image("icon", Picture()) { Size = (52, 52), Offset = (0, -3) };
        var power = Skin.Switch("switch", Reminders.IsOn);
        power.Anchored(Anchor.Left, (14, -4));
        power.Changed.Add(isOn =>
        {
            Reminders.IsOn = isOn;
            icon.Show(Picture());
            World.Current.Sound.Play("toggle", 0.7f);
        });
        return new Image("Reminders", Skin.Row.Picture)
        {
            Size = (Element.Auto, 100),
            Children =
            [
                new Button("btn_reminders", Skin.RoundOrange)
                {
                    Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), Click = { power.Press }, Children = [icon],
                },
                new Label("یادآوری", Type.Name) { Anchor = Anchor.Right, Offset = (-112, -5) },
                power,
            ],
        };

        static string Picture() => Reminders.IsOn ? "notify_on" : "notify_off";
    }

    private sealed record BellSettings
    {
        private static readonly Tuned<BellSettings> settings = new("Reminders");

        public static BellSettings Current => settings.Value;

        public bool TestButton { get; init; }
    }
}
