/*
 * Builds the panels that stand in for the groups while the player can't use them. Locked, Guest
 * and Offline supply a name, a reason and a button action, and CreateView puts these into one
 * shared layout.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>What the friends tab says to who can't come in yet: what is missing, and the way there.</summary>
internal static class GroupAccessViews
{
    /// <summary>
    /// The cast to float keeps the fraction that integer division would drop: 5 levels won of 20
    /// fill 0.25 of the bar, while the label reads "5/20".
    /// </summary>
    public static Element Locked(Action play) => CreateView("Panel_unlockGroup",
        $"گروهها بعد از بردن مرحله {GroupsTab.UnlockLevel} باز میشوند.", "بازی", play,
        new ProgressBar("bar", Skin.GoldBar)
        {
            Offset = (0, 190), Size = (440, 48), Value = Main_marhaleHA.LevelsWon / (float)GroupsTab.UnlockLevel,
            Children = [new Label("txt_level", $"{Main_marhaleHA.LevelsWon}/{GroupsTab.UnlockLevel}", TextStyles.Counter)],
        },
        new Image("lock", "lock") { Offset = (96, -120), Size = (110, 110), KeepAspect = true });

    public static Element Guest(Page page) => CreateView("Panel_Guest_sabte_nam",
        "اول یک نام برای خودت انتخاب کن\nتا دوستانت تو را بشناسند.", "ثبتنام", () => RegistrationWindow.Open(page));

    public static Element Offline(Action play) => CreateView("Panel_no_server",
        "گروهها الان در دسترس نیستند.\nبعداً دوباره سر بزن.", "بازی", play);

    /// <summary>
    /// Elements in more go between the texts and the button. Guest and Offline pass none, so their
    /// panels hold just the shared parts.
    /// </summary>
    private static Element CreateView(string name, string missing, string way, Action go, params Element[] more)
    {
        var button = Panels.MainButton("btn_go", way, go);
        button.Offset = (0, -110);
        return Panels.View(name, GroupsTab.Title, new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Stretch, Margin = new(32, 84, 32, 36),
            Children =
            [
                MenuParts.Rays((0, 230), 440, Color.Hex("#FFC21E").WithAlpha(0.5f)),
                new Image("picture", "friends") { Offset = (0, -210), Size = (220, 220), KeepAspect = true },
                TextLabel("با دوستانت حرف بزن، قلب بگیر و قلب بده!", TextStyles.Name, -10),
                TextLabel(missing, TextStyles.Secondary with { Size = 28 }, 90),
                .. more, button,
            ],
        });
    }

    /// <summary>
    /// All texts share one box size and differ in style and height, so long reasons wrap and may
    /// shrink to size 22.
    /// </summary>
    private static Label TextLabel(string text, TextStyle style, float y) => new("txt", text, style)
    {
        Offset = (0, y), Size = (560, 96), Wraps = true, MinFontSize = 22,
    };
}
