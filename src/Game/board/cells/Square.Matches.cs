using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>This part finds pieces of the same colour around the cell.</summary>
public partial class Square
{
    private static readonly PerWorldValue<FloodFillState> floodFillState = new(() => new FloodFillState());

    private int lastFloodFillId;

    public static bool HasMatchColor74(Square? cell, int color) =>
        cell?.item is { Combinable: true } piece && piece.color == color;

    /// <summary>
    /// Counts the adjoining pieces of this colour in the cell's row and in its column, and returns the larger number. If it is at least 2, a piece of this
    /// colour in the cell makes a match.
    /// </summary>
    public int GetMatchColorAround(int col) =>
        Math.Max(
            CountColorInLine(Directions.Up, col) + CountColorInLine(Directions.Down, col),
            CountColorInLine(Directions.Left, col) + CountColorInLine(Directions.Right, col));

    private int CountColorInLine(Vector2 dir, int color)
    {
        if (GetNeighbour(dir) is not { } first || !HasMatchColor74(first, color)) return 0;
        return HasMatchColor74(first.GetNeighbour(dir), color) ? 2 : 1;
    }

    /// <summary>Finds all connected pieces of the same colour as the piece in this cell. <see cref="MatchFinder"/> then finds the matches among them.</summary>
    /// <returns>A shared list, which the next call overwrites.</returns>
    public List<Item> FindMatchesAround()
    {
        var connectedPieces = floodFillState.Value.ConnectedSameColorPieces;
        connectedPieces.Clear();
        if (item is { Combinable: true } start) CollectConnectedPieces(this, start.color, ++floodFillState.Value.LastFloodFillId, connectedPieces);
        return connectedPieces;
    }

    private static void CollectConnectedPieces(Square? cell, int color, int floodFillId, List<Item> connectedPieces)
    {
        if (cell == null || cell.lastFloodFillId == floodFillId) return;
        cell.lastFloodFillId = floodFillId;
        if (cell.item is not { destroying: false, falling: false, Combinable: true } piece || piece.color != color) return;
        connectedPieces.Add(piece);
        // Neighbours behind a wall are returned as null, so the search doesn't cross walls.
        CollectConnectedPieces(cell.GetNeighborTop(), color, floodFillId, connectedPieces);
        CollectConnectedPieces(cell.GetNeighborBottom(), color, floodFillId, connectedPieces);
        CollectConnectedPieces(cell.GetNeighborLeft(), color, floodFillId, connectedPieces);
        CollectConnectedPieces(cell.GetNeighborRight(), color, floodFillId, connectedPieces);
    }

    private sealed class FloodFillState
    {
        public int LastFloodFillId;
        public readonly List<Item> ConnectedSameColorPieces = new(FieldBoard.TypicalCellCount);
    }
}
