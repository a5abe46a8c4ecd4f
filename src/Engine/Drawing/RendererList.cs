namespace Tarnvik.Engine;

/// <summary>All active renderers of a running game, from back to front. After a change, they are sorted only when the list is next read.</summary>
internal sealed class RendererList
{
    private readonly List<Renderer> renderers = [];
    private Renderer[] sortedRenderers = [];
    private long[] sortKeys = [];
    private int count;
    private bool needsSort;

    public void Add(Renderer renderer)
    {
        renderer.ContainingList = this;
        renderer.IndexInList = renderers.Count;
        renderers.Add(renderer);
        needsSort = true;
    }

    public void Remove(Renderer renderer)
    {
        if (renderer.ContainingList != this) return;
        var last = renderers[^1];
        renderers[renderer.IndexInList] = last;
        last.IndexInList = renderer.IndexInList;
        renderers.RemoveAt(renderers.Count - 1);
        renderer.ContainingList = null;
        needsSort = true;
    }

    public void MarkForSorting() => needsSort = true;

    /// <summary>
    /// Returns the renderers from back to front. The result stays the same until the next call, even if renderers are enabled or disabled meanwhile.
    /// </summary>
    public ReadOnlySpan<Renderer> GetInDrawOrder()
    {
        if (needsSort) Sort();
        return sortedRenderers.AsSpan(0, count);
    }

    private void Sort()
    {
        if (sortKeys.Length < renderers.Count)
        {
            sortKeys = new long[renderers.Count * 2];
            sortedRenderers = new Renderer[renderers.Count * 2];
        }
        if (renderers.Count < count) Array.Clear(sortedRenderers, renderers.Count, count - renderers.Count);
        count = renderers.Count;
        for (var i = 0; i < count; i++)
        {
            var renderer = renderers[i];
            sortedRenderers[i] = renderer;
            sortKeys[i] = (long)renderer.Layer << 48 | (long)(renderer.OrderInLayer - short.MinValue) << 32 | (uint)renderer.Id;
        }
        Array.Sort(sortKeys, sortedRenderers, 0, count);
        needsSort = false;
    }
}
