using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Colours around a cell.</summary>
public partial class Square
{
    private static readonly WorldLocal<FloodFillState> floodState = new(() => new FloodFillState());

    private int lastFloodMark;

    /// <summary>A piece that a line of this colour can use.</summary>
    public static bool HasMatchColor74(Square? cell, int color) =>
        cell?.item is { Combinable: true } piece && piece.color == color;

    /// <summary>How many of this colour already lie in line with the cell, along the better axis. At 2 one more makes a match.</summary>
    public int GetMatchColorAround(int col) =>
        Math.Max(
            CountColorInLine(Directions.Up, col) + CountColorInLine(Directions.Down, col),
            CountColorInLine(Directions.Left, col) + CountColorInLine(Directions.Right, col));

    private int CountColorInLine(Vector2 dir, int color)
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
        var found = floodState.Value.FoundPieces;
        found.Clear();
        if (item is { Combinable: true } start) FloodFill(this, start.color, ++floodState.Value.LastMark, found);
        return found;
    }

    private static void FloodFill(Square? cell, int color, int mark, List<Item> found)
    {
        if (cell == null || cell.lastFloodMark == mark) return;
        cell.lastFloodMark = mark;
        if (cell.item is not { destroying: false, falling: false, Combinable: true } piece || piece.color != color) return;
        found.Add(piece);
        FloodFill(cell.GetNeighborTop(), color, mark, found);
        FloodFill(cell.GetNeighborBottom(), color, mark, found);
        FloodFill(cell.GetNeighborLeft(), color, mark, found);
        FloodFill(cell.GetNeighborRight(), color, mark, found);
    }

    private sealed class FloodFillState
    {
        public int LastMark;
        public readonly List<Item> FoundPieces = new(FieldBoard.InitialCellCapacity);
    }
}
