using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What a report is about.</summary>
/// <param name="payam">The message, or the word for a player or a group.</param>
public sealed record ReportTarget(string Code, string Name, string payam = "User")
{
    public static readonly ReportTarget Group = new("-", "-", "Group");
}

/// <summary>The small window that opens from a player's row or message: their profile, a report, and for an admin their removal.</summary>
public sealed class PlayerMenu(Page page, Action<PlayerInfo> showProfile)
{
    private const string ReportedKey = "code_user_Reported";

    /// <summary>Can't stand in a code, as it separates the fields of what the server sends.</summary>
    private const char Separator = ';';

    private readonly HashSet<string> hiddenCodes = [.. World.Current.Store.Text(ReportedKey).Split(Separator)];

    /// <summary>The server has taken a report on a player or a message.</summary>
    public Signal PlayerReported { get; } = new();

    /// <summary>Their messages aren't shown.</summary>
    public bool IsHidden(string code) => hiddenCodes.Contains(code);

    /// <param name="kick">Asks whether to remove them from the group; null where that can't be done.</param>
    /// <param name="show">Opens the profile, where the list has a way of its own to that.</param>
    public void Open(PlayerInfo who, Action? kick = null, Action<PlayerInfo>? show = null) => Open(
        new ReportTarget(who.Code, who.Name),
        new Button("btn_Profile", Skin.BlueButton, "پروفایل") { Clicked = { () => (show ?? showProfile)(who) } }, kick);

    public void OpenForMessage(ReportTarget message, Action? kick) => Open(message, profile: null, kick);

    public void start_Post_Report(ReportTarget target, Button? control, Action? taken = null) => page.Server.SendRequest(new(Endpoints.addReport,
        ("code_user_Reported", target.Code), ("name_user_Reported", target.Name), ("payam", target.payam),
        ("code_user_Reporter", Player.Code), ("name_user_Reporter", Player.Name))
    {
        ButtonToDisable = control,
        Answered = _ =>
        {
            if (control.Exists()) control.Interactable = false;
            taken?.Invoke();
            var outcome = target == ReportTarget.Group ? "ممنون که خبر دادی." : "پیامهای این بازیکن برایت پنهان شد.";
            page.Windows.OpenOnce(Panels.MessageWindow("Panel_Report_done_msg", "گزارشت رسید", outcome));
            // A report on the group must not bring back the messages of who was reported before.
            if (target == ReportTarget.Group) return;
            hiddenCodes.Add(target.Code);
            World.Current.Store.Set(ReportedKey, string.Join(Separator, hiddenCodes.Where(static code => code.Length > 0)));
            World.Current.Store.TrySave();
            PlayerReported.Raise();
        },
    });

    private void Open(ReportTarget target, Button? profile, Action? kick)
    {
        var isOther = target.Code != Player.Code;
        // Who presses the row again must not report by that.
        var report = isOther ? new Button("btn_Report_send", Skin.RedButton, profile == null ? "گزارش پیام" : "گزارش") { IsSwitch = true } : null;
        var shoot = isOther && kick != null ? new Button("btn_shoot", Skin.OrangeButton, "اخراج از گروه") { Clicked = { kick } } : null;
        Button[] buttons = [.. new[] { profile, report, shoot }.OfType<Button>()];
        var name = UntrustedText.Line("txt_Member_Panel_3btn", target.Name, TextStyles.Heading with { Size = 40 }, 420);
        var window = Panels.Window("Panel_user_3btn", "بازیکن", (540, 210 + 96 * buttons.Length),
            new Column("choices") { Anchor = Anchor.Stretch, Margin = new(0, 70, 0, 40), Gap = 12, Children = [name, .. buttons] });
        window.ClickedOutside = window.Close;
        foreach (var button in buttons)
        {
            button.Size = (360, 84);
            button.Clicked.Add(button == report ? () => start_Post_Report(target, button, window.Close) : window.Close);
        }
        page.Windows.OpenOnce(window);
    }
}
