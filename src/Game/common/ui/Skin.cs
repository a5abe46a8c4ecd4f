/*
 * Builds the styles once, when the class is first used, so elements with the same look share one
 * object. The private factory methods hold the values that a family of styles has in common, and a
 * change there reaches the whole family. No field reads another field of this class, so their
 * order is free, but many read TextStyles and Palette. Code that builds an image from a style's
 * sprite name has to pass on the other settings itself, as UiFactory.CreatePanelImage does with
 * ScalesBordersWithHeight.
 */
namespace Tarnvik.Common;

/// <summary>The images that panels, buttons and bars are drawn with, and the text styles that go with them.</summary>
public static class Skin
{
    public static readonly PanelStyle WindowPanel = new("panel");
    public static readonly PanelStyle InnerPanel = new("panel_inner");
    public static readonly PanelStyle Card = new("card");
    public static readonly PanelStyle Row = new("list_row");
    public static readonly PanelStyle HighlightedRow = new("list_row_me");
    public static readonly PanelStyle Frame = new("scroll_frame");
    public static readonly PanelStyle Field = new("text_field") { TextStyle = TextStyles.BodyText };
    public static readonly PanelStyle Tooltip = new("tooltip") { TextStyle = TextStyles.BodyText };
    public static readonly PanelStyle SpeechBubble = new("speech_bubble") { TextStyle = TextStyles.BodyText };
    public static readonly PanelStyle TitleRibbon = CreateFixedHeightStyle("title_ribbon", TextStyles.Title);
    public static readonly PanelStyle TitlePlaque = CreateFixedHeightStyle("title_plaque", TextStyles.Title);
    /// <summary>
    /// Copies the title style with font size 50 instead of 46, and keeps its colour, outline and
    /// shadow. Unlike the ribbon and the plaque, it doesn't set ScalesBordersWithHeight.
    /// </summary>
    public static readonly PanelStyle LevelBanner = new("level_banner") { TextStyle = TextStyles.Title with { FontSize = 50 } };
    public static readonly PanelStyle CounterBackground = CreateFixedHeightStyle("counter_pill", TextStyles.CounterNumber);
    public static readonly PanelStyle GoalBackground = new("goal_tray");
    public static readonly PanelStyle LevelTopPanel = new("top_panel");
    public static readonly PanelStyle BoardFrame = new("board_frame");
    public static readonly PanelStyle RedBadge = CreateFixedHeightStyle("badge_red", TextStyles.CounterNumber);
    public static readonly PanelStyle GreenBadge = CreateFixedHeightStyle("badge_green", TextStyles.CounterNumber);

    public static readonly PanelStyle GreenButton = CreateWideButtonStyle("button_green", Palette.OutlineOnGreen);
    public static readonly PanelStyle BlueButton = CreateWideButtonStyle("button_blue", Palette.OutlineOnBlue);
    public static readonly PanelStyle VioletButton = CreateWideButtonStyle("button_violet", Palette.OutlineOnViolet);
    public static readonly PanelStyle OrangeButton = CreateWideButtonStyle("button_orange", Palette.OutlineOnOrange);
    public static readonly PanelStyle RedButton = CreateWideButtonStyle("button_red", Palette.OutlineOnRed);
    /// <summary>
    /// The normal image is the same as the disabled one, so the sprite alone doesn't show whether
    /// this button is disabled.
    /// </summary>
    public static readonly PanelStyle GreyButton = CreateWideButtonStyle("button_grey", Palette.OutlineOnGrey);
    /// <summary>
    /// Both tabs have the same text style, so the sprite is what tells them apart.
    /// </summary>
    public static readonly PanelStyle SelectedTab = new("tab_on") { TextStyle = TextStyles.Heading };
    public static readonly PanelStyle UnselectedTab = new("tab_off") { TextStyle = TextStyles.Heading };

    /// <summary>
    /// Has the text offset and border scaling of the wide buttons, but larger text (64 instead of
    /// 31) and a pulse. It names no disabled sprite.
    /// </summary>
    public static readonly PanelStyle MainButton = new(
        "button_main")
    { TextStyle = TextStyles.MainButton, TextUpwardOffset = 5, ScalesBordersWithHeight = true, IsPulsing = true };

    public static readonly PanelStyle CloseButton = new("button_close");
    public static readonly PanelStyle RoundGreenButton = CreateRoundButtonStyle("button_round_green");
    public static readonly PanelStyle RoundBlueButton = CreateRoundButtonStyle("button_round_blue");
    public static readonly PanelStyle RoundVioletButton = CreateRoundButtonStyle("button_round_violet");
    public static readonly PanelStyle RoundOrangeButton = CreateRoundButtonStyle("button_round_orange");
    public static readonly PanelStyle RoundGreyButton = CreateRoundButtonStyle("button_round_grey");

    public static readonly ProgressBarStyle GreenBar = CreateBarStyle("progress_fill_green");
    public static readonly ProgressBarStyle GoldBar = CreateBarStyle("progress_fill_gold");
    public static readonly ProgressBarStyle VioletBar = CreateBarStyle("progress_fill_violet");
    public static readonly ProgressBarStyle PinkBar = CreateBarStyle("progress_fill_pink");
    public static readonly SliderStyle Slider = new("slider_track", "slider_fill", "slider_knob");

    /// <summary>
    /// Returns a new toggle on each call, unlike the styles, which are shared.
    /// </summary>
    public static Toggle CreateToggle(string name) => new(name, "toggle_on", "toggle_off");

    /// <summary>
    /// The bars differ in their fill sprite alone. A new fill image must suit the common back image
    /// and these insets.
    /// </summary>
    private static ProgressBarStyle CreateBarStyle(string fillSpriteName) =>
        new("progress_back", fillSpriteName) { FillSideInset = 7, FillTopInset = 6, MinFillLength = 26 };

    /// <summary>
    /// For images whose borders scale with the height. The caller chooses the text style, because
    /// titles and counters share this setup.
    /// </summary>
    private static PanelStyle CreateFixedHeightStyle(string spriteName, TextStyle textStyle) =>
        new(spriteName) { TextStyle = textStyle, ScalesBordersWithHeight = true };

    /// <summary>
    /// Sets no text style, and moves the content up by 2 instead of the 5 of wide buttons.
    /// </summary>
    private static PanelStyle CreateRoundButtonStyle(string spriteName) => new(spriteName) { TextUpwardOffset = 2, DisabledSpriteName = "button_round_grey" };

    /// <summary>
    /// The copy made by "with" leaves TextStyles.Button unchanged. The green button, for example,
    /// keeps font size 31 and outline width 3.4, and gets OutlineOnGreen.
    /// </summary>
    private static PanelStyle CreateWideButtonStyle(string spriteName, Color outlineColor) => new(spriteName)
    {
        TextStyle = TextStyles.Button with { OutlineColor = outlineColor }, TextUpwardOffset = 5, ScalesBordersWithHeight = true,
        DisabledSpriteName = "button_grey",
    };
}
