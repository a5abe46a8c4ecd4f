/*
 * Builds the panels for a player who has to win more levels, register or wait for the server
 * before using groups. Each public method passes its texts and its button's action to Gate, which
 * lays them out the same way.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>What the friends tab says to who can't come in yet: what is missing, and the way there.</summary>
internal static class GroupGate
{
    /// <summary>
    /// GroupsTab.OpensAt feeds the sentence, the bar and the counter, so the three agree when it
    /// changes. The division is done in float, because 3 of 12 would otherwise give 0 instead of
    /// 0.25.
    /// </summary>
    public static Element Locked(Action play) => Gate("Panel_unlockGroup",
        $"گروهها بعد از بردن مرحله {GroupsTab.OpensAt} باز میشوند.", "بازی", play,
        new Bar("bar", Skin.GoldBar)
        {
            Offset = (0, 190), Size = (440, 48), Value = Main_marhaleHA.LevelsWon / (float)GroupsTab.OpensAt,
            Children = [new Label("txt_level", $"{Main_marhaleHA.LevelsWon}/{GroupsTab.OpensAt}", Type.Counter)],
        },
        new Image("lock", "lock") { Offset = (96, -120), Size = (110, 110), KeepAspect = true });

    public static Element Guest(Page page) => Gate("Panel_Guest_sabte_nam",
        "اول یک نام برای خودت انتخاب کن\nتا دوستانت تو را بشناسند.", "ثبتنام", () => RegistrationWindow.Open(page));

    public static Element Offline(Action play) => Gate("Panel_no_server",
        "گروهها الان در دسترس نیستند.\nبعداً دوباره سر بزن.", "بازی", play);

    /// <summary>
    /// The caller's extra elements are spread in before the button, and they carry their own
    /// offsets, which must leave room for the shared picture, texts and button.
    /// </summary>
    private static Element Gate(string name, string missing, string way, Action go, params Element[] more)
    {
        var button = Panels.Action("btn_go", way, go);
        button.Offset = (0, -110);
        return Panels.View(name, GroupsTab.Title, new Image("field", Skin.Inner.Picture)
        {
            Anchor = Anchor.Stretch, Margin = new(32, 84, 32, 36),
            Children =
            [
                MenuParts.Rays((0, 230), 440, Color.Hex("#FFC21E").WithAlpha(0.5f)),
                new Image("picture", "friends") { Offset = (0, -210), Size = (220, 220), KeepAspect = true },
                Words("با دوستانت حرف بزن، قلب بگیر و قلب بده!", Type.Name, -10),
                Words(missing, Type.Second with { Size = 28 }, 90),
                .. more, button,
            ],
        });
    }

    private static Label Words(string text, TextStyle style, float y) => new("txt", text, style)
    {
        Offset = (0, y), Size = (560, 96), Wraps = true, SmallestSize = 22,
    };
}
