namespace Tarnvik.MainPage;

/// <summary>A row of a scrolling list. Its element is created only when the row is about to become visible.</summary>
/// <param name="Height">The height of the row, including the gap to the next one.</param>
/// <param name="Build">Creates the row's element. The list then positions the element and makes it as wide as the list.</param>
public readonly record struct ListRow(float Height, Func<Element> Build);

/// <summary>A scrolling list that stays fast with many rows, because it only creates and draws those in the visible area.</summary>
public sealed class VirtualListView : Element
{
    /// <summary>
    /// <see cref="ListEdgePadding"/> is the space above the first row and below the last one. Rows are created when they are less than
    /// <see cref="PreloadDistance"/> away from the visible area.
    /// </summary>
    private const float ListEdgePadding = 8, PreloadDistance = 120;

    private sealed class RowSlot(ListRow row, float top)
    {
        public ListRow Row => row;
        public float Top => top;
        public Element? RowElement { get; set; }
    }

    private readonly List<RowSlot> rowSlots = [];
    private readonly Element content = new("rows") { Anchor = Anchor.StretchAlongTop, Size = (AutoSize, 0) };
    private float nextRowTop = ListEdgePadding;

    public VirtualListView(string name) : base(name)
    {
        Anchor = Anchor.Stretch;
        Add(Scroll = new ScrollView("scroll", "scroll_thumb") { Anchor = Anchor.Stretch, Content = content });
        Add(new VisibleRowsUpdater(this));
    }

    public ScrollView Scroll { get; }
    public int Count => rowSlots.Count;

    public bool IsAtEnd => Scroll.ScrollOffset >= Scroll.MaxScrollOffset - ListEdgePadding;

    /// <summary>Replaces all rows. The scroll position stays the same if the new list is long enough.</summary>
    public void ReplaceRows(IEnumerable<ListRow> rows)
    {
        foreach (var slot in rowSlots) slot.RowElement?.Destroy();
        rowSlots.Clear();
        nextRowTop = ListEdgePadding;
        content.Size = (AutoSize, 0);
        foreach (var row in rows) AppendRow(row);
        if (Canvas != null) Scroll.ScrollOffset = Math.Clamp(Scroll.ScrollOffset, 0, Scroll.MaxScrollOffset);
    }

    public void AppendRow(ListRow row)
    {
        rowSlots.Add(new RowSlot(row, nextRowTop));
        nextRowTop += row.Height;
        content.Size = (AutoSize, nextRowTop + ListEdgePadding);
    }

    public void ScrollToEnd() => Scroll.RemainingScrollFraction = 0;

    private void UpdateVisibleRows()
    {
        var (from, to) = (Scroll.ScrollOffset - PreloadDistance, Scroll.ScrollOffset + Scroll.Height + PreloadDistance);
        // Don't use foreach here. Otherwise, a row that adds further rows to the list while it is created would cause an error.
        for (var i = 0; i < rowSlots.Count; i++)
        {
            var slot = rowSlots[i];
            var isVisible = slot.Top < to && slot.Top + slot.Row.Height > from;
            if (isVisible) slot.RowElement ??= Build(slot);
            slot.RowElement?.Active = isVisible;
        }
    }

    private Element Build(RowSlot slot)
    {
        var row = slot.Row.Build();
        row.WithAnchor(Anchor.StretchAlongTop, (0, slot.Top));
        content.Add(row);
        return row;
    }

    private sealed class VisibleRowsUpdater(VirtualListView view) : Component, ILateUpdate
    {
        public void LateUpdate() => view.UpdateVisibleRows();
    }
}
