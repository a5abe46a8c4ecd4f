using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One match: where its pieces lie and what it earns.</summary>
public sealed record MatchShape(ItemsTypes Kind, GridPos[] Cells);

/// <summary>Reads the matches out of a group of connected cells with one colour.</summary>
public static class MatchShapes
{
    /// <summary>The shortest line that is a match.</summary>
    public const int Line = 3;

    /// <summary>
    /// The best shape first, then whatever else of the group still is a match. Full lines that touch a shape burn with it;
    /// neighbours that only have the right colour stay.
    /// </summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="wanted">Look for this special piece only; a stripe stands for both stripes.</param>
    public static List<MatchShape> Read(IEnumerable<GridPos> group, ItemsTypes wanted = ItemsTypes.NONE)
    {
        var found = new List<MatchShape>();
        var rest = new HashSet<GridPos>(group);
        if (rest.Count < Line) return found;

        foreach (var pattern in PieceTemplates.Patterns)
        {
            if (wanted != ItemsTypes.NONE && !Same(wanted, pattern.Kind)) continue;
            while (pattern.FindIn(rest) is { } cells) Take(pattern.Kind, cells);
        }
        while (FirstLine(rest) is { } line) Take(ItemsTypes.NONE, line);
        return found;

        void Take(ItemsTypes kind, GridPos[] cells)
        {
            var all = WithTouchingLines(cells, rest);
            rest.ExceptWith(all);
            found.Add(new MatchShape(kind, [.. all]));
        }
    }

    private static bool Same(ItemsTypes wanted, ItemsTypes kind) => wanted == kind || wanted.IsStriped() && kind.IsStriped();

    private static GridPos[]? FirstLine(HashSet<GridPos> cells)
    {
        foreach (var cell in cells)
        {
            if (Run(cells, cell, across: true) is { Length: > 0 } row) return row;
            if (Run(cells, cell, across: false) is { Length: > 0 } column) return column;
        }
        return null;
    }

    private static List<GridPos> WithTouchingLines(GridPos[] shape, HashSet<GridPos> group)
    {
        var all = new List<GridPos>(shape);
        for (var i = 0; i < all.Count; i++)
        {
            Join(Run(group, all[i], across: true));
            Join(Run(group, all[i], across: false));
        }
        return all;

        void Join(GridPos[] line)
        {
            foreach (var cell in line)
            {
                if (!all.Contains(cell)) all.Add(cell);
            }
        }
    }

    /// <summary>The straight run through a cell; none when it is too short for a match.</summary>
    private static GridPos[] Run(HashSet<GridPos> cells, GridPos through, bool across)
    {
        GridPos step = across ? (1, 0) : (0, 1), back = across ? (-1, 0) : (0, -1);
        var first = through;
        while (cells.Contains(first + back)) first += back;
        var length = 1;
        for (var next = first + step; cells.Contains(next); next += step) length++;
        if (length < Line) return [];
        var run = new GridPos[length];
        for (var i = 0; i < length; i++)
        {
            run[i] = first;
            first += step;
        }
        return run;
    }
}
