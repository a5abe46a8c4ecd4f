namespace Tarnvik.Pieces;

public static class ItemsTypesExtensions
{
    /// <summary>Colour bomb, bear, wrapped and striped: what a match can earn and what combines in pairs.</summary>
    public static bool IsBooster(this ItemsTypes pieceType) => pieceType is >= ItemsTypes.MULTICOLOR and <= ItemsTypes.HORIZONTAL_STRIPED;

    /// <summary>Stripes that lie either way.</summary>
    public static ItemsTypes ChooseRandomStripedType() => World.Current.GameplayRandom.NextBool(0.5f) ? ItemsTypes.VERTICAL_STRIPED : ItemsTypes.HORIZONTAL_STRIPED;

    public static bool IsStriped(this ItemsTypes pieceType) => pieceType is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;
}
