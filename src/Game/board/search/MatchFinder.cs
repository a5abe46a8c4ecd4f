using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed record FoundMatch(ItemsTypes EarnedSpecialType, GridPos[] Cells);

/// <summary>Receives the matches that a search finds.</summary>
public interface IMatchCollector
{
    /// <param name="earnedSpecialType">The type of special piece that the match creates. NONE for a plain match.</param>
    /// <param name="cells">The cells of the match. The search reuses this list for the next match, so copy the cells if you need them later.</param>
    void Add(ItemsTypes earnedSpecialType, List<GridPos> cells);
}

public sealed class MatchList : List<FoundMatch>, IMatchCollector
{
    public void Add(ItemsTypes earnedSpecialType, List<GridPos> cells) => Add(new FoundMatch(earnedSpecialType, [.. cells]));
}

/// <summary>Finds the matches in a group of connected cells with the same colour. Reuses its lists, so that a search allocates no memory.</summary>
public sealed class MatchFinder
{
    public const int MinLineLength = 3;

    private readonly HashSet<GridPos> remainingCells = [];
    private readonly List<GridPos> matchedCells = new(FieldBoard.TypicalCellCount);

    /// <summary>Finds the matches in a group of cells: first patterns that create special pieces, then plain lines.</summary>
    /// <param name="group">Connected cells whose pieces have the same colour.</param>
    /// <param name="wantedSpecialType">If set, finds only patterns for this type of special piece, and plain lines.</param>
    public void FindMatches(List<GridPos> group, IMatchCollector collector, ItemsTypes wantedSpecialType = ItemsTypes.NONE)
    {
        if (group.Count < MinLineLength) return;
        remainingCells.Clear();
        foreach (var cell in group) remainingCells.Add(cell);

        // The patterns are sorted by priority. If several patterns need the same piece, the first one gets it.
        foreach (var pattern in PieceCatalog.AllSpecialMatchPatterns)
        {
            if (wantedSpecialType != ItemsTypes.NONE && !IsSameSpecialType(wantedSpecialType, pattern.EarnedSpecialType)) continue;
            while (pattern.TryFindIn(remainingCells, matchedCells)) AddMatchToCollector(pattern.EarnedSpecialType, collector);
        }
        while (TryFindMatchingLine()) AddMatchToCollector(ItemsTypes.NONE, collector);
    }

    private static bool IsSameSpecialType(ItemsTypes wantedSpecialType, ItemsTypes earnedSpecialType) =>
        wantedSpecialType == earnedSpecialType || wantedSpecialType.IsStriped() && earnedSpecialType.IsStriped();

    private bool TryFindMatchingLine()
    {
        foreach (var cell in remainingCells)
        {
            if (TryAddLineThrough(cell, isHorizontal: true) || TryAddLineThrough(cell, isHorizontal: false)) return true;
        }
        return false;
    }

    /// <summary>
    /// Extends the match by every line of three or more pieces that shares a cell with it. Then reports the match and removes its cells from the search.
    /// </summary>
    private void AddMatchToCollector(ItemsTypes earnedSpecialType, IMatchCollector collector)
    {
        for (var i = 0; i < matchedCells.Count; i++)
        {
            TryAddLineThrough(matchedCells[i], isHorizontal: true);
            TryAddLineThrough(matchedCells[i], isHorizontal: false);
        }
        foreach (var cell in matchedCells) remainingCells.Remove(cell);
        collector.Add(earnedSpecialType, matchedCells);
        matchedCells.Clear();
    }

    /// <summary>Adds the straight line through a cell to the match, if the line is long enough to be a match.</summary>
    private bool TryAddLineThrough(GridPos cellOnLine, bool isHorizontal)
    {
        GridPos step = isHorizontal ? (1, 0) : (0, 1), reverseStep = isHorizontal ? (-1, 0) : (0, -1);
        var firstCell = cellOnLine;
        while (remainingCells.Contains(firstCell + reverseStep)) firstCell += reverseStep;
        var length = 1;
        for (var next = firstCell + step; remainingCells.Contains(next); next += step) length++;
        if (length < MinLineLength) return false;
        for (var cell = firstCell; length > 0; cell += step, length--)
        {
            if (!matchedCells.Contains(cell)) matchedCells.Add(cell);
        }
        return true;
    }
}
