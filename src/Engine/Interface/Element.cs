using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A rectangle of the interface. Its layout gives it a place and a size in its parent; <see cref="SceneObject.Position"/>
/// is a shift from there (y up), for motion, and scale and rotation turn about the pivot.
/// Inside, x runs to the right and y down from the upper left corner.
/// </summary>
public partial class Element : SceneObject
{
    public Element(string name = "") : base(name)
    {
    }

    // ---- looks and touches, for the element and all below it

    /// <summary>Fades the element and all below it.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>While it fades, it stays as it was when that began. For what leaves, if it is large: nobody looks at it any more.</summary>
    public bool FreezesWhileFading { get; set; }

    /// <summary>False: controls here and below take touches, but do nothing.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False: touches go through the element and all below it.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>The element itself stops touches, whether or not it does something with them.</summary>
    public bool BlocksTouches { get; set; }

    /// <summary>Cuts what lies below the element at its edges.</summary>
    public bool Clips { get; set; }

    /// <summary>For <see cref="Back"/>: the key ends here and does nothing.</summary>
    public static readonly Action BlockBack = static () => { };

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
        return Vector2.Transform(new Vector2(own.X - hold.X, hold.Y - own.Y), WorldMatrix);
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
    public Vector2 CentreInWorld => Camera.Main?.ToWorld(ScreenCentre) ?? default;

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
    protected internal virtual void PaintOverChildren(Painter painter)
    {
    }

    /// <summary>From the upper left corner, y down, to pixels of the picture.</summary>
    internal Matrix3x2 ToScreenMatrix
    {
        get
        {
            var hold = Pivot * Size;
            return new Matrix3x2(1, 0, 0, -1, -hold.X, hold.Y) * WorldMatrix;
        }
    }

    /// <summary>How far the element reaches over the picture, for fading it as a whole.</summary>
    internal virtual SKRect PixelBounds => ScreenArea;

    /// <summary>A size in motion, about the middle, beside the <see cref="SceneObject.Scale"/> that the game sets.</summary>
    internal float AnimatedScale
    {
        get;
        set
        {
            field = value;
            InvalidateWorldMatrix();
        }
    } = 1;

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        var usual = base.ComputeWorldMatrix();
        return AnimatedScale == 1 ? usual : Matrix3x2.CreateScale(AnimatedScale, Middle) * usual;
    }

    /// <summary>Seen from the pivot, y up.</summary>
    private protected Vector2 Middle => new((0.5f - Pivot.X) * Width, (Pivot.Y - 0.5f) * Height);
}
