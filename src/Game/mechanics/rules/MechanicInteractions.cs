using System.Diagnostics.CodeAnalysis;
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Passes hits on a cell to the object that stands on the cell or next to it.</summary>
public static class MechanicInteractions
{
    /// <summary>A <see cref="Square"/> is either a cell or a layer (sugar, for example) on a cell. This method returns the cell in both cases.</summary>
    [return: NotNullIfNotNull(nameof(cell))]
    public static Square? CanonicalCell(Square? cell) => cell?.field.NullIfDestroyed()?.GetSquare(cell.col, cell.row) ?? cell;

    /// <summary>
    /// Returns whether an object on this cell protects the piece below from the hit. The explosion that removes the object doesn't damage the piece either.
    /// </summary>
    public static bool IsShielded(Square? cell, MechanicHit hit) =>
        CanonicalCell(cell) is { } boardCell && (boardCell.Mechanic.Exists() || MechanicBoard.SuppressRevealHit(boardCell, hit));

    /// <summary>Passes the hit to the object on the cell, if there is one. Returns true if the hit must not reach anything below the object.</summary>
    public static bool TryHitTop(Square? cell, ref MechanicHit hit)
    {
        if (CanonicalCell(cell) is not { } boardCell) return false;
        if (MechanicBoard.SuppressRevealHit(boardCell, hit)) return true;
        if (!boardCell.Mechanic.Exists()) return false;
        if (hit.EventId <= 0) hit = MechanicHits.New(MechanicHitKind.PowerUp, hit.Color);
        boardCell.Mechanic.ReceiveAt(boardCell, hit);
        return true;
    }

    /// <summary>
    /// Passes the hit to the object on the cell or, if there is none, to neighbouring objects. Returns true if the cell itself must not be damaged.
    /// </summary>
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
