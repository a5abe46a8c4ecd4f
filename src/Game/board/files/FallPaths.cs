namespace Tarnvik.Board;

/// <summary>The way of falling pieces over a board, as its file lays it out.</summary>
public static class FallPaths
{
    /// <summary>The cell into which pieces leave this one: the end of its teleport, else the next one along its flow.</summary>
    public static GridPos? NextCell(FieldData board, GridPos cell)
    {
        var here = board[cell];
        if (here.teleportCoordinatesLinked != GridPos.None) return here.teleportCoordinatesLinked;
        var side = Array.IndexOf(Directions.Sides, here.direction);
        if (side < 0) return null;
        var next = cell + Directions.ToGridStep(here.direction);
        if (!board.Contains(next) || !board[next].Exists || board[next].direction == -here.direction) return null;
        return here.separatorIndexes[side] || board[next].separatorIndexes[OppositeSide(side)] ? null : next;
    }

    /// <summary>Where nothing flows in: new pieces enter the board there.</summary>
    public static IEnumerable<GridPos> FindEntryCells(FieldData board)
    {
        var cells = ExistingCells(board).ToList();
        var fed = cells.Select(cell => NextCell(board, cell)).ToHashSet();
        return cells.Where(cell => !fed.Contains(cell));
    }

    /// <summary>A cell from which pieces would fall in a circle for ever.</summary>
    public static GridPos? FindLoop(FieldData board)
    {
        var ends = new HashSet<GridPos>();
        foreach (var start in ExistingCells(board))
        {
            var way = new HashSet<GridPos>();
            for (GridPos? cell = start; cell is { } here && !ends.Contains(here); cell = NextCell(board, here))
            {
                if (!way.Add(here)) return here;
            }
            ends.UnionWith(way);
        }
        return null;
    }

    public static IEnumerable<GridPos> ExistingCells(FieldData board)
    {
        for (var row = 0; row < board.maxRows; row++)
        {
            for (var col = 0; col < board.maxCols; col++)
            {
                if (board[(col, row)].Exists) yield return (col, row);
            }
        }
    }

    private static int OppositeSide(int side) => side ^ 1;
}
