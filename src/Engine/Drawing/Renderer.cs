using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// A component that draws something. Renderers are sorted by layer, then by order, then by age, with newer ones in front.
/// A renderer on an interface element is drawn together with that element instead.
/// </summary>
public abstract class Renderer : Component
{
    private int layer;
    private int order;

    /// <summary>0 is the default layer. Higher layers are in front.</summary>
    public int Layer
    {
        get => layer;
        set => SetSortProperty(ref layer, value);
    }

    /// <summary>The order within the layer, from -32768 to 32767. Higher values are in front.</summary>
    public int OrderInLayer
    {
        get => order;
        set => SetSortProperty(ref order, value);
    }

    /// <summary>From 0 to 31. Only cameras that include this group in their <see cref="Camera.VisibleGroupMask"/> draw the renderer.</summary>
    public int CameraGroup { get; set; }

    /// <summary>
    /// True if the renderer draws in screen pixels instead of world coordinates, as the user interface does. It is then drawn only once, not by each camera.
    /// </summary>
    public virtual bool IsScreenSpace => false;

    /// <summary>
    /// By default, <see cref="Draw"/> uses the object's own coordinates. A renderer that draws in world coordinates returns <see cref="Matrix3x2.Identity"/>
    /// here.
    /// </summary>
    public virtual Matrix3x2 LocalToWorldMatrix => Object.WorldMatrix;

    public abstract void Draw(Painter painter);

    internal RendererList? ContainingList { get; set; }
    internal int IndexInList { get; set; }

    private void SetSortProperty(ref int backingField, int value)
    {
        value = Math.Clamp(value, short.MinValue, short.MaxValue);
        if (backingField == value) return;
        backingField = value;
        ContainingList?.MarkForSorting();
    }
}
