namespace Tarnvik.Pieces;

public static class ItemsTypesExtensions
{
    /// <summary>Colour bomb, bear, wrapped and striped: what a match can earn and what combines in pairs.</summary>
    public static bool IsBooster(this ItemsTypes kind) => kind is >= ItemsTypes.MULTICOLOR and <= ItemsTypes.HORIZONTAL_STRIPED;

    /// <summary>Stripes that lie either way.</summary>
    public static ItemsTypes RandomStripedType() => World.Current.GameRandom.Chance(0.5f) ? ItemsTypes.VERTICAL_STRIPED : ItemsTypes.HORIZONTAL_STRIPED;

    public static bool IsStriped(this ItemsTypes kind) => kind is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;
}
