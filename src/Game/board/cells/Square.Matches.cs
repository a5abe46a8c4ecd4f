using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Colours around a cell.</summary>
public partial class Square
{
    private static readonly WorldLocal<FloodMarks> marks = new(() => new FloodMarks());

    private int floodMark;

    /// <summary>A piece that a line of this colour can use.</summary>
    public static bool HasMatchColor74(Square? cell, int color) =>
        cell?.item is { Combinable: true } piece && piece.color == color;

    /// <summary>How many of this colour already lie in line with the cell, along the better axis. At 2 one more makes a match.</summary>
    public int GetMatchColorAround(int col) =>
        Math.Max(
            InLine(Directions.Up, col) + InLine(Directions.Down, col),
            InLine(Directions.Left, col) + InLine(Directions.Right, col));

    private int InLine(Vector2 dir, int color)
    {
        if (Neighbour(dir) is not { } first || !HasMatchColor74(first, color)) return 0;
        return HasMatchColor74(first.Neighbour(dir), color) ? 2 : 1;
    }

    /// <summary>
    /// The connected pieces of this piece's colour, walls respected. Which lines and shapes they form is the match search's business.
    /// </summary>
    /// <returns>A list that is kept: it holds until the next search.</returns>
    public List<Item> FindMatchesAround()
    {
        var found = marks.Value.Found;
        found.Clear();
        if (item is { Combinable: true } start) Flood(this, start.color, ++marks.Value.Last, found);
        return found;
    }

    private static void Flood(Square? cell, int color, int mark, List<Item> found)
    {
        if (cell == null || cell.floodMark == mark) return;
        cell.floodMark = mark;
        if (cell.item is not { destroying: false, falling: false, Combinable: true } piece || piece.color != color) return;
        found.Add(piece);
        Flood(cell.GetNeighborTop(), color, mark, found);
        Flood(cell.GetNeighborBottom(), color, mark, found);
        Flood(cell.GetNeighborLeft(), color, mark, found);
        Flood(cell.GetNeighborRight(), color, mark, found);
    }

    private sealed class FloodMarks
    {
        public int Last;
        public readonly List<Item> Found = new(FieldBoard.UsualCells);
    }
}
