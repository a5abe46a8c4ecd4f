namespace Tarnvik.Common;

/// <summary>Styles for the panels, buttons and bars of the interface.</summary>
public static class Skin
{
    // Boxes
    public static readonly PanelStyle WindowPanel = new("panel");
    public static readonly PanelStyle InnerPanel = new("panel_inner");
    public static readonly PanelStyle Card = new("card");
    public static readonly PanelStyle Row = new("list_row");
    public static readonly PanelStyle MyRow = new("list_row_me");
    public static readonly PanelStyle Frame = new("scroll_frame");
    public static readonly PanelStyle Field = new("text_field") { TextStyle = TextStyles.Body };
    public static readonly PanelStyle Tooltip = new("tooltip") { TextStyle = TextStyles.Body };
    public static readonly PanelStyle Bubble = new("speech_bubble") { TextStyle = TextStyles.Body };
    public static readonly PanelStyle Ribbon = FixedHeightStyle("title_ribbon", TextStyles.Title);
    public static readonly PanelStyle Plaque = FixedHeightStyle("title_plaque", TextStyles.Title);
    public static readonly PanelStyle Banner = new("level_banner") { TextStyle = TextStyles.Title with { Size = 50 } };
    public static readonly PanelStyle Pill = FixedHeightStyle("counter_pill", TextStyles.Counter);
    public static readonly PanelStyle Tray = new("goal_tray");
    public static readonly PanelStyle TopPanel = new("top_panel");
    public static readonly PanelStyle BoardFrame = new("board_frame");
    public static readonly PanelStyle RedBadge = FixedHeightStyle("badge_red", TextStyles.Counter);
    public static readonly PanelStyle GreenBadge = FixedHeightStyle("badge_green", TextStyles.Counter);

    // Buttons
    public static readonly PanelStyle GreenButton = WideButtonStyle("button_green", Palette.OnGreen);
    public static readonly PanelStyle BlueButton = WideButtonStyle("button_blue", Palette.OnBlue);
    public static readonly PanelStyle VioletButton = WideButtonStyle("button_violet", Palette.OnViolet);
    public static readonly PanelStyle OrangeButton = WideButtonStyle("button_orange", Palette.OnOrange);
    public static readonly PanelStyle RedButton = WideButtonStyle("button_red", Palette.OnRed);
    public static readonly PanelStyle GreyButton = WideButtonStyle("button_grey", Palette.OnGrey);
    public static readonly PanelStyle TabOn = new("tab_on") { TextStyle = TextStyles.Heading };
    public static readonly PanelStyle TabOff = new("tab_off") { TextStyle = TextStyles.Heading };

    /// <summary>For the main action of a screen.</summary>
    public static readonly PanelStyle MainButton = new("button_main") { TextStyle = TextStyles.MainButton, ContentLift = 5, ScalesWithHeight = true, IsPulsing = true };

    public static readonly PanelStyle CloseButton = new("button_close");
    public static readonly PanelStyle RoundGreenButton = RoundButtonStyle("button_round_green");
    public static readonly PanelStyle RoundBlueButton = RoundButtonStyle("button_round_blue");
    public static readonly PanelStyle RoundVioletButton = RoundButtonStyle("button_round_violet");
    public static readonly PanelStyle RoundOrangeButton = RoundButtonStyle("button_round_orange");
    public static readonly PanelStyle RoundGreyButton = RoundButtonStyle("button_round_grey");

    // Bars and switches
    public static readonly ProgressBarStyle GreenBar = Bar("progress_fill_green");
    public static readonly ProgressBarStyle GoldBar = Bar("progress_fill_gold");
    public static readonly ProgressBarStyle VioletBar = Bar("progress_fill_violet");
    public static readonly ProgressBarStyle PinkBar = Bar("progress_fill_pink");
    public static readonly SliderStyle Slider = new("slider_track", "slider_fill", "slider_knob");

    public static Toggle Switch(string name) => new(name, "toggle_on", "toggle_off");

    private static ProgressBarStyle Bar(string fill) => new("progress_back", fill) { Side = 7, Top = 6, MinFillLength = 26 };

    private static PanelStyle FixedHeightStyle(string picture, TextStyle text) => new(picture) { TextStyle = text, ScalesWithHeight = true };

    private static PanelStyle RoundButtonStyle(string picture) => new(picture) { ContentLift = 2, DisabledSpriteName = "button_round_grey" };

    private static PanelStyle WideButtonStyle(string picture, Color outline) => new(picture)
    {
        TextStyle = TextStyles.Button with { OutlineColor = outline }, ContentLift = 5, ScalesWithHeight = true, DisabledSpriteName = "button_grey",
    };
}
