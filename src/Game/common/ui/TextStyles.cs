namespace Tarnvik.Common;

public static class TextStyles
{
    public static readonly TextStyle Title = new()
    {
        FontSize = 46, Color = Color.FromHex("#FFE9A0"), OutlineWidth = 4.4f, OutlineColor = Palette.OutlineOnViolet, ShadowDistance = 3
    };

    public static readonly TextStyle TitleOnPink = Title with { Color = Color.White, OutlineColor = Palette.OutlineOnPink };

    public static readonly TextStyle MainButton = new() { FontSize = 64, OutlineWidth = 5, OutlineColor = Palette.OutlineOnGreen, ShadowDistance = 3 };

    /// <summary>For the text on violet buttons. Buttons of other colours use the same style with another outline colour.</summary>
    public static readonly TextStyle Button = new() { FontSize = 31, OutlineWidth = 3.4f, OutlineColor = Palette.OutlineOnViolet };

    /// <summary>For headings and messages on a violet background.</summary>
    public static readonly TextStyle Heading = Button;

    /// <summary>Normal text on light panels.</summary>
    public static readonly TextStyle BodyText = new() { FontSize = 28, Color = Color.FromHex("#3D1780") };

    /// <summary>The main text of a list row, such as the name of a player or a setting.</summary>
    public static readonly TextStyle ListRowTitle = BodyText with { FontSize = 31 };

    /// <summary>Less important text on light panels.</summary>
    public static readonly TextStyle SecondaryText = BodyText with { FontSize = 25, Color = Color.FromHex("#7A58B4") };

    public static readonly TextStyle TextOnViolet = BodyText with { FontSize = 25, Color = Color.FromHex("#D9C6F7") };

    /// <summary>For numbers that are drawn on top of images.</summary>
    public static readonly TextStyle Number = new() { FontSize = 38, OutlineWidth = 4, OutlineColor = Palette.OutlineOnViolet };

    public static readonly TextStyle CounterNumber = Number with { FontSize = 27, OutlineWidth = 3 };

    /// <summary>For scores and amounts of coins.</summary>
    public static readonly TextStyle LargeAmount = new()
    {
        FontSize = 60, Color = Color.FromHex("#FFFBE0"), GradientBottomColor = Color.FromHex("#FFC21E"), OutlineWidth = 5, OutlineColor = Palette.OutlineOnGold,
    };
}
