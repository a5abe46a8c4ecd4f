using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One match: where its pieces lie and what it earns.</summary>
public sealed record FoundMatch(ItemsTypes EarnedSpecialType, GridPos[] Cells);

/// <summary>Gets the matches that a search finds.</summary>
public interface IMatchCollector
{
    /// <param name="earnedSpecialType">What the match earns.</param>
    /// <param name="cells">Lent for this call.</param>
    void Add(ItemsTypes earnedSpecialType, List<GridPos> cells);
}

public sealed class MatchList : List<FoundMatch>, IMatchCollector
{
    public void Add(ItemsTypes earnedSpecialType, List<GridPos> cells) => Add(new FoundMatch(earnedSpecialType, [.. cells]));
}

/// <summary>Reads the matches out of groups of connected cells with one colour. Its lists serve one search after the other.</summary>
public sealed class MatchFinder
{
    /// <summary>The shortest line that is a match.</summary>
    public const int MinLineLength = 3;

    private readonly HashSet<GridPos> remainingCells = [];
    private readonly List<GridPos> matchedCells = new(FieldBoard.TypicalCellCount);

    /// <summary>
    /// Adds the best shape first, then whatever else of the group still is a match. Full lines that touch a shape burn with it;
    /// neighbours that only have the right colour stay.
    /// </summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="collector">Gets the matches.</param>
    /// <param name="wantedSpecialType">Look for this special piece only; a stripe stands for both stripes.</param>
    public void FindMatches(List<GridPos> group, IMatchCollector collector, ItemsTypes wantedSpecialType = ItemsTypes.NONE)
    {
        if (group.Count < MinLineLength) return;
        remainingCells.Clear();
        foreach (var cell in group) remainingCells.Add(cell);

        foreach (var pattern in PieceTemplates.MatchPatterns)
        {
            if (wantedSpecialType != ItemsTypes.NONE && !IsSameSpecialType(wantedSpecialType, pattern.EarnedSpecialType)) continue;
            while (pattern.TryFindIn(remainingCells, matchedCells)) AddMatchToCollector(pattern.EarnedSpecialType, collector);
        }
        while (TryFindMatchingLine()) AddMatchToCollector(ItemsTypes.NONE, collector);
    }

    private static bool IsSameSpecialType(ItemsTypes wantedSpecialType, ItemsTypes earnedSpecialType) => wantedSpecialType == earnedSpecialType || wantedSpecialType.IsStriped() && earnedSpecialType.IsStriped();

    private bool TryFindMatchingLine()
    {
        foreach (var cell in remainingCells)
        {
            if (TryAddLineThrough(cell, isHorizontal: true) || TryAddLineThrough(cell, isHorizontal: false)) return true;
        }
        return false;
    }

    /// <summary>Takes what burns out of the group, and the lines that touch it.</summary>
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

    /// <summary>The straight run through a cell burns, unless it is too short for a match.</summary>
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
