namespace Tarnvik.Pieces;

internal static class PieceOrder
{
    /// <summary>Gives the pictures of a piece consecutive orders from a base on and keeps what is in front of what.</summary>
    public static void Set(Item piece, int order)
    {
        foreach (var renderer in piece.GetSpriteRenderers().OrderBy(static one => one.Order)) renderer.Order = order++;
    }
}
