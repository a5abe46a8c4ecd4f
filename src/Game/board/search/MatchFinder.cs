using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One match: where its pieces lie and what it earns.</summary>
public sealed record MatchShape(ItemsTypes SpecialType, GridPos[] Cells);

/// <summary>Gets the matches that a search finds.</summary>
public interface IMatchCollector
{
    /// <param name="kind">What the match earns.</param>
    /// <param name="cells">Lent for this call.</param>
    void Add(ItemsTypes kind, List<GridPos> cells);
}

public sealed class MatchList : List<MatchShape>, IMatchCollector
{
    public void Add(ItemsTypes kind, List<GridPos> cells) => Add(new MatchShape(kind, [.. cells]));
}

/// <summary>Reads the matches out of groups of connected cells with one colour. Its lists serve one search after the other.</summary>
public sealed class MatchFinder
{
    /// <summary>The shortest line that is a match.</summary>
    public const int MinLineLength = 3;

    private readonly HashSet<GridPos> remainingCells = [];
    private readonly List<GridPos> matchedCells = new(FieldBoard.InitialCellCapacity);

    /// <summary>
    /// Adds the best shape first, then whatever else of the group still is a match. Full lines that touch a shape burn with it;
    /// neighbours that only have the right colour stay.
    /// </summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="found">Gets the matches.</param>
    /// <param name="wanted">Look for this special piece only; a stripe stands for both stripes.</param>
    public void FindMatches(List<GridPos> group, IMatchCollector found, ItemsTypes wanted = ItemsTypes.NONE)
    {
        if (group.Count < MinLineLength) return;
        remainingCells.Clear();
        foreach (var cell in group) remainingCells.Add(cell);

        foreach (var pattern in PieceTemplates.MatchPatterns)
        {
            if (wanted != ItemsTypes.NONE && !IsSameType(wanted, pattern.SpecialType)) continue;
            while (pattern.FindIn(remainingCells, matchedCells)) ReportMatch(pattern.SpecialType, found);
        }
        while (TryFindLine()) ReportMatch(ItemsTypes.NONE, found);
    }

    private static bool IsSameType(ItemsTypes wanted, ItemsTypes kind) => wanted == kind || wanted.IsStriped() && kind.IsStriped();

    private bool TryFindLine()
    {
        foreach (var cell in remainingCells)
        {
            if (TryAddLineThrough(cell, across: true) || TryAddLineThrough(cell, across: false)) return true;
        }
        return false;
    }

    /// <summary>Takes what burns out of the group, and the lines that touch it.</summary>
    private void ReportMatch(ItemsTypes kind, IMatchCollector found)
    {
        for (var i = 0; i < matchedCells.Count; i++)
        {
            TryAddLineThrough(matchedCells[i], across: true);
            TryAddLineThrough(matchedCells[i], across: false);
        }
        foreach (var cell in matchedCells) remainingCells.Remove(cell);
        found.Add(kind, matchedCells);
        matchedCells.Clear();
    }

    /// <summary>The straight run through a cell burns, unless it is too short for a match.</summary>
    private bool TryAddLineThrough(GridPos through, bool across)
    {
        GridPos step = across ? (1, 0) : (0, 1), back = across ? (-1, 0) : (0, -1);
        var first = through;
        while (remainingCells.Contains(first + back)) first += back;
        var length = 1;
        for (var next = first + step; remainingCells.Contains(next); next += step) length++;
        if (length < MinLineLength) return false;
        for (var cell = first; length > 0; cell += step, length--)
        {
            if (!matchedCells.Contains(cell)) matchedCells.Add(cell);
        }
        return true;
    }
}
