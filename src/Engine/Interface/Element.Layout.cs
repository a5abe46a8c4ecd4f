using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The layout of an element: computes its position and size from its anchor, offset, margin and requested size.</summary>
public partial class Element
{
    /// <summary>Set this as the width or height in <see cref="Size"/> to make the element as large as its content needs.</summary>
    public const float AutoSize = float.NaN;

    private Anchor anchor = Anchor.Centre;
    private Point offset;
    private Point requestedSize = (AutoSize, AutoSize);
    private Point? pivot;
    private Border margin;
    private bool ignoresParentLayout;

    private bool isLaidOut;
    private Point size;
    private Vector2 layoutPosition;

    /// <summary>Where the element is attached to its parent. By default, at the centre.</summary>
    public Anchor Anchor
    {
        get => anchor;
        set => SetLayoutProperty(ref anchor, value);
    }

    /// <summary>The distance from the anchor to the pivot, with x to the right and y down.</summary>
    public Point Offset
    {
        get => offset;
        set => SetLayoutProperty(ref offset, value);
    }

    /// <summary>The size after layout. It may differ from the size that was set, for example if the anchor stretches the element.</summary>
    public Point Size
    {
        get
        {
            UpdateLayoutIfNeeded();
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
    /// The point of the element that is placed at the anchor, and the centre of scaling and rotation. (0, 0) is the upper left corner, (1, 1) the lower right.
    /// </summary>
    public Point Pivot
    {
        get => pivot ?? (anchor.StretchesToAppWindow ? (0.5f, 0.5f) : (anchor.From + anchor.To) / 2);
        set
        {
            if (pivot == value) return;
            pivot = value;
            RequestLayout();
        }
    }

    /// <summary>
    /// Keeps the element away from its parent's edges. Has no effect in a row, column or grid, unless <see cref="IgnoresParentLayout"/> is true.
    /// </summary>
    public Border Margin
    {
        get => margin;
        set => SetLayoutProperty(ref margin, value);
    }

    /// <summary>If true, the element is positioned by its own anchor, even if its parent is a row, column or grid.</summary>
    public bool IgnoresParentLayout
    {
        get => ignoresParentLayout;
        set => SetLayoutProperty(ref ignoresParentLayout, value);
    }

    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>Returns the size that the content needs. Without content, returns the parent's size, or 0 in a row, column or grid.</summary>
    /// <param name="width">The width at which text wraps. <see cref="AutoSize"/> if it shouldn't wrap.</param>
    public virtual Point MeasureContent(float width) => Parent is LayoutContainer ? default : ParentElement?.size ?? default;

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
            UpdateLayoutIfNeeded();
            return layoutPosition + Position;
        }
    }

    private protected override bool HasWorldPosition => Canvas != null;

    private protected void SetLayoutProperty<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        RequestLayout();
    }

    /// <summary>Call this after a change that may affect the element's size or position. The layout is recomputed when it is next needed.</summary>
    protected internal void RequestLayout()
    {
        InvalidateLayout();
        if (Parent is LayoutContainer stack && !ignoresParentLayout) stack.RequestLayout();
    }

    internal override void InvalidateLayout()
    {
        if (!isLaidOut) return;
        isLaidOut = false;
        InvalidateWorldMatrix();
        base.InvalidateLayout();
    }

    private protected override void OnHierarchyChanged() => RequestLayout();

    private protected override void OnActiveStateChanged() => (Parent as LayoutContainer)?.RequestLayout();

    private protected void UpdateLayoutIfNeeded()
    {
        if (isLaidOut) return;
        var parentElement = ParentElement;
        parentElement?.UpdateLayoutIfNeeded();
        isLaidOut = true;
        UpdateLayout(parentElement);
    }

    private protected virtual void UpdateLayout(Element? parentElement)
    {
        if (Parent is LayoutContainer stack && !ignoresParentLayout && stack.TryGetChildArea(this, out var slot))
        {
            size = (slot.Width, slot.Height);
            SetTopLeftCorner(parentElement!, (slot.Left, slot.Top));
            return;
        }
        if (parentElement == null)
        {
            size = CalculateSize(AutoSize);
            layoutPosition = default;
            return;
        }
        if (anchor.StretchesToAppWindow && Canvas is { } canvas)
        {
            var corner = parentElement.FromScreen((0, 0));
            size = parentElement.FromScreen(canvas.AppWindowPixelSize) - corner;
            SetTopLeftCorner(parentElement, corner);
            return;
        }
        var from = anchor.From * parentElement.size;
        var to = anchor.To * parentElement.size;
        float? stretchedWidth = anchor.StretchesWidth ? to.X - from.X - margin.Left - margin.Right : null;
        float? stretchedHeight = anchor.StretchesHeight ? to.Y - from.Y - margin.Top - margin.Bottom : null;
        var measured = stretchedWidth != null && stretchedHeight != null ? default : CalculateSize(stretchedWidth ?? AutoSize);
        size = (stretchedWidth ?? measured.X, stretchedHeight ?? measured.Y);
        SetTopLeftCorner(parentElement, from + offset + (
            anchor.StretchesWidth ? margin.Left : float.Lerp(margin.Left, -margin.Right, anchor.From.X) - Pivot.X * size.X,
            anchor.StretchesHeight ? margin.Top : float.Lerp(margin.Top, -margin.Bottom, anchor.From.Y) - Pivot.Y * size.Y));
    }

    /// <summary>Returns the requested size. If its width or height is <see cref="AutoSize"/>, returns what the content needs instead.</summary>
    internal Point CalculateSize(float width)
    {
        if (!float.IsNaN(requestedSize.X) && !float.IsNaN(requestedSize.Y)) return requestedSize;
        var natural = MeasureContent(float.IsNaN(requestedSize.X) ? width : requestedSize.X);
        return (float.IsNaN(requestedSize.X) ? natural.X : requestedSize.X, float.IsNaN(requestedSize.Y) ? natural.Y : requestedSize.Y);
    }

    private void SetTopLeftCorner(Element parentElement, Point corner)
    {
        var pivotPosition = corner + Pivot * size;
        var pivotOffset = parentElement.Pivot * parentElement.size;
        layoutPosition = new Vector2(pivotPosition.X - pivotOffset.X, pivotOffset.Y - pivotPosition.Y);
    }

    private protected void SetLayoutSize(Point newSize) => size = newSize;
}
