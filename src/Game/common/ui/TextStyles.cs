namespace Tarnvik.Common;

/// <summary>Text styles, named after their use.</summary>
public static class TextStyles
{
    /// <summary>Window titles on violet.</summary>
    public static readonly TextStyle Title = new() { Size = 46, Color = Color.Hex("#FFE9A0"), Outline = 4.4f, OutlineColor = Palette.OnViolet, ShadowDistance = 3 };

    /// <summary>Window titles on pink.</summary>
    public static readonly TextStyle PinkTitle = Title with { Color = Color.White, OutlineColor = Palette.OnPink };

    /// <summary>The text on a window's main button.</summary>
    public static readonly TextStyle MainButton = new() { Size = 64, Outline = 5, OutlineColor = Palette.OnGreen, ShadowDistance = 3 };

    /// <summary>Text on buttons. Each button colour has its own outline colour.</summary>
    public static readonly TextStyle Button = new() { Size = 31, Outline = 3.4f, OutlineColor = Palette.OnViolet };

    /// <summary>Headings on violet.</summary>
    public static readonly TextStyle Heading = Button;

    /// <summary>Normal text on light panels.</summary>
    public static readonly TextStyle Body = new() { Size = 28, Color = Color.Hex("#3D1780") };

    /// <summary>The main text of a list row, such as the name of a player or a setting.</summary>
    public static readonly TextStyle Name = Body with { Size = 31 };

    /// <summary>Less important text on light panels.</summary>
    public static readonly TextStyle Secondary = Body with { Size = 25, Color = Color.Hex("#7A58B4") };

    /// <summary>Normal text on violet.</summary>
    public static readonly TextStyle Pale = Body with { Size = 25, Color = Color.Hex("#D9C6F7") };

    /// <summary>Numbers on images.</summary>
    public static readonly TextStyle Number = new() { Size = 38, Outline = 4, OutlineColor = Palette.OnViolet };

    /// <summary>Numbers in the counters at the top of the screen.</summary>
    public static readonly TextStyle Counter = Number with { Size = 27, Outline = 3 };

    /// <summary>Scores and amounts of coins.</summary>
    public static readonly TextStyle Amount = new()
    {
        Size = 60, Color = Color.Hex("#FFFBE0"), BottomColor = Color.Hex("#FFC21E"), Outline = 5, OutlineColor = Palette.OnGold,
    };
}
