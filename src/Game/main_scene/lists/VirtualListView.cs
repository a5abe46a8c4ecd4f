namespace Tarnvik.MainPage;

/// <summary>A row of a list, which is built only when it comes near the eye.</summary>
/// <param name="Height">With the gap to the next.</param>
/// <param name="Build">It hangs from the top of its place, as wide as the list.</param>
public readonly record struct ListRow(float Height, Func<Element> Build);

/// <summary>Rows that scroll. However many there are, a frame costs only those that show.</summary>
public sealed class VirtualListView : Element
{
    /// <summary>Room above the first row and below the last; and how far ahead rows are made ready.</summary>
    private const float Padding = 8, PreloadDistance = 120;

    private sealed class RowSlot(ListRow row, float top)
    {
        public ListRow Row => row;
        public float Top => top;
        public Element? RowElement { get; set; }
    }

    private readonly List<RowSlot> slots = [];
    private readonly Element content = new("rows") { Anchor = Anchor.TopEdge, Size = (AutoSize, 0) };
    private float nextRowTop = Padding;

    public VirtualListView(string name) : base(name)
    {
        Anchor = Anchor.Stretch;
        Add(Scroll = new ScrollView("scroll", "scroll_thumb") { Anchor = Anchor.Stretch, Content = content });
        Add(new VisibleRowsUpdater(this));
    }

    public ScrollView Scroll { get; }
    public int Count => slots.Count;

    /// <summary>The last row is in sight.</summary>
    public bool IsAtEnd => Scroll.ScrollOffset >= Scroll.MaxScrollOffset - Padding;

    /// <summary>Other rows in the place of these. The list stays where it was scrolled to, as far as it can.</summary>
    public void ReplaceRows(IEnumerable<ListRow> rows)
    {
        foreach (var slot in slots) slot.RowElement?.Destroy();
        slots.Clear();
        nextRowTop = Padding;
        content.Size = (AutoSize, 0);
        foreach (var row in rows) AppendRow(row);
        if (Canvas != null) Scroll.ScrollOffset = Math.Clamp(Scroll.ScrollOffset, 0, Scroll.MaxScrollOffset);
    }

    public void AppendRow(ListRow row)
    {
        slots.Add(new RowSlot(row, nextRowTop));
        nextRowTop += row.Height;
        content.Size = (AutoSize, nextRowTop + Padding);
    }

    public void ScrollToEnd() => Scroll.ScrollPosition = 0;

    private void UpdateVisibleRows()
    {
        var (from, to) = (Scroll.ScrollOffset - PreloadDistance, Scroll.ScrollOffset + Scroll.Height + PreloadDistance);
        // By number: building a row may add another.
        for (var i = 0; i < slots.Count; i++)
        {
            var slot = slots[i];
            var isVisible = slot.Top < to && slot.Top + slot.Row.Height > from;
            if (isVisible) slot.RowElement ??= Build(slot);
            slot.RowElement?.Active = isVisible;
        }
    }

    private Element Build(RowSlot slot)
    {
        var row = slot.Row.Build();
        row.WithAnchor(Anchor.TopEdge, (0, slot.Top));
        content.Add(row);
        return row;
    }

    private sealed class VisibleRowsUpdater(VirtualListView view) : Component, ILateUpdate
    {
        public void LateUpdate() => view.UpdateVisibleRows();
    }
}
