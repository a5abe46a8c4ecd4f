namespace Tarnvik.Progression;

/// <summary>A kind of chest that contains cards with rewards.</summary>
/// <param name="Name">The internal name. The inbox stores this name with each heart from the chest, to show where the heart comes from.</param>
/// <param name="WindowName">The name of the window with the cards.</param>
/// <param name="SpriteNamePrefix">The sprite name of the chest without the endings "_closed" and "_open".</param>
public sealed record ChestKind(string Name, string WindowName, string Title, string SpriteNamePrefix)
{
    public static readonly ChestKind Star = new("SandooghSetare", "Panel_kart_setare", "صندوق ستاره", "chest_star");
    public static readonly ChestKind Level = new("sandugh_marhaleii", "Panel_kart_marhale", "صندوق مرحله", "chest_level");

    public int CoinsPerCard { get; init; } = 25;
    public int HeartsPerCard { get; init; } = 2;
    public int BoostersPerCard { get; init; } = 1;

    public string ClosedSpriteName => SpriteNamePrefix + "_closed";
    public string OpenSpriteName => SpriteNamePrefix + "_open";
}
