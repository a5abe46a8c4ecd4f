namespace Tarnvik.Common;

/// <summary>The texts of the game by their use.</summary>
public static class TextStyles
{
    /// <summary>Names of windows, on violet.</summary>
    public static readonly TextStyle Title = new() { Size = 46, Color = Color.Hex("#FFE9A0"), Outline = 4.4f, OutlineColor = Palette.OnViolet, ShadowDistance = 3 };

    /// <summary>Names of windows, on pink.</summary>
    public static readonly TextStyle PinkTitle = Title with { Color = Color.White, OutlineColor = Palette.OnPink };

    /// <summary>The word on the one main button.</summary>
    public static readonly TextStyle MainButton = new() { Size = 64, Outline = 5, OutlineColor = Palette.OnGreen, ShadowDistance = 3 };

    /// <summary>Words on buttons; each colour of button has its own outline.</summary>
    public static readonly TextStyle Button = new() { Size = 31, Outline = 3.4f, OutlineColor = Palette.OnViolet };

    /// <summary>Headings on violet.</summary>
    public static readonly TextStyle Heading = Button;

    /// <summary>Reading text on light fields.</summary>
    public static readonly TextStyle Body = new() { Size = 28, Color = Color.Hex("#3D1780") };

    /// <summary>What a row is about: names of players, of settings.</summary>
    public static readonly TextStyle Name = Body with { Size = 31 };

    /// <summary>What matters less on a light field.</summary>
    public static readonly TextStyle Secondary = Body with { Size = 25, Color = Color.Hex("#7A58B4") };

    /// <summary>Reading text directly on violet.</summary>
    public static readonly TextStyle Pale = Body with { Size = 25, Color = Color.Hex("#D9C6F7") };

    /// <summary>Counts on pictures.</summary>
    public static readonly TextStyle Number = new() { Size = 38, Outline = 4, OutlineColor = Palette.OnViolet };

    /// <summary>Counts in the pills at the top.</summary>
    public static readonly TextStyle Counter = Number with { Size = 27, Outline = 3 };

    /// <summary>Scores and amounts of coins.</summary>
    public static readonly TextStyle Amount = new()
    {
        Size = 60, Color = Color.Hex("#FFFBE0"), BottomColor = Color.Hex("#FFC21E"), Outline = 5, OutlineColor = Palette.OnGold,
    };
}
