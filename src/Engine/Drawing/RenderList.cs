namespace Tarnvik.Engine;

/// <summary>All active renderers of a world. They are sorted only when the list is read after a change.</summary>
internal sealed class RenderList
{
    private readonly List<Renderer> members = [];
    private Renderer[] sorted = [];
    private long[] keys = [];
    private int count;
    private bool needsSort;

    public void Add(Renderer renderer)
    {
        renderer.List = this;
        renderer.ListIndex = members.Count;
        members.Add(renderer);
        needsSort = true;
    }

    public void Remove(Renderer renderer)
    {
        if (renderer.List != this) return;
        var last = members[^1];
        members[renderer.ListIndex] = last;
        last.ListIndex = renderer.ListIndex;
        members.RemoveAt(members.Count - 1);
        renderer.List = null;
        needsSort = true;
    }

    public void MarkUnsorted() => needsSort = true;

    /// <summary>From back to front. The result stays the same until the next call, even if renderers are enabled or disabled meanwhile.</summary>
    public ReadOnlySpan<Renderer> Sorted()
    {
        if (needsSort) Sort();
        return sorted.AsSpan(0, count);
    }

    private void Sort()
    {
        if (keys.Length < members.Count)
        {
            keys = new long[members.Count * 2];
            sorted = new Renderer[members.Count * 2];
        }
        if (members.Count < count) Array.Clear(sorted, members.Count, count - members.Count);
        count = members.Count;
        for (var i = 0; i < count; i++)
        {
            var one = members[i];
            sorted[i] = one;
            keys[i] = (long)one.Layer << 48 | (long)(one.Order - short.MinValue) << 32 | (uint)one.Id;
        }
        Array.Sort(keys, sorted, 0, count);
        needsSort = false;
    }
}
