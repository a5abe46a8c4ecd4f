namespace Tarnvik.Common;

/// <summary>The boxes and buttons of the game's interface.</summary>
public static class Skin
{
    // Boxes
    public static readonly Look Window = new("panel");
    public static readonly Look Inner = new("panel_inner");
    public static readonly Look Card = new("card");
    public static readonly Look Row = new("list_row");
    public static readonly Look MyRow = new("list_row_me");
    public static readonly Look Frame = new("scroll_frame");
    public static readonly Look Field = new("text_field") { Text = Type.Body };
    public static readonly Look Tooltip = new("tooltip") { Text = Type.Body };
    public static readonly Look Bubble = new("speech_bubble") { Text = Type.Body };
    public static readonly Look Ribbon = Flat("title_ribbon", Type.Title);
    public static readonly Look Plaque = Flat("title_plaque", Type.Title);
    public static readonly Look Banner = new("level_banner") { Text = Type.Title with { Size = 50 } };
    public static readonly Look Pill = Flat("counter_pill", Type.Counter);
    public static readonly Look Tray = new("goal_tray");
    public static readonly Look TopPanel = new("top_panel");
    public static readonly Look BoardFrame = new("board_frame");
    public static readonly Look RedBadge = Flat("badge_red", Type.Counter);
    public static readonly Look GreenBadge = Flat("badge_green", Type.Counter);

    // Buttons
    public static readonly Look Green = Wide("button_green", Palette.OnGreen);
    public static readonly Look Blue = Wide("button_blue", Palette.OnBlue);
    public static readonly Look Violet = Wide("button_violet", Palette.OnViolet);
    public static readonly Look Orange = Wide("button_orange", Palette.OnOrange);
    public static readonly Look Red = Wide("button_red", Palette.OnRed);
    public static readonly Look Grey = Wide("button_grey", Palette.OnGrey);
    public static readonly Look TabOn = new("tab_on") { Text = Type.Heading };
    public static readonly Look TabOff = new("tab_off") { Text = Type.Heading };

    /// <summary>The one main action of a screen.</summary>
    public static readonly Look Main = new("button_main") { Text = Type.Main, Lift = 5, KeepsHeight = true, Breathes = true };

    public static readonly Look Close = new("button_close");
    public static readonly Look RoundGreen = Round("button_round_green");
    public static readonly Look RoundBlue = Round("button_round_blue");
    public static readonly Look RoundViolet = Round("button_round_violet");
    public static readonly Look RoundOrange = Round("button_round_orange");
    public static readonly Look RoundGrey = Round("button_round_grey");

    // Bars and switches
    public static readonly BarLook GreenBar = Bar("progress_fill_green");
    public static readonly BarLook GoldBar = Bar("progress_fill_gold");
    public static readonly BarLook VioletBar = Bar("progress_fill_violet");
    public static readonly BarLook PinkBar = Bar("progress_fill_pink");
    public static readonly SliderLook Slider = new("slider_track", "slider_fill", "slider_knob");

    public static Toggle Switch(string name) => new(name, "toggle_on", "toggle_off");

    private static BarLook Bar(string fill) => new("progress_back", fill) { Side = 7, Top = 6, Shortest = 26 };

    private static Look Flat(string picture, TextStyle text) => new(picture) { Text = text, KeepsHeight = true };

    private static Look Round(string picture) => new(picture) { Lift = 2, DisabledPicture = "button_round_grey" };

    private static Look Wide(string picture, Color outline) => new(picture)
    {
        Text = Type.Button with { OutlineColor = outline }, Lift = 5, KeepsHeight = true, DisabledPicture = "button_grey",
    };
}
