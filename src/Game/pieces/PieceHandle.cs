using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A reference to a pooled piece that becomes invalid when the piece is removed or reused. For code that runs over several frames.</summary>
public readonly record struct PieceHandle(Item? Item, int Generation)
{
    /// <summary>True if the piece is active and hasn't been returned to its pool since the handle was created.</summary>
    public bool IsStillValid => Item is { IsActive: true } piece && piece.Juice24Generation == Generation;

    public bool IsOnBoard(FieldBoard? board) => IsStillValid && Item!.square is { } cell && cell.field == board && cell.Item == Item;
}
