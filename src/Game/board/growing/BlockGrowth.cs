using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the growing blocks of one board did, by the number of the move.</summary>
internal sealed class BlockGrowth
{
    public int LastDestructionMove = -1;
    public int LastGrowthMove = -1;

    /// <summary>
    /// Grows a block over the first plain piece around <paramref name="centre"/>; null when there is none.
    /// The piece leaves quietly: nothing falls into its place.
    /// </summary>
    public static ThrivingBlock? Grow(Square centre)
    {
        var cell = centre.GetAllNeghborsCross().Find(static cell => cell.type == SquareTypes.EmptySquare && cell.CanGoInto() && IsPlainPiece(cell.Item));
        if (cell?.Item is not { } piece) return null;
        cell.CreateObstacle(SquareTypes.ThrivingBlock, 1);
        cell.Item = null;
        piece.square = null;
        ObjectPooler.Instance.PutBack(piece.Object);
        return cell.GetSubSquare() as ThrivingBlock;
    }

    /// <summary>Under a cover nothing can be hit, and so nothing grows from there.</summary>
    public static bool IsCovered(Square layer) => (layer.mainSquare ?? layer).Mechanic != null;

    public static bool IsPlainPiece(Item? piece) => piece is
    {
        currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE, falling: false, needFall: false, destroying: false, ExitSwapPending73: false,
    };
}
