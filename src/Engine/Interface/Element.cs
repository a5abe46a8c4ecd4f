using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The base class of all interface elements. <see cref="SceneObject.Position"/> is an offset from the position that the layout computes, with y up.
/// </summary>
public partial class Element : SceneObject
{
    public Element(string name = "") : base(name)
    {
    }

    // ---- appearance and touches

    /// <summary>The opacity of the element and its descendants, from 0 to 1.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>If true, a snapshot of the element is drawn while its <see cref="Alpha"/> is below 1. This is faster for large elements.</summary>
    public bool UsesSnapshotWhileFading { get; set; }

    /// <summary>
    /// If false, the element and its descendants still receive touches, but buttons, toggles, sliders and text fields ignore them. Other touch handlers,
    /// such as a <see cref="ScrollView"/>, still react.
    /// </summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>If false, touches pass through the element and its descendants.</summary>
    public bool IsTouchable { get; set; } = true;

    /// <summary>If true, touches on the element don't reach what is behind it, even if the element doesn't handle them.</summary>
    public bool BlocksTouches { get; set; }

    /// <summary>If true, the element and its descendants are cut off at the element's edges, both for drawing and for touches.</summary>
    public bool ClipsContent { get; set; }

    /// <summary>A value for <see cref="BackKeyAction"/> that consumes the back key and does nothing.</summary>
    public static readonly Action IgnoreBackKey = static () => { };

    /// <summary>Called when the back key (Escape) is pressed, unless an element further in front handles it.</summary>
    public Action? BackKeyAction { get; set; }

    // ---- state and coordinates

    /// <summary>True if the element is active, and neither it nor a parent has <see cref="IsInteractable"/> set to false.</summary>
    public bool IsUsable
    {
        get
        {
            for (SceneObject? node = this; node != null; node = node.Parent)
            {
                if (node is Element { IsInteractable: false }) return false;
            }
            return IsActiveInHierarchy;
        }
    }

    public Canvas? Canvas
    {
        get
        {
            for (SceneObject? node = this; node != null; node = node.Parent)
            {
                if (node is Canvas { IsInsideAnotherCanvas: false } canvas) return canvas;
            }
            return null;
        }
    }

    /// <summary>Converts a point in the element's own coordinates, which start at its upper left corner, to screen pixels.</summary>
    public Point ToScreen(Point localPosition)
    {
        var pivotOffset = Pivot * Size;
        return Vector2.Transform(new Vector2(localPosition.X - pivotOffset.X, pivotOffset.Y - localPosition.Y), WorldMatrix);
    }

    /// <summary>Converts a point from screen pixels to the element's own coordinates.</summary>
    public Point FromScreen(Point screenPosition)
    {
        var pivotOffset = Pivot * Size;
        var localPosition = WorldToLocal(screenPosition);
        return (localPosition.X + pivotOffset.X, pivotOffset.Y - localPosition.Y);
    }

    public virtual bool Contains(Point screenPosition)
    {
        var localPosition = FromScreen(screenPosition);
        return localPosition.X >= 0 && localPosition.Y >= 0 && localPosition.X < size.X && localPosition.Y < size.Y;
    }

    public Point ScreenCentre => ToScreen(Size / 2);

    /// <summary>The world position that the main camera shows at the element's centre. For effects that fly to or from the element.</summary>
    public Vector2 WorldCentre => Camera.Main?.ScreenToWorld(ScreenCentre) ?? default;

    public SKRect ScreenBounds
    {
        get
        {
            Vector2 a = ToScreen((0, 0)), b = ToScreen((size.X, 0)), c = ToScreen(size), d = ToScreen((0, size.Y));
            var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
            var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
            return new SKRect(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>The position of the pivot in screen pixels, y down. Setting this property changes <see cref="Offset"/>.</summary>
    public override Vector2 WorldPosition
    {
        get => base.WorldPosition;
        set
        {
            if (Parent == null) return;
            var offset = Parent.WorldToLocal(value) - Parent.WorldToLocal(WorldPosition);
            Offset += (offset.X, -offset.Y);
        }
    }

    // ---- drawing

    /// <summary>Draws the element itself, in its own coordinates: from the upper left corner, y down. Its children are drawn after it.</summary>
    protected internal virtual void Paint(Painter painter)
    {
    }

    protected internal virtual void PaintOverChildren(Painter painter)
    {
    }

    /// <summary>Converts the element's own coordinates (from its upper left corner, y down) to screen pixels.</summary>
    internal Matrix3x2 LocalToScreenMatrix
    {
        get
        {
            var pivotOffset = Pivot * Size;
            return new Matrix3x2(1, 0, 0, -1, -pivotOffset.X, pivotOffset.Y) * WorldMatrix;
        }
    }

    /// <summary>The area that the element draws on, in screen pixels. For a <see cref="Window"/>, it includes the backdrop.</summary>
    internal virtual SKRect DrawnScreenBounds => ScreenBounds;

    /// <summary>
    /// The scale of the opening and closing animation of a <see cref="Window"/>. Separate from <see cref="SceneObject.Scale"/>, which the game sets.
    /// </summary>
    internal float WindowAnimationScale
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
        var baseMatrix = base.ComputeWorldMatrix();
        return WindowAnimationScale == 1 ? baseMatrix : Matrix3x2.CreateScale(WindowAnimationScale, CentreFromPivot) * baseMatrix;
    }

    /// <summary>The vector from the element's pivot to its centre, with y up.</summary>
    private protected Vector2 CentreFromPivot => new((0.5f - Pivot.X) * Width, (Pivot.Y - 0.5f) * Height);
}
