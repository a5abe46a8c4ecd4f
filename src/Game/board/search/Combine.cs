using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One group of matching pieces.</summary>
public sealed class Combine
{
    /// <summary>Few matches have more pieces.</summary>
    private const int Usual = 8;

    private readonly List<PieceStamp> stamps = new(Usual);

    public List<Item> items { get; } = new(Usual);
    public int color { get; private set; }

    /// <summary>The special piece it earns; NONE for a plain match.</summary>
    public ItemsTypes nextType { get; private set; }

    internal bool IsInSwap => items.Exists(static piece => piece.ExitSwapPending73);

    internal Combine Set(FieldBoard board, ItemsTypes kind, IReadOnlyList<GridPos> cells)
    {
        items.Clear();
        stamps.Clear();
        for (var i = 0; i < cells.Count; i++)
        {
            var piece = board.GetSquare(cells[i].X, cells[i].Y)!.Item!;
            items.Add(piece);
            stamps.Add(piece.Stamp);
        }
        color = items[0].color;
        nextType = kind;
        return this;
    }

    /// <summary>What has been used up since may have come back from the pool at once, as another piece in another cell.</summary>
    internal void DropReused()
    {
        for (var i = items.Count - 1; i >= 0; i--)
        {
            if (stamps[i].IsSame) continue;
            items.RemoveAt(i);
            stamps.RemoveAt(i);
        }
    }
}
