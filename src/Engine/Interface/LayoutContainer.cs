/*
 * Computes a rectangle for each child that takes part in the layout, and caches it until the
 * layout is invalidated. TryGetChildArea arranges the children on the first request after that:
 * the subclass's ArrangeChildren measures the content, distributes the free space by
 * ChildAlignment and reports areas through SetChildArea. MeasureContent and ArrangeChildren of a
 * subclass must agree on sizes and spacing, because the free space is the difference between the
 * given size and the measured content.
 */
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The base class of rows, columns and grids, which position their children in order. Without a requested size, a container is as large as its content.
/// </summary>
public abstract class LayoutContainer(string name = "") : Element(name)
{
    /// <summary>
    /// In the container's own coordinates, from its upper left corner with y down. Valid only while
    /// isArranged is true.
    /// </summary>
    private readonly Dictionary<Element, SKRect> childAreas = [];
    private float childSpacing;
    private Border padding;
    private Point childAlignment = (0.5f, 0.5f);
    private bool isRightToLeft;
    private bool isArranged;

    public float ChildSpacing
    {
        get => childSpacing;
        set => SetLayoutProperty(ref childSpacing, value);
    }

    public Border Padding
    {
        get => padding;
        set => SetLayoutProperty(ref padding, value);
    }

    /// <summary>Where the children are placed if there is free space, from (0, 0) for the upper left to (1, 1) for the lower right.</summary>
    public Point ChildAlignment
    {
        get => childAlignment;
        set => SetLayoutProperty(ref childAlignment, value);
    }

    /// <summary>
    /// Mirrors the child areas in SetChildArea. ChildAlignment.X keeps its meaning: 0 is still the
    /// left side.
    /// </summary>
    public bool IsRightToLeft
    {
        get => isRightToLeft;
        set => SetLayoutProperty(ref isRightToLeft, value);
    }

    /// <summary>
    /// Returns false for a child that got no area, such as an inactive one or one that ignores the
    /// parent layout.
    /// </summary>
    internal bool TryGetChildArea(Element child, out SKRect area)
    {
        if (!isArranged)
        {
            // Set before arranging, so that a nested request doesn't start again, and an
            // invalidation during the arrangement still leads to a new one.
            isArranged = true;
            childAreas.Clear();
            ArrangeChildren(Size);
        }
        return childAreas.TryGetValue(child, out area);
    }

    internal override void InvalidateLayout()
    {
        isArranged = false;
        base.InvalidateLayout();
    }

    /// <summary>Positions the children, by calling <see cref="SetChildArea"/> for each of them.</summary>
    private protected abstract void ArrangeChildren(Point size);

    private protected void SetChildArea(Element child, Point corner, Point size)
    {
        // Subclasses always place from left to right. In a container 300 wide, a child 50 wide at
        // x = 10 moves to 300 - 10 - 50 = 240.
        if (isRightToLeft) corner = (Size.X - corner.X - size.X, corner.Y);
        childAreas[child] = SKRect.Create(corner.X, corner.Y, size.X, size.Y);
    }

    private protected IEnumerable<Element> GetArrangedChildren()
    {
        foreach (var child in Children)
        {
            if (child is Element { Active: true, IgnoresParentLayout: false } element) yield return element;
        }
    }

    private protected Point SubtractPadding(Point size) => (size.X - padding.Left - padding.Right, size.Y - padding.Top - padding.Bottom);
    private protected Point AddPadding(Point contentSize) => (contentSize.X + padding.Left + padding.Right, contentSize.Y + padding.Top + padding.Bottom);
}

public sealed class Row(string name = "") : LayoutContainer(name)
{
    /// <summary>
    /// Ignores the width, because children in a row keep their automatic size. Widths of 50 and 30
    /// with a spacing of 10 give 90, plus padding.
    /// </summary>
    public override Point MeasureContent(float width)
    {
        float contentWidth = 0, contentHeight = 0;
        foreach (var child in GetArrangedChildren())
        {
            var size = child.CalculateSize(AutoSize);
            contentWidth += size.X + (contentWidth > 0 ? ChildSpacing : 0);
            contentHeight = MathF.Max(contentHeight, size.Y);
        }
        return AddPadding((contentWidth, contentHeight));
    }

    private protected override void ArrangeChildren(Point size)
    {
        var availableSize = SubtractPadding(size);
        // SetChildArea mirrors the result later, so the alignment is inverted here to cancel that
        // out. If the content is too wide, the free space is negative: 140 in 100 starts 20 before
        // the padding edge when centred.
        var x = Padding.Left + (availableSize.X - SubtractPadding(MeasureContent(AutoSize)).X) * (IsRightToLeft ? 1 - ChildAlignment.X : ChildAlignment.X);
        foreach (var child in GetArrangedChildren())
        {
            var childSize = child.CalculateSize(AutoSize);
            SetChildArea(child, (x, Padding.Top + (availableSize.Y - childSize.Y) * ChildAlignment.Y), childSize);
            x += childSize.X + ChildSpacing;
        }
    }
}

public sealed class Column(string name = "") : LayoutContainer(name)
{
    private bool stretchesChildren;

    public bool StretchesChildren
    {
        get => stretchesChildren;
        set => SetLayoutProperty(ref stretchesChildren, value);
    }

    /// <summary>
    /// Children are measured with the width inside the padding, since their height can depend on
    /// it, as with wrapped text.
    /// </summary>
    public override Point MeasureContent(float width)
    {
        float contentWidth = 0, contentHeight = 0;
        var availableWidth = width - Padding.Left - Padding.Right;
        foreach (var child in GetArrangedChildren())
        {
            var size = child.CalculateSize(availableWidth);
            contentWidth = MathF.Max(contentWidth, size.X);
            contentHeight += size.Y + (contentHeight > 0 ? ChildSpacing : 0);
        }
        return AddPadding((contentWidth, contentHeight));
    }

    private protected override void ArrangeChildren(Point size)
    {
        var availableSize = SubtractPadding(size);
        // Passes the full width, because MeasureContent subtracts the padding itself. Passing
        // availableSize.X would subtract it twice.
        var y = Padding.Top + (availableSize.Y - SubtractPadding(MeasureContent(size.X)).Y) * ChildAlignment.Y;
        foreach (var child in GetArrangedChildren())
        {
            var childSize = child.CalculateSize(availableSize.X);
            // Only the width is replaced. The height stays as measured, so the total still matches
            // MeasureContent.
            if (stretchesChildren) childSize = (availableSize.X, childSize.Y);
            SetChildArea(child, (Padding.Left + (availableSize.X - childSize.X) * (IsRightToLeft ? 1 - ChildAlignment.X : ChildAlignment.X), y), childSize);
            y += childSize.Y + ChildSpacing;
        }
    }
}

/// <summary>Places its children in cells of equal size, row by row.</summary>
public sealed class Grid(string name = "") : LayoutContainer(name)
{
    private int columnCount = 3;
    private Point cellSize = (100, 100);

    /// <summary>
    /// Must be at least 1, because the cell computations divide by it.
    /// </summary>
    public int ColumnCount
    {
        get => columnCount;
        set => SetLayoutProperty(ref columnCount, value);
    }

    public Point CellSize
    {
        get => cellSize;
        set => SetLayoutProperty(ref cellSize, value);
    }

    public override Point MeasureContent(float width)
    {
        var count = GetArrangedChildren().Count();
        // Rounds up: 7 children in 3 columns need (7 + 3 - 1) / 3 = 3 lines.
        var lines = (count + columnCount - 1) / columnCount;
        var usedColumns = Math.Min(count, columnCount);
        // Each cell counts with one spacing, and the last spacing is taken off again: 3 cells of
        // 100 with a spacing of 10 give 320. Without children, only the padding remains.
        return AddPadding((usedColumns * (cellSize.X + ChildSpacing) - (usedColumns > 0 ? ChildSpacing : 0),
            lines * (cellSize.Y + ChildSpacing) - (lines > 0 ? ChildSpacing : 0)));
    }

    private protected override void ArrangeChildren(Point size)
    {
        // The used cells are aligned as one block, so an incomplete last line begins at the same
        // side as the others.
        var freeSpace = SubtractPadding(size) - SubtractPadding(MeasureContent(AutoSize));
        var start = (Point)(Padding.Left + freeSpace.X * (IsRightToLeft ? 1 - ChildAlignment.X : ChildAlignment.X),
            Padding.Top + freeSpace.Y * ChildAlignment.Y);
        var index = 0;
        foreach (var child in GetArrangedChildren())
        {
            SetChildArea(child, start + (index % columnCount * (cellSize.X + ChildSpacing), index / columnCount * (cellSize.Y + ChildSpacing)), cellSize);
            index++;
        }
    }
}
