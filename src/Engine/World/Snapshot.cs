using System.Buffers;

namespace Tarnvik.Engine;

/// <summary>A list as it is now, for going through it while hooks may change it. Its room is borrowed: it makes no garbage.</summary>
internal readonly ref struct Snapshot<T>
{
    private readonly T[] room;

    public Snapshot(List<T> list)
    {
        room = ArrayPool<T>.Shared.Rent(list.Count);
        list.CopyTo(room);
        Items = room.AsSpan(0, list.Count);
    }

    public ReadOnlySpan<T> Items { get; }

    public void Dispose() => ArrayPool<T>.Shared.Return(room, clearArray: true);
}
