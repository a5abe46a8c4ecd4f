using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// Something that is drawn. One rule sorts everything: layer, then order, then age,
/// so that equal orders never flicker and what was made later is in front.
/// On an element of the interface it is drawn by the canvas instead, in the element's place in the tree.
/// </summary>
public abstract class Renderer : Component
{
    private int layer;
    private int order;

    /// <summary>0 is the ordinary layer; games name theirs. Higher ones are in front.</summary>
    public int Layer
    {
        get => layer;
        set => SetSortValue(ref layer, value);
    }

    /// <summary>From -32768 to 32767; higher is in front.</summary>
    public int Order
    {
        get => order;
        set => SetSortValue(ref order, value);
    }

    /// <summary>0 to 31. A camera draws the groups that it <see cref="Camera.VisibleGroups"/>.</summary>
    public int CameraGroup { get; set; }

    /// <summary>
    /// False: drawn by each camera in the object's own coordinates, y up.
    /// True: drawn once, in pixels of the picture from its upper left corner, y down, among what the main camera draws.
    /// </summary>
    public virtual bool IsScreenSpace => false;

    /// <summary>The coordinates in which a renderer of the world draws; its object's own unless said otherwise.</summary>
    public virtual Matrix3x2 LocalToWorld => Object.WorldMatrix;

    public abstract void Draw(Painter painter);

    internal RenderList? List { get; set; }
    internal int ListIndex { get; set; }

    private void SetSortValue(ref int part, int value)
    {
        value = Math.Clamp(value, short.MinValue, short.MaxValue);
        if (part == value) return;
        part = value;
        List?.MarkUnsorted();
    }
}
