using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Cells claimed, uncovered and given back.</summary>
public sealed partial class MechanicInstance
{
    /// <summary>A stack of covers and what lies under them is never deeper.</summary>
    private const int MaxObjectsBelowCover = 8;

    /// <summary>The cell hasn't been given back, though nothing may be left on it, or a cover lie over it.</summary>
    public bool IsOccupyingCell(Square cell) => cell.subSquares.Contains(proxy);

    private void Claim(Square cell)
    {
        cell.subSquares.Add(proxy);
        cell.type = SquareTypes.SolidBlock;
        cell.Mechanic = this;
    }

    /// <summary>Gives cells back to the pieces, or to what lies under a cover.</summary>
    /// <param name="beforeNotification">Run when all of them are free, before anybody hears that they are empty.</param>
    private void ReleaseCells(IEnumerable<Square> cellsToRelease, Action? beforeNotification = null)
    {
        Square[] releasedCells = [.. cellsToRelease];
        Array.ForEach(releasedCells, ReleaseCell);
        beforeNotification?.Invoke();
        foreach (var cell in releasedCells)
        {
            if (cell.Item == null) cell.Item = null;
        }
    }

    private void ReleaseCell(Square cell)
    {
        cell.subSquares.Remove(proxy);
        if (cell.Mechanic != this) return;
        cell.Mechanic = IsCover ? ResolveUnderlay(cell) : null;
        cell.subSquares.RemoveAll(static layer => !layer.Exists());
        cell.type = cell.Mechanic != null ? SquareTypes.SolidBlock : cell.subSquares.Count > 0 ? cell.subSquares[^1].type : SquareTypes.EmptySquare;
    }

    /// <summary>A cover has lost its last point on this cell: what lies there comes to light.</summary>
    private void RevealCell(Square cell, MechanicHit hit)
    {
        if (cell.Mechanic != this) return;
        ReleaseCell(cell);
        if (cell.Mechanic is { IsCover: false } uncovered)
        {
            uncovered.exposedByEvent = hit.EventId;
            uncovered.view.RefreshCoverShade();
        }
        BoardMechanics.MarkRevealed(cell, hit.EventId);
        if (cell.Mechanic != null || cell.Item != null || !cell.CanGoInto()) return;

        var preset = Board.fieldData[cell.GridPosition].item;
        if (preset != null && cell.GenItem(falling: false, preset.ItemType, preset.Color, preset) is { } piece)
        {
            piece.tutorialItem = true;
            cell.Item = piece;
        }
        else
        {
            cell.Item = null;
        }
    }

    /// <summary>The uppermost object below this cover that still stands on the cell.</summary>
    private MechanicInstance? ResolveUnderlay(Square cell)
    {
        var objectBelow = underlying[Array.IndexOf(cells, cell)];
        for (var depth = 0; depth < MaxObjectsBelowCover && objectBelow != null; depth++)
        {
            var index = Array.IndexOf(objectBelow.cells, cell);
            if (index < 0) return null;
            if (!objectBelow.IsComplete && (!objectBelow.IsCover || objectBelow.State.CellRemaining(index) > 0)) return objectBelow;
            objectBelow = objectBelow.underlying[index];
        }
        return null;
    }
}
