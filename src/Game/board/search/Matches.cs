using System.Runtime.InteropServices;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// The matches that somebody has found. Sweets land all the time, and so the lists of those who are done serve the next:
/// whoever takes one gives it back by disposing it.
/// </summary>
public sealed class Matches : IShapes, IDisposable
{
    private static readonly WorldLocal<Stack<Matches>> free = new(static () => new());

    private readonly List<Combine> groups = [];

    private Matches()
    {
    }

    public int Count { get; private set; }

    /// <summary>The board that is searched.</summary>
    public FieldBoard Board { get; set; } = null!;

    public static Matches Take() => free.Value.TryPop(out var old) ? old : new Matches();

    public void Add(ItemsTypes kind, List<GridPos> cells)
    {
        if (Count == groups.Count) groups.Add(new Combine());
        groups[Count++].Set(Board, kind, cells);
    }

    public Span<Combine>.Enumerator GetEnumerator() => CollectionsMarshal.AsSpan(groups)[..Count].GetEnumerator();

    /// <summary>All pieces that burn, each once.</summary>
    public List<Item> Pieces()
    {
        var pieces = new List<Item>();
        foreach (var match in this) pieces.AddRange(match.items.Where(piece => !pieces.Contains(piece)));
        return pieces;
    }

    /// <inheritdoc cref="Combine.DropReused"/>
    public void DropReused()
    {
        foreach (var match in this) match.DropReused();
    }

    /// <summary>A swap that is on its way burns its own matches, after what its pair sets off.</summary>
    public void LeaveToSwap()
    {
        for (var i = Count - 1; i >= 0; i--)
        {
            if (!groups[i].IsInSwap) continue;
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
        free.Value.Push(this);
    }
}
