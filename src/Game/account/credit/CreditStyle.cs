namespace Tarnvik.Account;

/// <summary>The credit has a look of its own: brown words on cream, on a design of 600 x 1067.</summary>
internal static class CreditStyle
{
    public const string FrameImage = "credit_frame_v2", HeaderImage = "credit_header_v2", CrestImage = "credit_growth_v2", CloseImage = "a2_close";
    public const string PalePanelImage = "a1_groups_row", GreenButtonImage = "a1_btn_green", SelectedTabImage = "a4_btn_albaluii";
    public const string BarBackgroundImage = "a3_bar_eftekhar_bg", BarFillImage = "a3_bar_eftekhar_green";

    public static readonly Point DesignSize = (600, 1067);
    public static readonly DesignRect FrameBox = (20, 95, 560, 920), HeaderBox = (92, 52, 416, 118), BrandBox = (111, 82, 60, 60);
    public static readonly DesignRect TitleBox = (175, 82, 309, 59), CloseBox = (522, 100, 54, 63), FooterBox = (63, 885, 474, 85);

    public static readonly Color Brown = Color.Hex("#643612"), Pink = Color.Hex("#B40731"), Green = Color.Hex("#27740F");
    public static readonly Color Title = Color.Hex("#FFF5D3"), Divider = Color.Hex("#E3C08B"), Shade = new(0.08f, 0.05f, 0.02f, 0.72f);
    private static readonly Color CherryOutlineColor = Color.Hex("#5E0424");

    /// <summary>From the right.</summary>
    public static DesignRect TabBox(int index) => (385 - 165 * index, 174, 160, 56);

    /// <summary>For characters that are shaped already. It shrinks a little before it leaves its box.</summary>
    /// <param name="ground">The picture below, if it is none of the pale ones: words on colours have an outline in the whole game.</param>
    public static Label ShapedLabel(string name, float size, Color color, string ground) =>
        new(name, "", WithOutlineFor(ground, new TextStyle { Size = size, Color = color, LineHeight = 1.25f }))
        {
            Mode = TextMode.Shaped, Wraps = true, MinFontSize = MathF.Min(size, MathF.Max(size - 4, 16)),
        };

    public static TextStyle WithOutlineFor(string ground, TextStyle style) => ground switch
    {
        HeaderImage => style with { Outline = style.Size * 0.1f, OutlineColor = CherryOutlineColor, ShadowDistance = 2 },
        GreenButtonImage => style with { Outline = style.Size * 0.11f, OutlineColor = Palette.OnGreen },
        SelectedTabImage => style with { Outline = style.Size * 0.11f, OutlineColor = CherryOutlineColor },
        _ => style with { Outline = 0 },
    };

    public static T StretchOverButton<T>(T label) where T : Element
    {
        label.Anchor = Anchor.Stretch;
        label.Margin = new(8, 3, 8, 6);
        return label;
    }
}
