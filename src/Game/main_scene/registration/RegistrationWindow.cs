namespace Tarnvik.MainPage;

/// <summary>Asks a guest for the name by which others will know them, and for the code of the friend who invited them.</summary>
public static class RegistrationWindow
{
    private const int MaxNameLength = 20, MaxInviteLength = 6;

    public static void Open(Page page)
    {
        var account = new btnRelateAccount(page.Server, page.Windows);
        var field = new TextField("InputFieldUserName", Skin.Field, "نامت را بنویس")
        {
            Anchor = Anchor.Top, Offset = (0, 178), Size = (540, 78), MaxLength = MaxNameLength, KeepsFocus = true,
        };
        var why = new Label("با این نام در گروهها و جدولها دیده میشوی.\nبعداً نمیتوانی عوضش کنی.", TextStyles.Heading)
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (548, 80), Wraps = true, MinFontSize = 22,
        };
        var done = new Button("btn_complete_reg", Skin.GreenButton, "ثبتنام") { Size = (262, 84) };
        var guest = new Button("btn_guest_login", Skin.BlueButton, "مهمان میمانم") { Size = (262, 84) };
        var answers = new Row("answers") { Anchor = Anchor.Bottom, Offset = (0, -44), Gap = 16, FromRight = true, Children = [done, guest] };
        var code = new TextField("invite_Code_Input", Skin.Field, "کد دعوت دوستت") { Size = (358, 78), MaxLength = MaxInviteLength };
        Element[] invite = btnRelateAccount.IsInvitePaid ? [] : [CreateInviteRow(account, code)];
        Point size = (656, 420 + 96 * invite.Length);
        var window = page.Windows.Open(Panels.Window("Panel_CompleteReg", "نام تو", size, [why, field, .. invite, answers]));
        window.Offset = (0, -120);
        field.Focus();
        // A code that was written and not confirmed counts too: who has registered never comes here again.
        foreach (var answer in (Button[])[done, guest]) answer.Clicked.Add(() => account.findCode_invite(code.Text));
        done.Clicked.Add(() =>
        {
            if (account.onCompleteRegistration(field.Text)) window.Close();
            else HighlightEmptyField(field);
        });
        field.Submitted.Add(_ => done.Press());
        guest.Clicked.AddRange(window.Close, account.onGuestLoginClick2);
    }

    private static Row CreateInviteRow(btnRelateAccount account, TextField code)
    {
        var take = new Button("btn_CodeAnlys", Skin.OrangeButton, "تأیید") { Size = (170, 78) };
        take.Clicked.Add(() =>
        {
            if (!account.findCode_invite(code.Text))
            {
                HighlightEmptyField(code);
                return;
            }
            take.Interactable = code.Interactable = false;
            take.Text = "ثبت شد";
        });
        code.Submitted.Add(_ => take.Press());
        return new Row("invite") { Anchor = Anchor.Top, Offset = (0, 274), Gap = 12, FromRight = true, Children = [code, take] };
    }

    /// <summary>Points to the field that was left empty.</summary>
    private static void HighlightEmptyField(TextField field)
    {
        Audio.Play("denied");
        field.Pulse(0.06f, 0.3f);
        field.Focus();
    }
}
