using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A rectangle of the interface. Its layout gives it a place and a size in its parent; <see cref="SceneObject.Position"/>
/// is a shift from there (y up), for motion, and scale and rotation turn about the pivot.
/// Inside, x runs to the right and y down from the upper left corner.
/// </summary>
public class Element : SceneObject
{
    /// <summary>In <see cref="Size"/>: as wide or high as the content needs.</summary>
    public const float Auto = float.NaN;

    private Anchor anchor = Anchor.Centre;
    private Point offset;
    private Point wanted = (Auto, Auto);
    private Point? pivot;
    private Border margin;
    private bool floats;

    private float grown = 1;
    private bool settled;
    private Point size;
    private Vector2 place;

    public Element(string name = "") : base(name)
    {
    }

    // ---- layout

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

    // ---- looks and touches, for the element and all below it

    /// <summary>Fades the element and all below it.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>False: controls here and below take touches, but do nothing.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False: touches go through the element and all below it.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>The element itself stops touches, whether or not it does something with them.</summary>
    public bool IsTarget { get; set; }

    /// <summary>Cuts what lies below the element at its edges.</summary>
    public bool Clips { get; set; }

    /// <summary>What the back key does while nothing else with an answer to it lies in front.</summary>
    public Action? Back { get; set; }

    // ---- places

    /// <summary>Controls work only where everything above them is <see cref="Interactable"/>.</summary>
    public bool IsUsable
    {
        get
        {
            for (SceneObject? node = this; node != null; node = node.Parent)
            {
                if (node is Element { Interactable: false }) return false;
            }
            return ActiveInHierarchy;
        }
    }

    public Canvas? Canvas
    {
        get
        {
            for (SceneObject? node = this; node != null; node = node.Parent)
            {
                if (node is Canvas { IsNested: false } canvas) return canvas;
            }
            return null;
        }
    }

    /// <summary>From the upper left corner of the element to pixels of the picture.</summary>
    public Point ToScreen(Point own)
    {
        var hold = Pivot * Size;
        return Vector2.Transform(new Vector2(own.X - hold.X, hold.Y - own.Y), ToWorld);
    }

    /// <summary>From pixels of the picture to the element's own coordinates.</summary>
    public Point FromScreen(Point pixel)
    {
        var hold = Pivot * Size;
        var found = ToLocal(pixel);
        return (found.X + hold.X, hold.Y - found.Y);
    }

    public virtual bool Contains(Point pixel)
    {
        var own = FromScreen(pixel);
        return own.X >= 0 && own.Y >= 0 && own.X < size.X && own.Y < size.Y;
    }

    /// <summary>The middle of the element in pixels of the picture; a camera turns it into a place in the world.</summary>
    public Point ScreenCentre => ToScreen(Size / 2);

    /// <summary>Where the main camera sees the world behind the middle of the element: the goal of flights to it.</summary>
    public Vector2 PlaceInWorld => Camera.Main?.ToWorld(ScreenCentre) ?? default;

    /// <summary>The upright rectangle around the element in pixels of the picture.</summary>
    public SKRect ScreenArea
    {
        get
        {
            Vector2 a = ToScreen((0, 0)), b = ToScreen((size.X, 0)), c = ToScreen(size), d = ToScreen((0, size.Y));
            var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
            var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
            return new SKRect(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>The pivot in pixels of the picture, y down.</summary>
    public override Vector2 WorldPosition
    {
        get => base.WorldPosition;
        set
        {
            if (Parent == null) return;
            var by = Parent.ToLocal(value) - Parent.ToLocal(WorldPosition);
            Offset += (by.X, -by.Y);
        }
    }

    // ---- drawing

    /// <summary>Draws the element itself, from its upper left corner, y down. What lies below it follows.</summary>
    protected internal virtual void Paint(Painter painter)
    {
    }

    /// <summary>Draws over what lies below the element.</summary>
    protected internal virtual void PaintOver(Painter painter)
    {
    }

    /// <summary>From the upper left corner, y down, to pixels of the picture.</summary>
    internal Matrix3x2 FromCorner
    {
        get
        {
            var hold = Pivot * Size;
            return new Matrix3x2(1, 0, 0, -1, -hold.X, hold.Y) * ToWorld;
        }
    }

    /// <summary>How far the element reaches over the picture, for fading it as a whole.</summary>
    internal virtual SKRect Reach => ScreenArea;

    /// <summary>A size in motion, about the middle, beside the <see cref="SceneObject.Scale"/> that the game sets.</summary>
    internal float Grown
    {
        get => grown;
        set
        {
            grown = value;
            Displace();
        }
    }

    private protected override Matrix3x2 FindToWorld()
    {
        var usual = base.FindToWorld();
        return grown == 1 ? usual : Matrix3x2.CreateScale(grown, Middle) * usual;
    }

    /// <summary>Seen from the pivot, y up.</summary>
    private protected Vector2 Middle => new((0.5f - Pivot.X) * Width, (Pivot.Y - 0.5f) * Height);

    // ---- how it comes about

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
