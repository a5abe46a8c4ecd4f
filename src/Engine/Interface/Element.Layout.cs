using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The layout of an element: computes its position and size from its anchor, offset, margin and requested size.</summary>
public partial class Element
{
    /// <summary>For a width or height in <see cref="Size"/>: as large as the content needs.</summary>
    public const float Auto = float.NaN;

    private Anchor anchor = Anchor.Centre;
    private Point offset;
    private Point requestedSize = (Auto, Auto);
    private Point? pivot;
    private Border margin;
    private bool ignoresLayout;

    private bool isLaidOut;
    private Point size;
    private Vector2 layoutPosition;

    /// <summary>Where the element is attached to its parent. By default, at the centre.</summary>
    public Anchor Anchor
    {
        get => anchor;
        set => Change(ref anchor, value);
    }

    /// <summary>The distance from the anchor to the pivot, with x to the right and y down.</summary>
    public Point Offset
    {
        get => offset;
        set => Change(ref offset, value);
    }

    /// <summary>Setting it requests a size, which has no effect on an axis that the anchor stretches. Reading it returns the actual size.</summary>
    public Point Size
    {
        get
        {
            EnsureLayout();
            return size;
        }
        set
        {
            if (requestedSize.Equals(value)) return;
            requestedSize = value;
            RequestLayout();
        }
    }

    /// <summary>
    /// The point of the element that is placed at the anchor, and that the element scales and rotates about.
    /// From (0, 0) at the upper left to (1, 1) at the lower right. By default, the same relative point as the anchor.
    /// </summary>
    public Point Pivot
    {
        get => pivot ?? (anchor.IsWindow ? (0.5f, 0.5f) : (anchor.From + anchor.To) / 2);
        set
        {
            if (pivot == value) return;
            pivot = value;
            RequestLayout();
        }
    }

    /// <summary>Free space between the edges of the parent and the element.</summary>
    public Border Margin
    {
        get => margin;
        set => Change(ref margin, value);
    }

    /// <summary>If true, a parent row, column or grid doesn't position the element. Its anchor does.</summary>
    public bool IgnoresLayout
    {
        get => ignoresLayout;
        set => Change(ref ignoresLayout, value);
    }

    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>
    /// The size that the content needs. Content that wraps does so at the given width; <see cref="Auto"/> means no limit.
    /// A plain element has no content, so it takes the size of its parent.
    /// </summary>
    public virtual Point NaturalSize(float width) => Parent is Stack ? default : ParentElement?.size ?? default;

    private Element? ParentElement
    {
        get
        {
            for (var node = Parent; node != null; node = node.Parent)
            {
                if (node is Element element) return element;
            }
            return null;
        }
    }

    private protected override Vector2 PositionInParent
    {
        get
        {
            EnsureLayout();
            return layoutPosition + Position;
        }
    }

    private protected override bool HasPosition => Canvas != null;

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        RequestLayout();
    }

    /// <summary>Call this after a change that may affect the element's size or position. The layout is recomputed when it is next needed.</summary>
    protected internal void RequestLayout()
    {
        InvalidateLayout();
        if (Parent is Stack stack && !ignoresLayout) stack.RequestLayout();
    }

    internal override void InvalidateLayout()
    {
        if (!isLaidOut) return;
        isLaidOut = false;
        InvalidateWorldMatrix();
        base.InvalidateLayout();
    }

    private protected override void OnTreeChanged() => RequestLayout();

    private protected override void OnActivityChanged() => (Parent as Stack)?.RequestLayout();

    private protected void EnsureLayout()
    {
        if (isLaidOut) return;
        var outer = ParentElement;
        outer?.EnsureLayout();
        isLaidOut = true;
        UpdateLayout(outer);
    }

    private protected virtual void UpdateLayout(Element? outer)
    {
        if (Parent is Stack stack && !ignoresLayout && stack.TryGetSlot(this, out var slot))
        {
            size = (slot.Width, slot.Height);
            SetCorner(outer!, (slot.Left, slot.Top));
            return;
        }
        if (outer == null)
        {
            size = Measure(Auto);
            layoutPosition = default;
            return;
        }
        if (anchor.IsWindow && Canvas is { } canvas)
        {
            var corner = outer.FromScreen((0, 0));
            size = outer.FromScreen(canvas.PixelSize) - corner;
            SetCorner(outer, corner);
            return;
        }
        var from = anchor.From * outer.size;
        var to = anchor.To * outer.size;
        float? wide = anchor.StretchesWidth ? to.X - from.X - margin.Left - margin.Right : null;
        float? high = anchor.StretchesHeight ? to.Y - from.Y - margin.Top - margin.Bottom : null;
        var measured = wide != null && high != null ? default : Measure(wide ?? Auto);
        size = (wide ?? measured.X, high ?? measured.Y);
        SetCorner(outer, from + offset + (
            anchor.StretchesWidth ? margin.Left : float.Lerp(margin.Left, -margin.Right, anchor.From.X) - Pivot.X * size.X,
            anchor.StretchesHeight ? margin.Top : float.Lerp(margin.Top, -margin.Bottom, anchor.From.Y) - Pivot.Y * size.Y));
    }

    /// <summary>The requested size, with each <see cref="Auto"/> replaced by what the content needs.</summary>
    internal Point Measure(float width)
    {
        if (!float.IsNaN(requestedSize.X) && !float.IsNaN(requestedSize.Y)) return requestedSize;
        var natural = NaturalSize(float.IsNaN(requestedSize.X) ? width : requestedSize.X);
        return (float.IsNaN(requestedSize.X) ? natural.X : requestedSize.X, float.IsNaN(requestedSize.Y) ? natural.Y : requestedSize.Y);
    }

    private void SetCorner(Element outer, Point corner)
    {
        var own = corner + Pivot * size;
        var hold = outer.Pivot * outer.size;
        layoutPosition = new Vector2(own.X - hold.X, hold.Y - own.Y);
    }

    private protected void SetLayoutSize(Point own) => size = own;
}
