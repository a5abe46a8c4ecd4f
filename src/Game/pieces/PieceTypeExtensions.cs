namespace Tarnvik.Pieces;

public static class PieceTypeExtensions
{
    /// <summary>True for special pieces: colour bombs, bears, wrapped pieces and striped pieces.</summary>
    public static bool IsBooster(this ItemsTypes pieceType) => pieceType is >= ItemsTypes.MULTICOLOR and <= ItemsTypes.HORIZONTAL_STRIPED;

    public static ItemsTypes ChooseRandomStripedType() =>
        World.Current.GameplayRandom.NextBool(0.5f) ? ItemsTypes.VERTICAL_STRIPED : ItemsTypes.HORIZONTAL_STRIPED;

    public static bool IsStriped(this ItemsTypes pieceType) => pieceType is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;
}
