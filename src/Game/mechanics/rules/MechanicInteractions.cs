using System.Diagnostics.CodeAnalysis;
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>The way of a hit from a cell to the object that stands on it or next to it.</summary>
public static class MechanicInteractions
{
    /// <summary>The board's own cell in the place of the given one.</summary>
    [return: NotNullIfNotNull(nameof(cell))]
    public static Square? CanonicalCell(Square? cell) => cell?.field.NullIfDestroyed()?.GetSquare(cell.col, cell.row) ?? cell;

    /// <summary>What lies in the cell is out of reach: below an object, or just uncovered by this very event.</summary>
    public static bool IsShielded(Square? cell, MechanicHit hit) =>
        CanonicalCell(cell) is { } boardCell && (boardCell.Mechanic.Exists() || MechanicBoard.SuppressRevealHit(boardCell, hit));

    /// <summary>Offers the hit to the object on the cell; true when nothing below it is to be hit.</summary>
    public static bool TryHitTop(Square? cell, ref MechanicHit hit)
    {
        if (CanonicalCell(cell) is not { } boardCell) return false;
        if (MechanicBoard.SuppressRevealHit(boardCell, hit)) return true;
        if (!boardCell.Mechanic.Exists()) return false;
        if (hit.EventId <= 0) hit = MechanicHits.New(MechanicHitKind.PowerUp, hit.Color);
        boardCell.Mechanic.ReceiveAt(boardCell, hit);
        return true;
    }

    /// <summary>Offers the hit to the object on the cell, else to those beside it; true when the cell's own block is spared.</summary>
    public static bool Route(Square? cell, MechanicHit hit)
    {
        if (CanonicalCell(cell) is not { field: { } board } boardCell) return false;
        if (TryHitTop(boardCell, ref hit)) return true;
        if (board.fieldData.mechanics.Count == 0 || hit.EventId <= 0 || !boardCell.CanGoInto()) return false;
        var adjacentHit = hit.AsAdjacent();
        foreach (var neighbour in boardCell.GetAllNeghborsCross())
        {
            if (!neighbour.IsNone() && neighbour.Mechanic.Exists()) neighbour.Mechanic.ReceiveAt(neighbour, adjacentHit);
        }
        return false;
    }
}
