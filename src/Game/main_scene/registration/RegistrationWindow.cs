namespace Tarnvik.MainPage;

/// <summary>Asks a guest for the name by which others will know them.</summary>
public static class RegistrationWindow
{
    private const int LongestName = 20;

    /// <summary>The player's name for their own eyes. That of a guest is a number which means nothing to them.</summary>
    public static string OwnName => World.Current.Store.Text("Guest") == "ha" ? "مهمان" : Player.Name;

    public static void Open(Page page)
    {
        var field = new TextField("InputFieldUserName", Skin.Field, "نامت را بنویس")
        {
            Anchor = Anchor.Top, Offset = (0, 178), Size = (540, 78), MaxLength = LongestName,
        };
        var done = new Button("btn_complete_reg", Skin.Green, "ثبت نام") { Anchor = Anchor.Bottom, Offset = (0, -44), Size = (290, 84) };
        var why = new Label("با این نام در گروهها و جدولها دیده میشوی.", Type.Heading)
        {
            Anchor = Anchor.Top, Offset = (0, 86), Size = (548, 80), Wraps = true, SmallestSize = 22,
        };
        var window = page.Windows.Open(Panels.Window("Panel_CompleteReg", "نام تو", (656, 420), why, field, done));
        window.Offset = (0, -120);
        done.Click.Add(() =>
        {
            if (new btnRelateAccount(page.Server).onCompleteRegistration(field.Text)) window.Close();
        });
    }
}
