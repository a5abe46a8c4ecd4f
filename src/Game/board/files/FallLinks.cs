namespace Tarnvik.Board;

/// <summary>The way of falling pieces over a board, as its file lays it out.</summary>
public static class FallLinks
{
    /// <summary>The cell into which pieces leave this one: the end of its teleport, else the next one along its flow.</summary>
    public static GridPos? Next(FieldData board, GridPos cell)
    {
        var here = board[cell];
        if (here.teleportCoordinatesLinked != GridPos.None) return here.teleportCoordinatesLinked;
        var side = Array.IndexOf(Directions.Sides, here.direction);
        if (side < 0) return null;
        var next = cell + Directions.Step(here.direction);
        if (!board.Contains(next) || !board[next].Exists || board[next].direction == -here.direction) return null;
        return here.separatorIndexes[side] || board[next].separatorIndexes[Opposite(side)] ? null : next;
    }

    /// <summary>Where nothing flows in: new pieces enter the board there.</summary>
    public static IEnumerable<GridPos> Mouths(FieldData board)
    {
        var cells = Cells(board).ToList();
        var fed = cells.Select(cell => Next(board, cell)).ToHashSet();
        return cells.Where(cell => !fed.Contains(cell));
    }

    /// <summary>A cell from which pieces would fall in a circle for ever.</summary>
    public static GridPos? Loop(FieldData board)
    {
        var ends = new HashSet<GridPos>();
        foreach (var start in Cells(board))
        {
            var way = new HashSet<GridPos>();
            for (GridPos? cell = start; cell is { } here && !ends.Contains(here); cell = Next(board, here))
            {
                if (!way.Add(here)) return here;
            }
            ends.UnionWith(way);
        }
        return null;
    }

    public static IEnumerable<GridPos> Cells(FieldData board)
    {
        for (var row = 0; row < board.maxRows; row++)
        {
            for (var col = 0; col < board.maxCols; col++)
            {
                if (board[(col, row)].Exists) yield return (col, row);
            }
        }
    }

    private static int Opposite(int side) => side ^ 1;
}
