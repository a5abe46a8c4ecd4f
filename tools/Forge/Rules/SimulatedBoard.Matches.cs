namespace Tarnvik.Forge;

/// <summary>Finds the matches on the simulated board, and the special pieces that these matches create.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MinMatchLength = 3;

    // Buffers for finding matches. They are reused, because the simulation searches for matches very often.
    private readonly int[] colourGroupCells, colourGroupIds;
    private int colourGroupSize, lastColourGroupId;

    public List<Match> FindMatches()
    {
        var matches = new List<Match>();
        var first = lastColourGroupId;
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (colourGroupIds[cell] > first || !IsFirstCellOfMatch(cell)) continue;
            CollectColourGroup(cell);
            SplitColourGroupIntoMatches(matches);
        }
        return matches;
    }

    public List<Match> FindMatchesAt(int firstCell, int secondCell)
    {
        var matches = new List<Match>();
        if (PieceColours[firstCell] >= 0 && IsPartOfMatch(firstCell)) AddMatchesAt(firstCell);
        if (PieceColours[secondCell] >= 0 && IsPartOfMatch(secondCell)) AddMatchesAt(secondCell);
        return matches;

        void AddMatchesAt(int cell)
        {
            CollectColourGroup(cell);
            SplitColourGroupIntoMatches(matches);
        }
    }

    /// <summary>True if a line of three or a square of four pieces of the same colour starts in this cell.</summary>
    private bool IsFirstCellOfMatch(int cell)
    {
        var colour = PieceColours[cell];
        if (colour < 0) return false;
        var down = Layout.RowStride;
        var right = PieceColours[cell + 1] == colour && Layout.IsSideOpenByCell[cell][1];
        var below = PieceColours[cell + down] == colour && Layout.IsSideOpenByCell[cell][3];
        return (right && PieceColours[cell + 2] == colour && Layout.IsSideOpenByCell[cell + 1][1])
            || (below && PieceColours[cell + 2 * down] == colour && Layout.IsSideOpenByCell[cell + down][3])
            || ((right || below) && IsTwoByTwoOfColour(cell, colour));
    }

    /// <summary>True if a square of 2 × 2 cells has this colour. One wall between two of the cells is allowed, because all four are still connected.</summary>
    private bool IsTwoByTwoOfColour(int upperLeftCell, int colour)
    {
        var oppositeCorner = upperLeftCell + Layout.RowStride + 1;
        if (PieceColours[upperLeftCell] != colour || PieceColours[oppositeCorner] != colour || PieceColours[upperLeftCell + 1] != colour
            || PieceColours[oppositeCorner - 1] != colour) return false;
        ReadOnlySpan<bool> openSides = [
            Layout.IsSideOpenByCell[upperLeftCell][1], Layout.IsSideOpenByCell[upperLeftCell][3], Layout.IsSideOpenByCell[oppositeCorner][0],
            Layout.IsSideOpenByCell[oppositeCorner][2]];
        return openSides.Count(false) <= 1;
    }

    /// <summary>True if the cell belongs to a match: to a line of three pieces of the same colour, or to a square of four.</summary>
    public bool IsPartOfMatch(int cell)
    {
        var colour = PieceColours[cell];
        int left = CountSameColour(0), right = CountSameColour(1), up = CountSameColour(2), down = CountSameColour(3);
        if (left + right >= 2 || up + down >= 2) return true;
        var above = cell - Layout.RowStride;
        return left + right + up + down > 0
            && (IsTwoByTwoOfColour(cell, colour) || IsTwoByTwoOfColour(cell - 1, colour) || IsTwoByTwoOfColour(above, colour)
                || IsTwoByTwoOfColour(above - 1, colour));

        int CountSameColour(int side)
        {
            var (count, step) = (0, Layout.NeighbourIndexOffsets[side]);
            for (var current = cell; count < 2 && Layout.IsSideOpenByCell[current][side] && PieceColours[current + step] == colour; current += step) count++;
            return count;
        }
    }

    /// <summary>Finds all connected pieces of the same colour, starting from this cell.</summary>
    private void CollectColourGroup(int start)
    {
        var colour = PieceColours[start];
        // Each colour group gets an even ID. The next odd number marks the cells of the group that already belong to a match.
        colourGroupIds[start] = lastColourGroupId += 2;
        colourGroupCells[0] = start;
        colourGroupSize = 1;
        for (var i = 0; i < colourGroupSize; i++)
        {
            foreach (var cell in Layout.NeighbourCells[colourGroupCells[i]])
            {
                if (PieceColours[cell] != colour || colourGroupIds[cell] == lastColourGroupId) continue;
                colourGroupIds[cell] = lastColourGroupId;
                colourGroupCells[colourGroupSize++] = cell;
            }
        }
    }

    /// <summary>Divides a group of connected pieces into matches. First looks for shapes that earn special pieces, in the same order as the game.</summary>
    private void SplitColourGroupIntoMatches(List<Match> matches)
    {
        if (colourGroupSize < MinMatchLength) return;
        var remainingCells = colourGroupSize;
        foreach (var shape in matchPatterns.AllPatterns)
        {
            for (var i = 0; i < colourGroupSize && shape.CellOffsets.Length <= remainingCells; i++)
            {
                if (DoesColourGroupContain(colourGroupCells[i], shape.CellOffsets))
                    remainingCells -= AddMatch(matches, shape.EarnedSpecialType, [.. shape.CellOffsets.Select(step => colourGroupCells[i] + step)]);
            }
        }
        for (var i = 0; i < colourGroupSize && remainingCells >= MinMatchLength; i++)
        {
            if (colourGroupIds[colourGroupCells[i]] != lastColourGroupId) continue;
            var line = FindLineThrough(colourGroupCells[i], 1);
            if (line.Length < MinMatchLength) line = FindLineThrough(colourGroupCells[i], Layout.RowStride);
            if (line.Length >= MinMatchLength) remainingCells -= AddMatch(matches, ItemsTypes.NONE, line);
        }
    }

    private bool DoesColourGroupContain(int corner, int[] offsets)
    {
        foreach (var offset in offsets)
        {
            var cell = corner + offset;
            if ((uint)cell >= (uint)colourGroupIds.Length || colourGroupIds[cell] != lastColourGroupId) return false;
        }
        return true;
    }

    private int AddMatch(List<Match> matches, ItemsTypes earnedSpecialType, int[] cells)
    {
        // Add all lines of three or more pieces that run through the match.
        var matchedCells = new List<int>(cells);
        for (var i = 0; i < matchedCells.Count; i++)
        {
            AddIfMatchingLine(FindLineThrough(matchedCells[i], 1));
            AddIfMatchingLine(FindLineThrough(matchedCells[i], Layout.RowStride));
        }
        matches.Add(new Match(earnedSpecialType, [.. matchedCells]));
        foreach (var cell in matchedCells) colourGroupIds[cell] = lastColourGroupId + 1;
        return matchedCells.Count;

        void AddIfMatchingLine(int[] line)
        {
            if (line.Length < MinMatchLength) return;
            foreach (var cell in line)
            {
                if (!matchedCells.Contains(cell)) matchedCells.Add(cell);
            }
        }
    }

    private int[] FindLineThrough(int cell, int step)
    {
        var first = cell;
        while (colourGroupIds[first - step] == lastColourGroupId) first -= step;
        var length = 1;
        while (colourGroupIds[first + length * step] == lastColourGroupId) length++;
        var lineCells = new int[length];
        for (var i = 0; i < length; i++) lineCells[i] = first + i * step;
        return lineCells;
    }
}
