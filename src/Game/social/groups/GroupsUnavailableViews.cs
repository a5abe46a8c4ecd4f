/*
 * Creates the replacement content that GroupsTab shows in its Locked, Guest and Offline states.
 * The three public methods differ in text, button action and extra elements, and all of them end
 * in CreateView, which owns the layout. GroupsTab passes in the action for playing, so these views
 * don't need to know how a level is opened.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>
/// Creates the views for players who can't use groups yet. Each view explains the reason and offers another action, such as playing the next level.
/// </summary>
internal static class GroupsUnavailableViews
{
    /// <summary>
    /// With UnlockLevel at 20, 5 won levels give a progress of 5 / 20f = 0.25 and the label "5/20";
    /// without the cast, the result would be 0 until level 20. The bar counts WonLevelCount,
    /// whereas GroupsTab picks this view by Player.HighestLevel.
    /// </summary>
    public static Element CreateLockedView(Action playNextLevel) => CreateView("Panel_unlockGroup",
        $"گروهها بعد از بردن مرحله {GroupsTab.UnlockLevel} باز میشوند.", "بازی", playNextLevel,
        new ProgressBar("bar", Skin.GoldBar)
        {
            Offset = (0, 190), Size = (440, 48), Progress = Main_marhaleHA.WonLevelCount / (float)GroupsTab.UnlockLevel,
            Children = [new Label("txt_level", $"{Main_marhaleHA.WonLevelCount}/{GroupsTab.UnlockLevel}", TextStyles.CounterNumber)],
        },
        new Image("lock", "lock") { Offset = (96, -120), Size = (110, 110), KeepsAspectRatio = true });

    /// <summary>
    /// The lambda delays opening the registration window until the button is pressed.
    /// </summary>
    public static Element CreateGuestView(MainPageController page) => CreateView("Panel_Guest_sabte_nam",
        "اول یک نام برای خودت انتخاب کن\nتا دوستانت تو را بشناسند.", "ثبتنام", () => RegistrationWindow.Open(page));

    public static Element CreateOfflineView(Action playNextLevel) => CreateView("Panel_no_server",
        "گروهها الان در دسترس نیستند.\nبعداً دوباره سر بزن.", "بازی", playNextLevel);

    /// <summary>
    /// The name identifies the view, and extraElements may be empty. Their offsets have to fit
    /// around the fixed positions used here.
    /// </summary>
    private static Element CreateView(string name, string reasonText, string buttonText, Action onButtonClick, params Element[] extraElements)
    {
        var button = WindowBuilder.CreateMainButton("btn_go", buttonText, onButtonClick);
        button.Offset = (0, -110);
        return WindowBuilder.CreateTabView(name, GroupsTab.Title, new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Stretch, Margin = new(32, 84, 32, 36),
            Children =
            [
                WindowParts.CreateLightRays((0, 230), 440, Color.FromHex("#FFC21E").WithAlpha(0.5f)),
                new Image("picture", "friends") { Offset = (0, -210), Size = (220, 220), KeepsAspectRatio = true },
                CreateTextLabel("با دوستانت حرف بزن، قلب بگیر و قلب بده!", TextStyles.ListRowTitle, -10),
                CreateTextLabel(reasonText, TextStyles.SecondaryText with { FontSize = 28 }, 90),
                .. extraElements, button,
            ],
        });
    }

    private static Label CreateTextLabel(string text, TextStyle style, float y) => new("txt", text, style)
    {
        Offset = (0, y), Size = (560, 96), WrapsLines = true, MinFontSize = 22,
    };
}
