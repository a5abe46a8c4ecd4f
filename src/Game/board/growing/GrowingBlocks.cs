using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Stores in which moves the growing blocks of a board last grew and were last destroyed. Growing blocks spread over neighbouring cells.</summary>
internal sealed class GrowingBlocks
{
    public int LastDestructionMoveID = -1;
    public int LastGrowthMoveID = -1;

    /// <summary>
    /// Creates a growing block on the first neighbouring cell that contains a plain piece. Returns null if there is no such cell. The piece disappears without
    /// an animation, and no other piece falls into its cell.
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

    /// <summary>True if an object on the board, such as a vase, covers this layer. The layer can't be hit then, and no block grows from it.</summary>
    public static bool IsBelowBoardObject(Square layer) => (layer.mainSquare ?? layer).Mechanic != null;

    public static bool IsPlainPiece(Item? piece) => piece is
    {
        currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE, falling: false, needFall: false, destroying: false, ExitSwapPending73: false,
    };
}
