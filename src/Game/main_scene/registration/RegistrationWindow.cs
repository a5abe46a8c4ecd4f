/*
 * Opens the window in which a guest either registers under a name or stays a guest, and passes the
 * decision to one btnRelateAccount that the buttons and the invite row share. The handlers that
 * note the invite code are added to both buttons before those that register or continue as a
 * guest, because the latter pay the invite reward only if a code is already known. Registering
 * closes the window only if the name was accepted, while staying a guest closes it in any case.
 */
namespace Tarnvik.MainPage;

/// <summary>Asks a guest for a name, which other players will see, and for the invite code of a friend.</summary>
public static class RegistrationWindow
{
    private const int MaxNameLength = 20, MaxInviteCodeLength = 6;

    public static void Open(MainPageController page)
    {
        var account = new btnRelateAccount(page.ServerClient, page.Windows);
        var nameField = new TextField("InputFieldUserName", Skin.Field, "نامت را بنویس")
        {
            Anchor = Anchor.Top, Offset = (0, 178), Size = (540, 78), MaxLength = MaxNameLength, KeepsFocusAfterReturn = true,
        };
        var explanation = new Label("با این نام در گروهها و جدولها دیده میشوی.\nبعداً نمیتوانی عوضش کنی.", TextStyles.Heading)
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (548, 80), WrapsLines = true, MinFontSize = 22,
        };
        var registerButton = new Button("btn_complete_reg", Skin.GreenButton, "ثبتنام") { Size = (262, 84) };
        var guestButton = new Button("btn_guest_login", Skin.BlueButton, "مهمان میمانم") { Size = (262, 84) };
        var buttonRow = new Row("answers")
        {
            Anchor = Anchor.Bottom, Offset = (0, -44), ChildSpacing = 16, IsRightToLeft = true, Children = [registerButton, guestButton]
        };
        // Created even if its row is left out, because the click handlers of both buttons read its
        // text.
        var inviteCodeField = new TextField("invite_Code_Input", Skin.Field, "کد دعوت دوستت") { Size = (358, 78), MaxLength = MaxInviteCodeLength };
        Element[] inviteRows = btnRelateAccount.IsInviteRewardPaid ? [] : [CreateInviteRow(account, inviteCodeField)];
        // The window is 420 high without the invite row and 516 with it. The 96 are the row's 78
        // and a gap of 18: the name field ends at 178 + 78 = 256, and the row starts at 274.
        Point size = (656, 420 + 96 * inviteRows.Length);
        var window = page.Windows.Open(WindowBuilder.CreateWindow("Panel_CompleteReg", "نام تو", size, [explanation, nameField, .. inviteRows, buttonRow]));
        window.Offset = (0, -120);
        nameField.Focus();
        // Also accept an invite code that was entered but not confirmed, because this window can't be opened again after registration.
        foreach (var button in (Button[])[registerButton, guestButton]) button.OnClicked.Add(() => account.findCode_invite(inviteCodeField.Text));
        registerButton.OnClicked.Add(() =>
        {
            if (account.onCompleteRegistration(nameField.Text)) window.Close();
            else HighlightEmptyField(nameField);
        });
        // Submitting the name goes through the button, so that the handler for the invite code
        // runs here too.
        nameField.OnSubmitted.Add(_ => registerButton.ClickIfUsable());
        // Close comes first, so that this window is gone before onGuestLoginClick2 opens the team
        // window on the same stack.
        guestButton.OnClicked.AddRange(window.Close, account.onGuestLoginClick2);
    }

    private static Row CreateInviteRow(btnRelateAccount account, TextField inviteCodeField)
    {
        var confirmButton = new Button("btn_CodeAnlys", Skin.OrangeButton, "تأیید") { Size = (170, 78) };
        confirmButton.OnClicked.Add(() =>
        {
            if (account.findCode_invite(inviteCodeField.Text)) ShowConfirmation();
            else HighlightEmptyField(inviteCodeField);
        });
        inviteCodeField.OnSubmitted.Add(_ => confirmButton.ClickIfUsable());
        // The flag outlives the window, so a code that was entered before the window was reopened
        // shows as confirmed from the start.
        if (btnRelateAccount.HasEnteredInviteCode) ShowConfirmation();
        return new Row("invite")
        {
            Anchor = Anchor.Top, Offset = (0, 274), ChildSpacing = 12, IsRightToLeft = true, Children = [inviteCodeField, confirmButton]
        };

        void ShowConfirmation()
        {
            confirmButton.IsInteractable = inviteCodeField.IsInteractable = false;
            confirmButton.Text = "ثبت شد";
        }
    }

    private static void HighlightEmptyField(TextField field)
    {
        Audio.Play("denied");
        field.Pulse(0.06f, 0.3f);
        field.Focus();
    }
}
