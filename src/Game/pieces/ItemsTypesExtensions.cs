namespace Tarnvik.Pieces;

public static class ItemsTypesExtensions
{
    /// <summary>
    /// True for special pieces: colour bomb, bear, wrapped and striped pieces. Players earn them with larger matches, and can swap two of them for a combined
    /// effect.
    /// </summary>
    public static bool IsBooster(this ItemsTypes pieceType) => pieceType is >= ItemsTypes.MULTICOLOR and <= ItemsTypes.HORIZONTAL_STRIPED;

    public static ItemsTypes ChooseRandomStripedType() =>
        World.Current.GameplayRandom.NextBool(0.5f) ? ItemsTypes.VERTICAL_STRIPED : ItemsTypes.HORIZONTAL_STRIPED;

    public static bool IsStriped(this ItemsTypes pieceType) => pieceType is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;
}
