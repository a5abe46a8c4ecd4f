using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Colours around a cell.</summary>
public partial class Square
{
    private static readonly WorldLocal<FloodMarks> marks = new(() => new FloodMarks());

    private int floodMark;

    /// <summary>A piece that a line of this colour can use.</summary>
    public static bool HasMatchColor74(Square? cell, int color) =>
        cell?.item is { Combinable: true } piece && CanMatch(piece) && piece.color == color;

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

    private static bool CanMatch(Item piece) => piece.currentType is not (ItemsTypes.INGREDIENT or ItemsTypes.MULTICOLOR);

    /// <summary>
    /// The connected pieces of this piece's colour, walls respected; none when there are fewer than <paramref name="matches"/>.
    /// Which lines and shapes they form is the match search's business.
    /// </summary>
    /// <returns>A list that is kept: it holds until the next search.</returns>
    /// <param name="countedSquaresGlobal">Pieces that belong to other groups already; those found are added.</param>
    public List<Item> FindMatchesAround(int matches = 3, HashSet<Item>? countedSquaresGlobal = null)
    {
        var found = marks.Value.Found;
        found.Clear();
        if (item is not { Combinable: true } start) return found;
        Flood(this, start.color, ++marks.Value.Last, countedSquaresGlobal, found);
        if (found.Count < matches) found.Clear();
        countedSquaresGlobal?.UnionWith(found);
        return found;
    }

    private static void Flood(Square? cell, int color, int mark, HashSet<Item>? counted, List<Item> found)
    {
        if (cell == null || cell.floodMark == mark) return;
        cell.floodMark = mark;
        if (cell.item is not { destroying: false, falling: false, Combinable: true } piece) return;
        if (piece.color != color || !CanMatch(piece) || counted?.Contains(piece) == true) return;
        found.Add(piece);
        Flood(cell.GetNeighborTop(), color, mark, counted, found);
        Flood(cell.GetNeighborBottom(), color, mark, counted, found);
        Flood(cell.GetNeighborLeft(), color, mark, counted, found);
        Flood(cell.GetNeighborRight(), color, mark, counted, found);
    }

    private sealed class FloodMarks
    {
        public int Last;
        public readonly List<Item> Found = new(FieldBoard.UsualCells);
    }
}
