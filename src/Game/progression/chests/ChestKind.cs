namespace Tarnvik.Progression;

/// <summary>A chest with cards.</summary>
/// <param name="Name">As its button and the player's letters call it.</param>
/// <param name="Panel">The name of the window with its cards.</param>
/// <param name="Picture">Its drawings, without "_closed" and "_open".</param>
public sealed record ChestKind(string Name, string Panel, string Title, string Picture)
{
    public static readonly ChestKind Star = new("SandooghSetare", "Panel_kart_setare", "صندوق ستاره", "chest_star");
    public static readonly ChestKind Level = new("sandugh_marhaleii", "Panel_kart_marhale", "صندوق مرحله", "chest_level");

    /// <summary>On a card with coins; likewise hearts and boosters.</summary>
    public int Coins { get; init; } = 25;
    public int Hearts { get; init; } = 2;
    public int Boosters { get; init; } = 1;

    public string Closed => Picture + "_closed";
    public string Open => Picture + "_open";
}
