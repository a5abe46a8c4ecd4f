using System.Buffers;

namespace Tarnvik.Engine;

/// <summary>A copy of a list, to loop over while the list itself may change. Uses a pooled array, so that it allocates nothing.</summary>
internal readonly ref struct ListSnapshot<T>
{
    private readonly T[] buffer;

    public ListSnapshot(List<T> list)
    {
        buffer = ArrayPool<T>.Shared.Rent(list.Count);
        list.CopyTo(buffer);
        Items = buffer.AsSpan(0, list.Count);
    }

    public ReadOnlySpan<T> Items { get; }

    public void Dispose() => ArrayPool<T>.Shared.Return(buffer, clearArray: true);
}
