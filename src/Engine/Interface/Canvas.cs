using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// The root of a tree of elements, with a place of its own in the order of all that is drawn. Laid out for a portrait
/// window and scaled so that this always fits into the picture; a wider window leaves free room at the sides.
/// Inside another canvas it only raises what it holds to its own layer and order.
/// </summary>
public class Canvas : Element
{
    private float maxWidth = 900;

    /// <param name="layer">A higher layer is in front, in one layer a higher order.</param>
    public Canvas(string name, int layer = 0, int order = 0) : base(name) =>
        Renderer = Add(new CanvasRenderer { Layer = layer, Order = order });

    /// <summary>For a canvas inside another: false draws it in its place there, as if it were no canvas.</summary>
    public bool OverridesSorting
    {
        get => Renderer.Enabled;
        set => Renderer.Enabled = value;
    }

    internal CanvasRenderer Renderer { get; }

    /// <summary>In very wide windows the elements keep to a column of this width; <see cref="Anchor.Window"/> reaches further.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set => Change(ref maxWidth, value);
    }

    /// <summary>Stands in another canvas.</summary>
    public bool IsNested
    {
        get
        {
            for (var node = Parent; node != null; node = node.Parent)
            {
                if (node is Canvas) return true;
            }
            return false;
        }
    }

    /// <summary>Size of the picture.</summary>
    public Point PixelSize => Screen.Current.PixelSize;

    /// <summary>Pixels for each unit.</summary>
    public float PixelsPerUnit => Screen.Current.PixelsPerUnit;

    private protected override void UpdateLayout(Element? outer)
    {
        if (outer != null)
        {
            base.UpdateLayout(outer);
            return;
        }
        var safe = Screen.Current.SafeInsets;
        var room = PixelSize - (safe.Left + safe.Right, safe.Top + safe.Bottom);
        SetLayoutSize((MathF.Min(room.X / PixelsPerUnit, maxWidth), room.Y / PixelsPerUnit));
    }

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        if (IsNested) return base.ComputeWorldMatrix();
        var safe = Screen.Current.SafeInsets;
        var middle = new Vector2(safe.Left + PixelSize.X - safe.Right, safe.Top + PixelSize.Y - safe.Bottom) / 2;
        // Pixels run down, the places of scene objects up.
        return Matrix3x2.CreateScale(PixelsPerUnit, -PixelsPerUnit) * Matrix3x2.CreateTranslation(middle);
    }
}
