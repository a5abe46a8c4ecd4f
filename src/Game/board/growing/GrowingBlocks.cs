using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the growing blocks of one board did, by the number of the move.</summary>
internal sealed class GrowingBlocks
{
    public int LastBlockDestroyedMoveID = -1;
    public int LastBlockGrownMoveID = -1;

    /// <summary>
    /// Grows a block over the first plain piece around <paramref name="sourceCell"/>; null when there is none.
    /// The piece leaves quietly: nothing falls into its place.
    /// </summary>
    public static ThrivingBlock? GrowIntoNeighbourCell(Square sourceCell)
    {
        var cell = sourceCell.GetAllNeghborsCross().Find(static cell => cell.type == SquareTypes.EmptySquare && cell.CanGoInto() && IsPlainPiece(cell.Item));
        if (cell?.Item is not { } piece) return null;
        cell.CreateObstacle(SquareTypes.ThrivingBlock, 1);
        cell.Item = null;
        piece.square = null;
        ObjectPooler.Instance.PutBack(piece.Object);
        return cell.GetSubSquare() as ThrivingBlock;
    }

    /// <summary>Under a cover nothing can be hit, and so nothing grows from there.</summary>
    public static bool IsCoveredByMechanic(Square layer) => (layer.mainSquare ?? layer).Mechanic != null;

    public static bool IsPlainPiece(Item? piece) => piece is
    {
        currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE, falling: false, needFall: false, destroying: false, ExitSwapPending73: false,
    };
}
