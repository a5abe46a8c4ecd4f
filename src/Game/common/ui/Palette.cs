namespace Tarnvik.Common;

/// <summary>The colours that many screens share.</summary>
public static class Palette
{
    /// <summary>Darkens the screen behind a window.</summary>
    public static readonly Color DarkBackdrop = Color.FromHex("#1E0A4A");

    /// <summary>Two colours for light rays, such as those behind a prize.</summary>
    public static readonly Color LightRays = Color.FromHex("#FFF3A0"), Gold = Color.FromHex("#FFE27A");

    /// <summary>For text on a golden background.</summary>
    public static readonly Color Brown = Color.FromHex("#6B3206"), PaleBrown = Color.FromHex("#96590F");

    public static readonly Color OutlineOnRed = Color.FromHex("#7A0528"), OutlineOnGreen = Color.FromHex("#0A5A24"), OutlineOnBlue = Color.FromHex("#0A378C"),
        OutlineOnOrange = Color.FromHex("#862404");

    public static readonly Color OutlineOnViolet = Color.FromHex("#2E0C66"), OutlineOnPink = Color.FromHex("#7C0848");

    public static readonly Color OutlineOnGrey = Color.FromHex("#1C2347"), OutlineOnGold = Color.FromHex("#5A2606");
}
