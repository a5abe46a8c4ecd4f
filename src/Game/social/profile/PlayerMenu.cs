using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player, message or group that is being reported to the server as offensive.</summary>
/// <param name="payam">The text of the reported message. "User" or "Group" if the report isn't about a message.</param>
public sealed record ReportTarget(string Code, string Name, string payam = "User")
{
    public static readonly ReportTarget OwnGroupTarget = new("-", "-", "Group");
}

/// <summary>Opens a small window with actions for a player: show their profile, report them or, for a group's admin, remove them from the group.</summary>
public sealed class PlayerMenu(MainPageController page, Action<PlayerInfo> showProfile)
{
    private const string ReportedPlayerCodesKey = "code_user_Reported";

    /// <summary>Separates the stored player codes. No code contains this character, because the server also uses it as a separator.</summary>
    private const char PlayerCodeSeparator = ';';

    private readonly HashSet<string> reportedPlayerCodes = [.. World.Current.Storage.GetText(ReportedPlayerCodesKey).Split(PlayerCodeSeparator)];

    /// <summary>Raised when the server has received a report about a player or a message.</summary>
    public Signal PlayerReported { get; } = new();

    /// <summary>Returns true if the player has reported this person. The chat then hides this person's messages.</summary>
    public bool IsPlayerReported(string playerCode) => reportedPlayerCodes.Contains(playerCode);

    /// <param name="onKick">Called when the admin presses the button that removes this player from the group. If null, the menu doesn't have this
    /// button.</param>
    /// <param name="openProfile">Opens the player's profile. If null, the function from the constructor is used.</param>
    public void Open(PlayerInfo player, Action? onKick = null, Action<PlayerInfo>? openProfile = null) => Open(
        new ReportTarget(player.Code, player.Name),
        new Button("btn_Profile", Skin.BlueButton, "پروفایل") { OnClicked = { () => (openProfile ?? showProfile)(player) } }, onKick);

    public void OpenForChatMessage(ReportTarget reportTarget, Action? onKick) => Open(reportTarget, profileButton: null, onKick);

    public void start_Post_Report(ReportTarget target, Button? reportButton, Action? onReported = null) =>
        page.ServerClient.SendRequest(new(Endpoints.addReport,
        ("code_user_Reported", target.Code), ("name_user_Reported", target.Name), ("payam", target.payam),
        ("code_user_Reporter", Player.Id), ("name_user_Reporter", Player.Name))
        {
            ButtonToDisable = reportButton,
            ResponseReceived = _ =>
            {
                if (reportButton.Exists()) reportButton.IsInteractable = false;
                onReported?.Invoke();
                var resultText = target == ReportTarget.OwnGroupTarget ? "ممنون که خبر دادی." : "پیامهای این بازیکن برایت پنهان شد.";
                page.Windows.OpenIfNotOpen(WindowBuilder.CreateMessageWindow("Panel_Report_done_msg", "گزارشت رسید", resultText));
                // A report about the whole group doesn't hide anybody's messages.
                if (target == ReportTarget.OwnGroupTarget) return;
                reportedPlayerCodes.Add(target.Code);
                World.Current.Storage.Set(ReportedPlayerCodesKey, string.Join(PlayerCodeSeparator, reportedPlayerCodes.Where(static code => code.Length > 0)));
                World.Current.Storage.TrySave();
                PlayerReported.Raise();
            },
        });

    private void Open(ReportTarget target, Button? profileButton, Action? onKick)
    {
        var isOther = target.Code != Player.Id;
        // If the player opens this menu with a double click, IsToggleButton prevents the second click from sending a report.
        var reportButton = isOther
            ? new Button("btn_Report_send", Skin.RedButton, profileButton == null ? "گزارش پیام" : "گزارش") { IsToggleButton = true }
            : null;
        var kickButton = isOther && onKick != null ? new Button("btn_shoot", Skin.OrangeButton, "اخراج از گروه") { OnClicked = { onKick } } : null;
        Button[] buttons = [.. new[] { profileButton, reportButton, kickButton }.OfType<Button>()];
        var name = PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_Member_Panel_3btn", target.Name, TextStyles.Heading with { FontSize = 40 }, 420);
        var window = WindowBuilder.CreateWindow("Panel_user_3btn", "بازیکن", (540, 210 + 96 * buttons.Length),
            new Column("choices") { Anchor = Anchor.Stretch, Margin = new(0, 70, 0, 40), ChildSpacing = 12, Children = [name, .. buttons] });
        window.OnClickedOutside = window.Close;
        foreach (var button in buttons)
        {
            button.Size = (360, 84);
            button.OnClicked.Add(button == reportButton ? () => start_Post_Report(target, button, window.Close) : window.Close);
        }
        page.Windows.OpenIfNotOpen(window);
    }
}
