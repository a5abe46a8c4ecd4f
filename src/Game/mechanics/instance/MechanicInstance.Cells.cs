using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>This part of the class blocks the cells under an object, such as a vase, and frees cells when the object or a part of it is cleared.</summary>
public sealed partial class MechanicInstance
{
    /// <summary>The maximum number of objects, including other covers, that can lie under a cover on the same cell.</summary>
    private const int MaxObjectsBelowCover = 8;

    /// <summary>Returns whether the object still blocks the cell. Cleared cells can stay blocked until the whole object is cleared.</summary>
    public bool IsOccupyingCell(Square cell) => cell.subSquares.Contains(proxy);

    private void Claim(Square cell)
    {
        cell.subSquares.Add(proxy);
        cell.type = SquareTypes.SolidBlock;
        cell.Mechanic = this;
    }

    /// <summary>Lets pieces enter the given cells again, except where this object covered another object.</summary>
    /// <param name="beforeNotification">Called when all cells are free, but before the board is notified that they are empty.</param>
    private void ReleaseCells(IEnumerable<Square> cellsToRelease, Action? beforeNotification = null)
    {
        Square[] releasedCells = [.. cellsToRelease];
        Array.ForEach(releasedCells, ReleaseCell);
        beforeNotification?.Invoke();
        foreach (var cell in releasedCells)
        {
            // Notify the board that the cell is empty, so that pieces can fall there. Assigning null again sends this notification.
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

    /// <summary>Shows the object or piece that lay below a cover, after the cover has lost its last layer on this cell.</summary>
    private void RevealCell(Square cell, MechanicHit hit)
    {
        if (cell.Mechanic != this) return;
        ReleaseCell(cell);
        if (cell.Mechanic is { IsCover: false } uncovered)
        {
            uncovered.exposedByEvent = hit.EventId;
            uncovered.view.RefreshDarkOverlay();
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

    /// <summary>Returns the uppermost object below this cover that hasn't been cleared from the cell yet. Null if there is none.</summary>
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
