/*
 * Builds the window in which a guest enters a name, and wires it to the btnRelateAccount component
 * that does the registering. The window starts inactive, so the caller has to open it. A click on
 * the green button runs onCompleteRegistration, which ignores a blank name, and otherwise stores
 * it, closes the window and starts creating the user through server.
 */
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Asks a guest for the name by which others will know them.</summary>
internal static class RegistrationWindow
{
    private const int LongestName = 20;

    public static Window Build(group_mgr server)
    {
        var field = new TextField("InputFieldUserName", Skin.Field, "نامت را بنویس")
        {
            Anchor = Anchor.Top, Offset = (0, 178), Size = (540, 78), MaxLength = LongestName,
        };
        var window = new Window("Panel_CompleteReg", Skin.Window) { Active = false, Size = (MenuParts.Width, 420), Offset = (0, -120) };
        // Needs the finished field and window: the component reads the name from the one and
        // closes the other, so both must be the same objects that are shown.
        var registration = new btnRelateAccount { group_mgr_in_btnRelateAccount = server, InputFieldUserName_regComplete = field, Panel_CompleteReg = window };
        window.Back = window.Close;
        foreach (var part in (Element[])
        [
            new Image("plaque", Skin.Plaque.Picture) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (380, 94), Children = [new Label("نام تو", Skin.Plaque.Text) { Offset = (0, -3) }] },
            new Label("با این نام در گروهها و جدولها دیده میشوی.", Type.Heading) { Anchor = Anchor.Top, Offset = (0, 86), Size = (548, 80), Wraps = true, SmallestSize = 22 },
            field,
            new Button("btn_complete_reg", Skin.Green, "ثبت نام") { Anchor = Anchor.Bottom, Offset = (0, -44), Size = (290, 84), Click = { registration.onCompleteRegistration } },
            MenuParts.CloseButton(window.Close),
        ]) window.Add(part);
        window.Add(registration);
        return window;
    }
}
