using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// The root of a tree of interface elements, with its own layer and order for drawing. Inside another canvas, it is laid out like any other element.
/// </summary>
public class Canvas : Element
{
    private float maxWidth = 900;

    /// <param name="layer">A canvas with a higher layer is drawn in front.</param>
    /// <param name="order">Within a layer, a canvas with a higher order is drawn in front.</param>
    public Canvas(string name, int layer = 0, int order = 0) : base(name) =>
        Renderer = Add(new CanvasRenderer { Layer = layer, OrderInLayer = order });

    /// <summary>If false, a canvas inside another canvas ignores its own layer and order, and is drawn like any other element.</summary>
    public bool HasOwnDrawOrder
    {
        get => Renderer.Enabled;
        set => Renderer.Enabled = value;
    }

    internal CanvasRenderer Renderer { get; }

    /// <summary>The maximum width of the layout, which is centred in wider app windows. <see cref="Anchor.StretchToAppWindow"/> ignores this limit.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set => SetLayoutProperty(ref maxWidth, value);
    }

    public bool IsInsideAnotherCanvas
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

    public Point AppWindowPixelSize => Screen.Current.SizeInPixels;

    public float PixelsPerUnit => Screen.Current.PixelsPerUnit;

    private protected override void UpdateLayout(Element? parentElement)
    {
        if (parentElement != null)
        {
            base.UpdateLayout(parentElement);
            return;
        }
        var safeInsets = Screen.Current.SafeAreaInsets;
        var availableSize = AppWindowPixelSize - (safeInsets.Left + safeInsets.Right, safeInsets.Top + safeInsets.Bottom);
        SetLayoutSize((MathF.Min(availableSize.X / PixelsPerUnit, maxWidth), availableSize.Y / PixelsPerUnit));
    }

    private protected override Matrix3x2 ComputeWorldMatrix()
    {
        if (IsInsideAnotherCanvas) return base.ComputeWorldMatrix();
        var safeInsets = Screen.Current.SafeAreaInsets;
        var centre = new Vector2(safeInsets.Left + AppWindowPixelSize.X - safeInsets.Right, safeInsets.Top + AppWindowPixelSize.Y - safeInsets.Bottom) / 2;
        // Flip the y axis: it points down in screen pixels, but up in scene objects.
        return Matrix3x2.CreateScale(PixelsPerUnit, -PixelsPerUnit) * Matrix3x2.CreateTranslation(centre);
    }
}
