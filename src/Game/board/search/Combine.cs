using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A match: a group of pieces with the same colour that are destroyed together.</summary>
public sealed class Combine
{
    /// <summary>Large enough for almost all matches, so that the lists rarely have to grow.</summary>
    private const int InitialPieceCapacity = 8;

    private readonly List<PieceHandle> pieceHandles = new(InitialPieceCapacity);

    public List<Item> items { get; } = new(InitialPieceCapacity);
    public int color { get; private set; }

    /// <summary>The type of special piece that this match creates. NONE for a plain match.</summary>
    public ItemsTypes nextType { get; private set; }

    internal bool HasPieceBeingSwapped => items.Exists(static piece => piece.ExitSwapPending73);

    internal Combine Set(FieldBoard board, ItemsTypes specialType, IReadOnlyList<GridPos> cells)
    {
        items.Clear();
        pieceHandles.Clear();
        for (var i = 0; i < cells.Count; i++)
        {
            var piece = board.GetSquare(cells[i].X, cells[i].Y)!.Item!;
            items.Add(piece);
            pieceHandles.Add(piece.CurrentHandle);
        }
        color = items[0].color;
        nextType = specialType;
        return this;
    }

    /// <summary>Removes pieces that have been destroyed since the match was found. Their pooled objects may already be new pieces in other cells.</summary>
    internal void RemoveDestroyedPieces()
    {
        for (var i = items.Count - 1; i >= 0; i--)
        {
            if (pieceHandles[i].IsStillValid) continue;
            items.RemoveAt(i);
            pieceHandles.RemoveAt(i);
        }
    }
}
