namespace Tarnvik.Progression;

/// <summary>A chest with cards.</summary>
/// <param name="Name">As its button and the player's letters call it.</param>
/// <param name="WindowName">The name of the window with its cards.</param>
/// <param name="SpriteNamePrefix">Its drawings, without "_closed" and "_open".</param>
public sealed record ChestKind(string Name, string WindowName, string Title, string SpriteNamePrefix)
{
    public static readonly ChestKind Star = new("SandooghSetare", "Panel_kart_setare", "صندوق ستاره", "chest_star");
    public static readonly ChestKind Level = new("sandugh_marhaleii", "Panel_kart_marhale", "صندوق مرحله", "chest_level");

    /// <summary>On a card with coins; likewise hearts and boosters.</summary>
    public int CoinsPerCard { get; init; } = 25;
    public int HeartsPerCard { get; init; } = 2;
    public int BoostersPerCard { get; init; } = 1;

    public string ClosedSpriteName => SpriteNamePrefix + "_closed";
    public string OpenSpriteName => SpriteNamePrefix + "_open";
}
