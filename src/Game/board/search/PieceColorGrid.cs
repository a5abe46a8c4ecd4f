using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// The colours of a board as plain numbers: all that matches depend on. Searching, trying a swap and recolouring
/// need no pieces.
/// </summary>
public sealed class PieceColorGrid(int cols, int rows)
{
    /// <summary>No piece, or one that never matches.</summary>
    public const int NoColor = -1;

    private static readonly GridPos[] NeighbourCellOffsets = [(0, -1), (0, 1), (-1, 0), (1, 0)];

    private readonly int[] colors = CreateEmptyColors(cols * rows);
    private readonly HashSet<(GridPos, GridPos)> walls = [];
    private readonly MatchFinder matchFinder = new();

    public int this[GridPos cell]
    {
        get => Contains(cell) ? colors[cell.Y * cols + cell.X] : NoColor;
        set => colors[cell.Y * cols + cell.X] = value;
    }

    public bool Contains(GridPos cell) => cell.X >= 0 && cell.X < cols && cell.Y >= 0 && cell.Y < rows;

    /// <summary>Nothing connects the two cells.</summary>
    public void AddWall(GridPos a, GridPos b)
    {
        walls.Add((a, b));
        walls.Add((b, a));
    }

    public void Swap(GridPos a, GridPos b) => (this[a], this[b]) = (this[b], this[a]);

    /// <summary>The connected cells of the colour at this place, itself included; empty where nothing can match.</summary>
    public List<GridPos> FindConnectedCells(GridPos from)
    {
        var group = new List<GridPos>();
        var color = this[from];
        if (color == NoColor) return group;
        group.Add(from);
        for (var i = 0; i < group.Count; i++)
        {
            foreach (var offset in NeighbourCellOffsets)
            {
                var neighbour = group[i] + offset;
                if (this[neighbour] != color || group.Contains(neighbour)) continue;
                if (walls.Count > 0 && walls.Contains((group[i], neighbour))) continue;
                group.Add(neighbour);
            }
        }
        return group;
    }

    /// <summary>All matches of the board, in reading order of their groups.</summary>
    public List<FoundMatch> FindMatches(ItemsTypes specialType = ItemsTypes.NONE)
    {
        var matches = new MatchList();
        var searchedCells = new bool[colors.Length];
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < cols; x++)
            {
                if (searchedCells[y * cols + x]) continue;
                var group = FindConnectedCells((x, y));
                foreach (var cell in group) searchedCells[cell.Y * cols + cell.X] = true;
                matchFinder.FindMatches(group, matches, specialType);
            }
        }
        return matches;
    }

    /// <summary>The matches that would run through either cell after these two changed places.</summary>
    public List<FoundMatch> FindMatchesAfterSwap(GridPos a, GridPos b, ItemsTypes specialType = ItemsTypes.NONE)
    {
        var matches = new MatchList();
        Swap(a, b);
        matchFinder.FindMatches(FindConnectedCells(a), matches, specialType);
        matchFinder.FindMatches(FindConnectedCells(b), matches, specialType);
        Swap(a, b);
        return matches;
    }

    /// <summary>Digits are colours, everything else is no piece; rows are separated by "/".</summary>
    public static PieceColorGrid Parse(string text)
    {
        var lines = text.Split('/');
        var grid = new PieceColorGrid(lines.Max(static line => line.Length), lines.Length);
        for (var y = 0; y < lines.Length; y++)
        {
            for (var x = 0; x < lines[y].Length; x++)
            {
                if (char.IsAsciiDigit(lines[y][x])) grid[(x, y)] = lines[y][x] - '0';
            }
        }
        return grid;
    }

    private static int[] CreateEmptyColors(int count)
    {
        var colors = new int[count];
        Array.Fill(colors, NoColor);
        return colors;
    }
}
