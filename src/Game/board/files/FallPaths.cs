namespace Tarnvik.Board;

/// <summary>Determines the paths on which pieces fall across a board, from the data of its level file.</summary>
public static class FallPaths
{
    /// <summary>Returns the cell into which pieces fall from this cell, possibly through a teleport. Null if there is none.</summary>
    public static GridPos? GetNextCellOnPath(FieldData board, GridPos cell)
    {
        var cellData = board[cell];
        if (cellData.teleportCoordinatesLinked != GridPos.None) return cellData.teleportCoordinatesLinked;
        var side = Array.IndexOf(Directions.LeftRightUpDown, cellData.direction);
        if (side < 0) return null;
        var next = cell + Directions.ToGridOffset(cellData.direction);
        if (!board.Contains(next) || !board[next].Exists || board[next].direction == -cellData.direction) return null;
        return cellData.separatorIndexes[side] || board[next].separatorIndexes[GetOppositeSideIndex(side)] ? null : next;
    }

    /// <summary>Returns the cells where new pieces enter the board, because no other cell passes pieces on to them.</summary>
    public static IEnumerable<GridPos> FindPieceEntryCells(FieldData board)
    {
        var cells = GetCellsExceptHoles(board).ToList();
        var cellsWithFeeder = cells.Select(cell => GetNextCellOnPath(board, cell)).ToHashSet();
        return cells.Where(cell => !cellsWithFeeder.Contains(cell));
    }

    /// <summary>Returns a cell from which pieces would fall in an endless loop. Null if there is none.</summary>
    public static GridPos? FindEndlessFallLoop(FieldData board)
    {
        var checkedCells = new HashSet<GridPos>();
        foreach (var start in GetCellsExceptHoles(board))
        {
            var path = new HashSet<GridPos>();
            for (GridPos? cell = start; cell is { } position && !checkedCells.Contains(position); cell = GetNextCellOnPath(board, position))
            {
                if (!path.Add(position)) return position;
            }
            checkedCells.UnionWith(path);
        }
        return null;
    }

    public static IEnumerable<GridPos> GetCellsExceptHoles(FieldData board)
    {
        for (var row = 0; row < board.maxRows; row++)
        {
            for (var col = 0; col < board.maxCols; col++)
            {
                if (board[(col, row)].Exists) yield return (col, row);
            }
        }
    }

    private static int GetOppositeSideIndex(int sideIndex) => sideIndex ^ 1;
}
