using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A reusable list of matches. Dispose it to return it to the pool.</summary>
public sealed class ReusableMatchList : IMatchCollector, IDisposable
{
    // A search runs for each piece that lands. Creating new lists every time would allocate too much memory.
    private static readonly PerWorldValue<Stack<ReusableMatchList>> pool = new(static () => new());

    private readonly List<Combine> groups = [];

    private ReusableMatchList()
    {
    }

    public int Count { get; private set; }

    public FieldBoard Board { get; set; } = null!;

    public static ReusableMatchList RentFromPool() => pool.Value.TryPop(out var pooled) ? pooled : new ReusableMatchList();

    public void Add(ItemsTypes earnedSpecialType, List<GridPos> cells)
    {
        if (Count == groups.Count) groups.Add(new Combine());
        groups[Count++].Set(Board, earnedSpecialType, cells);
    }

    public Span<Combine>.Enumerator GetEnumerator() => CollectionsMarshal.AsSpan(groups)[..Count].GetEnumerator();

    public List<Item> GetMatchedPieces()
    {
        var pieces = new List<Item>();
        foreach (var match in this) pieces.AddRange(match.items.Where(piece => !pieces.Contains(piece)));
        return pieces;
    }

    /// <summary>Removes pieces that have been destroyed since the matches were found, because their objects may already be reused for new pieces.</summary>
    public void RemoveDestroyedPieces()
    {
        foreach (var match in this) match.RemoveDestroyedPieces();
    }

    /// <summary>Removes matches that contain a piece of a running swap. The swap destroys these matches itself when it ends.</summary>
    public void RemoveMatchesOfRunningSwaps()
    {
        for (var i = Count - 1; i >= 0; i--)
        {
            if (!groups[i].HasPieceBeingSwapped) continue;
            var match = groups[i];
            groups.RemoveAt(i);
            groups.Add(match);
            Count--;
        }
    }

    public void Clear() => Count = 0;

    public void Dispose()
    {
        Clear();
        pool.Value.Push(this);
    }
}
