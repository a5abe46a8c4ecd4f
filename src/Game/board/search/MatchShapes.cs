using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One match: where its pieces lie and what it earns.</summary>
public sealed record MatchShape(ItemsTypes Kind, GridPos[] Cells);

/// <summary>Gets the matches that a search finds.</summary>
public interface IShapes
{
    /// <param name="kind">What the match earns.</param>
    /// <param name="cells">Lent for this call.</param>
    void Add(ItemsTypes kind, List<GridPos> cells);
}

public sealed class ShapeList : List<MatchShape>, IShapes
{
    public void Add(ItemsTypes kind, List<GridPos> cells) => Add(new MatchShape(kind, [.. cells]));
}

/// <summary>Reads the matches out of groups of connected cells with one colour. Its lists serve one search after the other.</summary>
public sealed class MatchShapes
{
    /// <summary>The shortest line that is a match.</summary>
    public const int Line = 3;

    private readonly HashSet<GridPos> rest = [];
    private readonly List<GridPos> burning = new(FieldBoard.UsualCells);

    /// <summary>
    /// Adds the best shape first, then whatever else of the group still is a match. Full lines that touch a shape burn with it;
    /// neighbours that only have the right colour stay.
    /// </summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="found">Gets the matches.</param>
    /// <param name="wanted">Look for this special piece only; a stripe stands for both stripes.</param>
    public void Read(List<GridPos> group, IShapes found, ItemsTypes wanted = ItemsTypes.NONE)
    {
        if (group.Count < Line) return;
        rest.Clear();
        foreach (var cell in group) rest.Add(cell);

        foreach (var pattern in PieceTemplates.Patterns)
        {
            if (wanted != ItemsTypes.NONE && !Same(wanted, pattern.Kind)) continue;
            while (pattern.FindIn(rest, burning)) Burn(pattern.Kind, found);
        }
        while (LightLine()) Burn(ItemsTypes.NONE, found);
    }

    private static bool Same(ItemsTypes wanted, ItemsTypes kind) => wanted == kind || wanted.IsStriped() && kind.IsStriped();

    private bool LightLine()
    {
        foreach (var cell in rest)
        {
            if (LightRun(cell, across: true) || LightRun(cell, across: false)) return true;
        }
        return false;
    }

    /// <summary>Takes what burns out of the group, and the lines that touch it.</summary>
    private void Burn(ItemsTypes kind, IShapes found)
    {
        for (var i = 0; i < burning.Count; i++)
        {
            LightRun(burning[i], across: true);
            LightRun(burning[i], across: false);
        }
        foreach (var cell in burning) rest.Remove(cell);
        found.Add(kind, burning);
        burning.Clear();
    }

    /// <summary>The straight run through a cell burns, unless it is too short for a match.</summary>
    private bool LightRun(GridPos through, bool across)
    {
        GridPos step = across ? (1, 0) : (0, 1), back = across ? (-1, 0) : (0, -1);
        var first = through;
        while (rest.Contains(first + back)) first += back;
        var length = 1;
        for (var next = first + step; rest.Contains(next); next += step) length++;
        if (length < Line) return false;
        for (var cell = first; length > 0; cell += step, length--)
        {
            if (!burning.Contains(cell)) burning.Add(cell);
        }
        return true;
    }
}
