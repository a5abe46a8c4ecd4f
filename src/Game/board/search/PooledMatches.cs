using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// The matches that somebody has found. Sweets land all the time, and so the lists of those who are done serve the next:
/// whoever takes one gives it back by disposing it.
/// </summary>
public sealed class PooledMatches : IMatchCollector, IDisposable
{
    private static readonly PerWorldValue<Stack<PooledMatches>> pool = new(static () => new());

    private readonly List<Combine> groups = [];

    private PooledMatches()
    {
    }

    public int Count { get; private set; }

    /// <summary>The board that is searched.</summary>
    public FieldBoard Board { get; set; } = null!;

    public static PooledMatches RentFromPool() => pool.Value.TryPop(out var pooled) ? pooled : new PooledMatches();

    public void Add(ItemsTypes earnedSpecialType, List<GridPos> cells)
    {
        if (Count == groups.Count) groups.Add(new Combine());
        groups[Count++].Set(Board, earnedSpecialType, cells);
    }

    public Span<Combine>.Enumerator GetEnumerator() => CollectionsMarshal.AsSpan(groups)[..Count].GetEnumerator();

    /// <summary>All pieces that burn, each once.</summary>
    public List<Item> GetMatchedPieces()
    {
        var pieces = new List<Item>();
        foreach (var match in this) pieces.AddRange(match.items.Where(piece => !pieces.Contains(piece)));
        return pieces;
    }

    /// <inheritdoc cref="Combine.RemoveRecycledPieces"/>
    public void RemoveRecycledPieces()
    {
        foreach (var match in this) match.RemoveRecycledPieces();
    }

    /// <summary>A swap that is on its way burns its own matches, after what its pair sets off.</summary>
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
