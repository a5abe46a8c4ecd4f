using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// A piece in one of its uses. The pool hands out again what has burned, so work that spans frames keeps a stamp,
/// and leaves the piece alone when it is stale.
/// </summary>
public readonly record struct PieceHandle(Item? Item, int Generation)
{
    /// <summary>Nothing has taken the piece away since.</summary>
    public bool IsSamePieceInUse => Item is { IsActive: true } piece && piece.Juice24Generation == Generation;

    /// <summary>It is the same, and has a cell of that board for itself.</summary>
    public bool IsInCellOfBoard(FieldBoard? board) => IsSamePieceInUse && Item!.square is { } cell && cell.field == board && cell.Item == Item;
}
