/*
 * Computes where the children of rows, columns and grids go, and keeps the resulting rectangles
 * until the layout is invalidated. The first TryGetSlot after that runs the subclass's Arrange,
 * which passes a rectangle for each arranged child to SetSlot. Arrange subtracts the content size,
 * taken from NaturalSize, from the available room, and Align distributes the rest. Both methods
 * walk the same filtered children, so a change to how one of them adds up sizes or gaps must be
 * matched in the other.
 */
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The base class of containers that position their children in order. Without a requested size, a stack is as large as its content.
/// </summary>
public abstract class Stack(string name = "") : Element(name)
{
    private readonly Dictionary<Element, SKRect> slots = [];
    private float gap;
    private Border padding;
    private Point align = (0.5f, 0.5f);
    private bool fromRight;
    private bool arranged;

    /// <summary>The space between neighbouring children.</summary>
    public float Gap
    {
        get => gap;
        set => Change(ref gap, value);
    }

    public Border Padding
    {
        get => padding;
        set => Change(ref padding, value);
    }

    /// <summary>Where the children are placed if there is free space, from (0, 0) for the upper left to (1, 1) for the lower right.</summary>
    public Point Align
    {
        get => align;
        set => Change(ref align, value);
    }

    /// <summary>Arranges the children from right to left.</summary>
    public bool FromRight
    {
        get => fromRight;
        set => Change(ref fromRight, value);
    }

    /// <summary>
    /// Returns false for a child that Arrange skipped, such as an inactive one.
    /// </summary>
    internal bool TryGetSlot(Element child, out SKRect slot)
    {
        if (!arranged)
        {
            // Set before Arrange runs, so that a nested query gets the slots placed so far instead
            // of arranging again without end.
            arranged = true;
            slots.Clear();
            Arrange(Size);
        }
        return slots.TryGetValue(child, out slot);
    }

    internal override void InvalidateLayout()
    {
        arranged = false;
        base.InvalidateLayout();
    }

    /// <summary>Calls <see cref="SetSlot"/> for each child.</summary>
    private protected abstract void Arrange(Point size);

    /// <summary>
    /// Expects corners as if the children ran from left to right, and mirrors them for FromRight.
    /// In a stack 300 wide, a child 100 wide at x 10 then lands at 300 - 10 - 100 = 190.
    /// </summary>
    private protected void SetSlot(Element child, Point corner, Point size)
    {
        if (fromRight) corner = (Size.X - corner.X - size.X, corner.Y);
        slots[child] = SKRect.Create(corner.X, corner.Y, size.X, size.Y);
    }

    private protected IEnumerable<Element> ArrangedChildren()
    {
        foreach (var child in Children)
        {
            if (child is Element { Active: true, IgnoresLayout: false } element) yield return element;
        }
    }

    private protected Point WithoutPadding(Point size) => (size.X - padding.Left - padding.Right, size.Y - padding.Top - padding.Bottom);
    private protected Point WithPadding(Point inner) => (inner.X + padding.Left + padding.Right, inner.Y + padding.Top + padding.Bottom);
}

public sealed class Row(string name = "") : Stack(name)
{
    public override Point NaturalSize(float width)
    {
        float wide = 0, high = 0;
        foreach (var child in ArrangedChildren())
        {
            var size = child.Measure(Auto);
            wide += size.X + (wide > 0 ? Gap : 0);
            high = MathF.Max(high, size.Y);
        }
        return WithPadding((wide, high));
    }

    private protected override void Arrange(Point size)
    {
        var room = WithoutPadding(size);
        // SetSlot's mirroring also swaps the sides of the free space, so FromRight inverts Align.X
        // to keep 0 meaning left. Content that is too wide makes the free space negative: with 100
        // of room, 140 of content and Align.X at 0.5, the row starts 20 before the padding's edge.
        var x = Padding.Left + (room.X - WithoutPadding(NaturalSize(Auto)).X) * (FromRight ? 1 - Align.X : Align.X);
        foreach (var child in ArrangedChildren())
        {
            var own = child.Measure(Auto);
            SetSlot(child, (x, Padding.Top + (room.Y - own.Y) * Align.Y), own);
            x += own.X + Gap;
        }
    }
}

public sealed class Column(string name = "") : Stack(name)
{
    private bool fill;

    /// <summary>Stretches each child to the width of the column.</summary>
    public bool Fill
    {
        get => fill;
        set => Change(ref fill, value);
    }

    public override Point NaturalSize(float width)
    {
        float wide = 0, high = 0;
        var room = width - Padding.Left - Padding.Right;
        foreach (var child in ArrangedChildren())
        {
            var size = child.Measure(room);
            wide = MathF.Max(wide, size.X);
            high += size.Y + (high > 0 ? Gap : 0);
        }
        return WithPadding((wide, high));
    }

    private protected override void Arrange(Point size)
    {
        var room = WithoutPadding(size);
        // Uses the same width as the loop below, so that the total height matches the heights
        // measured there.
        var y = Padding.Top + (room.Y - WithoutPadding(NaturalSize(size.X)).Y) * Align.Y;
        foreach (var child in ArrangedChildren())
        {
            var own = child.Measure(room.X);
            // This leaves no free width, so Align.X has no effect on filled children. The height
            // stays as measured.
            if (fill) own = (room.X, own.Y);
            SetSlot(child, (Padding.Left + (room.X - own.X) * (FromRight ? 1 - Align.X : Align.X), y), own);
            y += own.Y + Gap;
        }
    }
}

/// <summary>Places its children in cells of equal size, line by line.</summary>
public sealed class Grid(string name = "") : Stack(name)
{
    /// <summary>
    /// Must not be 0, as the line count and the cell positions divide by it.
    /// </summary>
    private int columns = 3;
    private Point cell = (100, 100);

    public int Columns
    {
        get => columns;
        set => Change(ref columns, value);
    }

    public Point Cell
    {
        get => cell;
        set => Change(ref cell, value);
    }

    public override Point NaturalSize(float width)
    {
        var count = ArrangedChildren().Count();
        // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 lines.
        var lines = (count + columns - 1) / columns;
        var across = Math.Min(count, columns);
        return WithPadding((across * (cell.X + Gap) - (across > 0 ? Gap : 0), lines * (cell.Y + Gap) - (lines > 0 ? Gap : 0)));
    }

    private protected override void Arrange(Point size)
    {
        var free = WithoutPadding(size) - WithoutPadding(NaturalSize(Auto));
        var start = (Point)(Padding.Left + free.X * (FromRight ? 1 - Align.X : Align.X), Padding.Top + free.Y * Align.Y);
        var at = 0;
        foreach (var child in ArrangedChildren())
        {
            SetSlot(child, start + (at % columns * (cell.X + Gap), at / columns * (cell.Y + Gap)), cell);
            at++;
        }
    }
}
