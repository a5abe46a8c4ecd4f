using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Lets growing blocks spread over a board. Remembers in which moves a block last grew and was last destroyed.</summary>
internal sealed class BlockGrowth
{
    public int LastMoveIDWithBlockDestruction = -1;
    public int LastMoveIDWithBlockGrowth = -1;

    /// <summary>Creates a growing block on the first neighbouring cell with a plain piece. Returns null if no neighbouring cell is suitable.</summary>
    public static ThrivingBlock? GrowIntoNeighbourCell(Square sourceCell)
    {
        var cell = sourceCell.GetAllNeghborsCross()
            .Find(static cell => cell.type == SquareTypes.EmptySquare && cell.CanGoInto() && CanGrowOverPiece(cell.Item));
        if (cell?.Item is not { } piece) return null;
        cell.CreateObstacle(SquareTypes.ThrivingBlock, 1);
        // Remove the piece that the new block covers, without an animation.
        cell.Item = null;
        piece.square = null;
        ObjectPooler.Instance.PutBack(piece.Object);
        return cell.GetSubSquare() as ThrivingBlock;
    }

    /// <summary>True if an object such as a vase covers this layer. Covered layers don't grow and can't be hit.</summary>
    public static bool IsLayerCoveredByObject(Square layer) => (layer.mainSquare ?? layer).Mechanic != null;

    public static bool CanGrowOverPiece(Item? piece) => piece is
    {
        currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE, falling: false, needFall: false, destroying: false, ExitSwapPending73: false,
    };
}
