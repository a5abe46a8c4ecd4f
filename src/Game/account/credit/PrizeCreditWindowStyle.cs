namespace Tarnvik.Account;

/// <summary>The images, colours and positions of the credit window. All positions refer to a design area of 600 × 1067 units.</summary>
internal static class PrizeCreditWindowStyle
{
    public const string FrameSpriteName = "credit_frame_v2", HeaderSpriteName = "credit_header_v2", CrestSpriteName = "credit_growth_v2",
        CloseSpriteName = "a2_close";
    public const string PalePanelSpriteName = "a1_groups_row", GreenButtonSpriteName = "a1_btn_green", SelectedTabSpriteName = "a4_btn_albaluii";
    public const string BarBackgroundSpriteName = "a3_bar_eftekhar_bg", BarFillSpriteName = "a3_bar_eftekhar_green";

    public static readonly Point DesignSize = (600, 1067);
    public static readonly PrizeCreditWindowRect FrameRect = (20, 95, 560, 920), HeaderRect = (92, 52, 416, 118), CrestRect = (111, 82, 60, 60);
    public static readonly PrizeCreditWindowRect TitleRect = (175, 82, 309, 59), CloseButtonRect = (522, 100, 54, 63), FooterButtonRect = (63, 885, 474, 85);

    public static readonly Color Brown = Color.FromHex("#643612"), Pink = Color.FromHex("#B40731"), Green = Color.FromHex("#27740F");
    public static readonly Color Title = Color.FromHex("#FFF5D3"), DividerColor = Color.FromHex("#E3C08B"), BackdropColor = new(0.08f, 0.05f, 0.02f, 0.72f);
    private static readonly Color DarkRedOutlineColor = Color.FromHex("#5E0424");

    /// <summary>Returns the position of a tab. The first one is on the right.</summary>
    public static PrizeCreditWindowRect GetTabRect(int tabIndex) => (385 - 165 * tabIndex, 174, 160, 56);

    /// <summary>Creates a label for Persian text that <see cref="CreditPersian"/> has already shaped for display. Long text gets a smaller font.</summary>
    /// <param name="backgroundSpriteName">The image behind the text. On a coloured image, the text gets an outline.</param>
    public static Label CreatePersianLabel(string name, float size, Color color, string backgroundSpriteName) =>
        new(name, "", AddOutlineForBackground(backgroundSpriteName, new TextStyle { FontSize = size, Color = color, LineHeightRatio = 1.25f }))
        {
            Mode = TextMode.Shaped, WrapsLines = true, MinFontSize = MathF.Min(size, MathF.Max(size - 4, 16)),
        };

    public static TextStyle AddOutlineForBackground(string backgroundSpriteName, TextStyle style) => backgroundSpriteName switch
    {
        HeaderSpriteName => style with { OutlineWidth = style.FontSize * 0.1f, OutlineColor = DarkRedOutlineColor, ShadowDistance = 2 },
        GreenButtonSpriteName => style with { OutlineWidth = style.FontSize * 0.11f, OutlineColor = Palette.OutlineOnGreen },
        SelectedTabSpriteName => style with { OutlineWidth = style.FontSize * 0.11f, OutlineColor = DarkRedOutlineColor },
        _ => style with { OutlineWidth = 0 },
    };

    public static T StretchLabelOverButton<T>(T label) where T : Element
    {
        label.Anchor = Anchor.Stretch;
        label.Margin = new(8, 3, 8, 6);
        return label;
    }
}
