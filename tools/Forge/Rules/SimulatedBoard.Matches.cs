namespace Tarnvik.Forge;

/// <summary>Matches, and the swaps that make them.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MinMatchLength = 3;

    // Notes of the search, kept for the next one.
    private readonly int[] groupCells, groupIds;
    private int groupSize, lastGroupId;

    /// <summary>All matches of the board.</summary>
    public List<Match> FindMatches()
    {
        var found = new List<Match>();
        var first = lastGroupId;
        foreach (var cell in Layout.Cells)
        {
            if (groupIds[cell] > first || !StartsMatch(cell)) continue;
            CollectColourGroup(cell);
            ExtractMatches(found);
        }
        return found;
    }

    /// <summary>The matches through two cells.</summary>
    public List<Match> FindMatchesAt(int a, int b)
    {
        var found = new List<Match>();
        if (PieceColours[a] >= 0 && MakesMatch(a)) Find(a);
        if (PieceColours[b] >= 0 && MakesMatch(b)) Find(b);
        return found;

        void Find(int cell)
        {
            CollectColourGroup(cell);
            ExtractMatches(found);
        }
    }

    /// <summary>The cell is the first of a line of three or of a square.</summary>
    private bool StartsMatch(int cell)
    {
        var colour = PieceColours[cell];
        if (colour < 0) return false;
        var down = Layout.RowStride;
        var right = PieceColours[cell + 1] == colour && Layout.OpenSides[cell][1];
        var below = PieceColours[cell + down] == colour && Layout.OpenSides[cell][3];
        return (right && PieceColours[cell + 2] == colour && Layout.OpenSides[cell + 1][1])
            || (below && PieceColours[cell + 2 * down] == colour && Layout.OpenSides[cell + down][3])
            || ((right || below) && IsSquare(cell, colour));
    }

    /// <summary>Four of a colour from this upper left cell. One wall may stand between them: they hold together round its end.</summary>
    private bool IsSquare(int corner, int colour)
    {
        var across = corner + Layout.RowStride + 1;
        if (PieceColours[corner] != colour || PieceColours[across] != colour || PieceColours[corner + 1] != colour || PieceColours[across - 1] != colour) return false;
        ReadOnlySpan<bool> ways = [Layout.OpenSides[corner][1], Layout.OpenSides[corner][3], Layout.OpenSides[across][0], Layout.OpenSides[across][2]];
        return ways.Count(false) <= 1;
    }

    /// <summary>Some line of three or square runs through the cell.</summary>
    public bool MakesMatch(int cell)
    {
        var colour = PieceColours[cell];
        int left = Run(0), right = Run(1), up = Run(2), down = Run(3);
        if (left + right >= 2 || up + down >= 2) return true;
        var above = cell - Layout.RowStride;
        return left + right + up + down > 0
            && (IsSquare(cell, colour) || IsSquare(cell - 1, colour) || IsSquare(above, colour) || IsSquare(above - 1, colour));

        int Run(int way)
        {
            var (count, step) = (0, Layout.SideOffsets[way]);
            for (var at = cell; count < 2 && Layout.OpenSides[at][way] && PieceColours[at + step] == colour; at += step) count++;
            return count;
        }
    }

    /// <summary>The connected pieces of one colour.</summary>
    private void CollectColourGroup(int start)
    {
        var colour = PieceColours[start];
        // Every second number: the one between marks what has been taken out of a group.
        groupIds[start] = lastGroupId += 2;
        groupCells[0] = start;
        groupSize = 1;
        for (var i = 0; i < groupSize; i++)
        {
            foreach (var cell in Layout.Neighbours[groupCells[i]])
            {
                if (PieceColours[cell] != colour || groupIds[cell] == lastGroupId) continue;
                groupIds[cell] = lastGroupId;
                groupCells[groupSize++] = cell;
            }
        }
    }

    /// <summary>The best shape first, then what is left of the group; full lines that touch a shape burn with it.</summary>
    private void ExtractMatches(List<Match> found)
    {
        if (groupSize < MinMatchLength) return;
        var left = groupSize;
        foreach (var shape in matchPatterns.All)
        {
            for (var i = 0; i < groupSize && shape.CellOffsets.Length <= left; i++)
            {
                if (GroupContains(groupCells[i], shape.CellOffsets)) left -= Extract(found, shape.SpecialKind, [.. shape.CellOffsets.Select(step => groupCells[i] + step)]);
            }
        }
        for (var i = 0; i < groupSize && left >= MinMatchLength; i++)
        {
            if (groupIds[groupCells[i]] != lastGroupId) continue;
            var line = LineThrough(groupCells[i], 1);
            if (line.Length < MinMatchLength) line = LineThrough(groupCells[i], Layout.RowStride);
            if (line.Length >= MinMatchLength) left -= Extract(found, ItemsTypes.NONE, line);
        }
    }

    private bool GroupContains(int corner, int[] steps)
    {
        foreach (var step in steps)
        {
            var cell = corner + step;
            if ((uint)cell >= (uint)groupIds.Length || groupIds[cell] != lastGroupId) return false;
        }
        return true;
    }

    private int Extract(List<Match> found, ItemsTypes kind, int[] cells)
    {
        var all = new List<int>(cells);
        for (var i = 0; i < all.Count; i++)
        {
            Join(LineThrough(all[i], 1));
            Join(LineThrough(all[i], Layout.RowStride));
        }
        found.Add(new Match(kind, [.. all]));
        foreach (var cell in all) groupIds[cell] = lastGroupId + 1;
        return all.Count;

        void Join(int[] line)
        {
            if (line.Length < MinMatchLength) return;
            foreach (var cell in line)
            {
                if (!all.Contains(cell)) all.Add(cell);
            }
        }
    }

    private int[] LineThrough(int cell, int step)
    {
        var first = cell;
        while (groupIds[first - step] == lastGroupId) first -= step;
        var length = 1;
        while (groupIds[first + length * step] == lastGroupId) length++;
        var run = new int[length];
        for (var i = 0; i < length; i++) run[i] = first + i * step;
        return run;
    }
}
