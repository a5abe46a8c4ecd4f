namespace Tarnvik.Common;

/// <summary>The colours that many screens share.</summary>
public static class Palette
{
    /// <summary>Darkens the screen behind a window.</summary>
    public static readonly Color Night = Color.Hex("#1E0A4A");

    /// <summary>For light rays, such as those behind a prize.</summary>
    public static readonly Color Sunlight = Color.Hex("#FFF3A0"), Gold = Color.Hex("#FFE27A");

    /// <summary>For text on gold.</summary>
    public static readonly Color Brown = Color.Hex("#6B3206"), PaleBrown = Color.Hex("#96590F");

    /// <summary>Outlines for text on a background of the named colour.</summary>
    public static readonly Color OnRed = Color.Hex("#7A0528"), OnGreen = Color.Hex("#0A5A24"), OnBlue = Color.Hex("#0A378C"), OnOrange = Color.Hex("#862404");

    /// <inheritdoc cref="OnRed"/>
    public static readonly Color OnViolet = Color.Hex("#2E0C66"), OnPink = Color.Hex("#7C0848");

    /// <inheritdoc cref="OnRed"/>
    public static readonly Color OnGrey = Color.Hex("#1C2347"), OnGold = Color.Hex("#5A2606");
}
