namespace Tarnvik.Forge;

/// <summary>Matches, and the swaps that make them.</summary>
internal sealed partial class QuickBoard
{
    private const int Line = 3;

    // Notes of the search, kept for the next one.
    private readonly int[] group, groupOf;
    private int groupSize, lastGroup;

    /// <summary>All matches of the board.</summary>
    public List<Match> FindMatches()
    {
        var found = new List<Match>();
        var first = lastGroup;
        foreach (var cell in Ground.Cells)
        {
            if (groupOf[cell] > first || !StartsMatch(cell)) continue;
            Gather(cell);
            Read(found);
        }
        return found;
    }

    /// <summary>The matches through two cells.</summary>
    public List<Match> FindMatchesAt(int a, int b)
    {
        var found = new List<Match>();
        if (Colours[a] >= 0 && MakesMatch(a)) Find(a);
        if (Colours[b] >= 0 && MakesMatch(b)) Find(b);
        return found;

        void Find(int cell)
        {
            Gather(cell);
            Read(found);
        }
    }

    /// <summary>The cell is the first of a line of three or of a square.</summary>
    private bool StartsMatch(int cell)
    {
        var colour = Colours[cell];
        if (colour < 0) return false;
        var down = Ground.Stride;
        var right = Colours[cell + 1] == colour && Ground.Open[cell][1];
        var below = Colours[cell + down] == colour && Ground.Open[cell][3];
        return (right && Colours[cell + 2] == colour && Ground.Open[cell + 1][1])
            || (below && Colours[cell + 2 * down] == colour && Ground.Open[cell + down][3])
            || ((right || below) && IsSquare(cell, colour));
    }

    /// <summary>Four of a colour from this upper left cell. One wall may stand between them: they hold together round its end.</summary>
    private bool IsSquare(int corner, int colour)
    {
        var across = corner + Ground.Stride + 1;
        if (Colours[corner] != colour || Colours[across] != colour || Colours[corner + 1] != colour || Colours[across - 1] != colour) return false;
        ReadOnlySpan<bool> ways = [Ground.Open[corner][1], Ground.Open[corner][3], Ground.Open[across][0], Ground.Open[across][2]];
        return ways.Count(false) <= 1;
    }

    /// <summary>Some line of three or square runs through the cell.</summary>
    public bool MakesMatch(int cell)
    {
        var colour = Colours[cell];
        int left = Run(0), right = Run(1), up = Run(2), down = Run(3);
        if (left + right >= 2 || up + down >= 2) return true;
        var above = cell - Ground.Stride;
        return left + right + up + down > 0
            && (IsSquare(cell, colour) || IsSquare(cell - 1, colour) || IsSquare(above, colour) || IsSquare(above - 1, colour));

        int Run(int way)
        {
            var (count, step) = (0, Ground.Steps[way]);
            for (var at = cell; count < 2 && Ground.Open[at][way] && Colours[at + step] == colour; at += step) count++;
            return count;
        }
    }

    /// <summary>The connected pieces of one colour.</summary>
    private void Gather(int start)
    {
        var colour = Colours[start];
        // Every second number: the one between marks what has been taken out of a group.
        groupOf[start] = lastGroup += 2;
        group[0] = start;
        groupSize = 1;
        for (var i = 0; i < groupSize; i++)
        {
            foreach (var cell in Ground.Around[group[i]])
            {
                if (Colours[cell] != colour || groupOf[cell] == lastGroup) continue;
                groupOf[cell] = lastGroup;
                group[groupSize++] = cell;
            }
        }
    }

    /// <summary>The best shape first, then what is left of the group; full lines that touch a shape burn with it.</summary>
    private void Read(List<Match> found)
    {
        if (groupSize < Line) return;
        var left = groupSize;
        foreach (var shape in shapes.All)
        {
            for (var i = 0; i < groupSize && shape.Steps.Length <= left; i++)
            {
                if (Holds(group[i], shape.Steps)) left -= Take(found, shape.Kind, [.. shape.Steps.Select(step => group[i] + step)]);
            }
        }
        for (var i = 0; i < groupSize && left >= Line; i++)
        {
            if (groupOf[group[i]] != lastGroup) continue;
            var line = RunThrough(group[i], 1);
            if (line.Length < Line) line = RunThrough(group[i], Ground.Stride);
            if (line.Length >= Line) left -= Take(found, ItemsTypes.NONE, line);
        }
    }

    private bool Holds(int corner, int[] steps)
    {
        foreach (var step in steps)
        {
            var cell = corner + step;
            if ((uint)cell >= (uint)groupOf.Length || groupOf[cell] != lastGroup) return false;
        }
        return true;
    }

    private int Take(List<Match> found, ItemsTypes kind, int[] cells)
    {
        var all = new List<int>(cells);
        for (var i = 0; i < all.Count; i++)
        {
            Join(RunThrough(all[i], 1));
            Join(RunThrough(all[i], Ground.Stride));
        }
        found.Add(new Match(kind, [.. all]));
        foreach (var cell in all) groupOf[cell] = lastGroup + 1;
        return all.Count;

        void Join(int[] line)
        {
            if (line.Length < Line) return;
            foreach (var cell in line)
            {
                if (!all.Contains(cell)) all.Add(cell);
            }
        }
    }

    private int[] RunThrough(int cell, int step)
    {
        var first = cell;
        while (groupOf[first - step] == lastGroup) first -= step;
        var length = 1;
        while (groupOf[first + length * step] == lastGroup) length++;
        var run = new int[length];
        for (var i = 0; i < length; i++) run[i] = first + i * step;
        return run;
    }
}
