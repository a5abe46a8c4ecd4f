using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// The root of a tree of elements, with a place of its own in the order of all that is drawn. Laid out for a portrait
/// window and scaled so that this always fits into the picture; a wider window leaves free room at the sides.
/// Inside another canvas it only raises what it holds to its own layer and order.
/// </summary>
public class Canvas : Element
{
    private float widest = 900;

    /// <param name="layer">A higher layer is in front, in one layer a higher order.</param>
    public Canvas(string name, int layer = 0, int order = 0) : base(name) =>
        Renderer = Add(new CanvasRenderer { Layer = layer, Order = order });

    /// <summary>For a canvas inside another: false draws it in its place there, as if it were no canvas.</summary>
    public bool Sorts
    {
        get => Renderer.Enabled;
        set => Renderer.Enabled = value;
    }

    internal CanvasRenderer Renderer { get; }

    /// <summary>In very wide windows the elements keep to a column of this width; <see cref="Anchor.Window"/> reaches further.</summary>
    public float Widest
    {
        get => widest;
        set => Change(ref widest, value);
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
    public Point Pixels => Screen.Current.Pixels;

    /// <summary>Pixels for each unit.</summary>
    public float Factor => Screen.Current.Factor;

    private protected override void FindLayout(Element? outer)
    {
        if (outer != null)
        {
            base.FindLayout(outer);
            return;
        }
        var safe = Screen.Current.Safe;
        var room = Pixels - (safe.Left + safe.Right, safe.Top + safe.Bottom);
        SettleAs((MathF.Min(room.X / Factor, widest), room.Y / Factor));
    }

    private protected override Matrix3x2 FindToWorld()
    {
        if (IsNested) return base.FindToWorld();
        var safe = Screen.Current.Safe;
        var middle = new Vector2(safe.Left + Pixels.X - safe.Right, safe.Top + Pixels.Y - safe.Bottom) / 2;
        // Pixels run down, the places of scene objects up.
        return Matrix3x2.CreateScale(Factor, -Factor) * Matrix3x2.CreateTranslation(middle);
    }
}
