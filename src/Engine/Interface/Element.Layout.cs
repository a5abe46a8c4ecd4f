using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Where an element lies and how large it is: what is wanted, and what comes of it.</summary>
public partial class Element
{
    /// <summary>In <see cref="Size"/>: as wide or high as the content needs.</summary>
    public const float Auto = float.NaN;

    private Anchor anchor = Anchor.Centre;
    private Point offset;
    private Point wanted = (Auto, Auto);
    private Point? pivot;
    private Border margin;
    private bool floats;

    private bool settled;
    private Point size;
    private Vector2 place;

    /// <summary>Centre unless said otherwise.</summary>
    public Anchor Anchor
    {
        get => anchor;
        set => Change(ref anchor, value);
    }

    /// <summary>From the anchor to the pivot: right and down.</summary>
    public Point Offset
    {
        get => offset;
        set => Change(ref offset, value);
    }

    /// <summary>Set: what is wanted, where the anchor doesn't stretch. Read: what the layout gave.</summary>
    public Point Size
    {
        get
        {
            Settle();
            return size;
        }
        set
        {
            if (wanted.Equals(value)) return;
            wanted = value;
            Reshape();
        }
    }

    /// <summary>The point that lies on the anchor and about which the element turns, as shares from the upper left. Follows the anchor unless set.</summary>
    public Point Pivot
    {
        get => pivot ?? (anchor.IsWindow ? (0.5f, 0.5f) : (anchor.From + anchor.To) / 2);
        set
        {
            if (pivot == value) return;
            pivot = value;
            Reshape();
        }
    }

    /// <summary>What stays free between the edges of the parent and the element.</summary>
    public Border Margin
    {
        get => margin;
        set => Change(ref margin, value);
    }

    /// <summary>Not placed by the row, column or grid that it stands in.</summary>
    public bool Floats
    {
        get => floats;
        set => Change(ref floats, value);
    }

    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>
    /// The size that the content needs, for a given width where it wraps (<see cref="Auto"/>: any).
    /// A plain element has none of its own and fills its parent.
    /// </summary>
    public virtual Point Natural(float width) => Parent is Stack ? default : Outer?.size ?? default;

    private Element? Outer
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

    private protected override Vector2 PlaceInParent
    {
        get
        {
            Settle();
            return place + Position;
        }
    }

    private protected override bool HasPlace => Canvas != null;

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Reshape();
    }

    /// <summary>Something changed that the size or place hangs on.</summary>
    protected internal void Reshape()
    {
        Unsettle();
        if (Parent is Stack stack && !floats) stack.Reshape();
    }

    internal override void Unsettle()
    {
        if (!settled) return;
        settled = false;
        Displace();
        base.Unsettle();
    }

    private protected override void OnTreeChanged() => Reshape();

    private protected override void OnActivityChanged() => (Parent as Stack)?.Reshape();

    private protected void Settle()
    {
        if (settled) return;
        var outer = Outer;
        outer?.Settle();
        settled = true;
        FindLayout(outer);
    }

    private protected virtual void FindLayout(Element? outer)
    {
        if (Parent is Stack stack && !floats && stack.TrySlot(this, out var slot))
        {
            size = (slot.Width, slot.Height);
            Hold(outer!, (slot.Left, slot.Top));
            return;
        }
        if (outer == null)
        {
            size = Measure(Auto);
            place = default;
            return;
        }
        if (anchor.IsWindow && Canvas is { } canvas)
        {
            var corner = outer.FromScreen((0, 0));
            size = outer.FromScreen(canvas.Pixels) - corner;
            Hold(outer, corner);
            return;
        }
        var from = anchor.From * outer.size;
        var to = anchor.To * outer.size;
        float? wide = anchor.Wide ? to.X - from.X - margin.Left - margin.Right : null;
        float? high = anchor.High ? to.Y - from.Y - margin.Top - margin.Bottom : null;
        var measured = wide != null && high != null ? default : Measure(wide ?? Auto);
        size = (wide ?? measured.X, high ?? measured.Y);
        Hold(outer, from + offset + (
            anchor.Wide ? margin.Left : float.Lerp(margin.Left, -margin.Right, anchor.From.X) - Pivot.X * size.X,
            anchor.High ? margin.Top : float.Lerp(margin.Top, -margin.Bottom, anchor.From.Y) - Pivot.Y * size.Y));
    }

    /// <summary>The wanted size, with what it leaves open filled in from the content.</summary>
    internal Point Measure(float width)
    {
        if (!float.IsNaN(wanted.X) && !float.IsNaN(wanted.Y)) return wanted;
        var natural = Natural(float.IsNaN(wanted.X) ? width : wanted.X);
        return (float.IsNaN(wanted.X) ? natural.X : wanted.X, float.IsNaN(wanted.Y) ? natural.Y : wanted.Y);
    }

    private void Hold(Element outer, Point corner)
    {
        var own = corner + Pivot * size;
        var hold = outer.Pivot * outer.size;
        place = new Vector2(own.X - hold.X, hold.Y - own.Y);
    }

    private protected void SettleAs(Point own) => size = own;
}
