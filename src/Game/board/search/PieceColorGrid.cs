using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The piece colours and walls of a board, for trying out swaps without changing any pieces.</summary>
public sealed class PieceColorGrid(int cols, int rows)
{
    /// <summary>The value of a cell without a piece, or with a piece that can't match.</summary>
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

    public void AddWall(GridPos a, GridPos b)
    {
        walls.Add((a, b));
        walls.Add((b, a));
    }

    public void Swap(GridPos a, GridPos b) => (this[a], this[b]) = (this[b], this[a]);

    /// <summary>Returns this cell and all connected cells with the same colour. Empty if the cell has no piece that can match.</summary>
    public List<GridPos> FindConnectedSameColorCells(GridPos startCell)
    {
        var group = new List<GridPos>();
        var color = this[startCell];
        if (color == NoColor) return group;
        group.Add(startCell);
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

    public List<FoundMatch> FindMatches(ItemsTypes specialType = ItemsTypes.NONE)
    {
        var matches = new MatchList();
        var searchedCells = new bool[colors.Length];
        for (var y = 0; y < rows; y++)
        {
            for (var x = 0; x < cols; x++)
            {
                if (searchedCells[y * cols + x]) continue;
                var group = FindConnectedSameColorCells((x, y));
                foreach (var cell in group) searchedCells[cell.Y * cols + cell.X] = true;
                matchFinder.FindMatches(group, matches, specialType);
            }
        }
        return matches;
    }

    public List<FoundMatch> FindMatchesAfterSwap(GridPos a, GridPos b, ItemsTypes specialType = ItemsTypes.NONE)
    {
        var matches = new MatchList();
        Swap(a, b);
        matchFinder.FindMatches(FindConnectedSameColorCells(a), matches, specialType);
        matchFinder.FindMatches(FindConnectedSameColorCells(b), matches, specialType);
        Swap(a, b);
        return matches;
    }

    /// <summary>Creates a grid from a text. Digits are colours, and all other characters are cells without a piece. "/" separates the rows.</summary>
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
