using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Limits a layer to a rectangle: while a layer has active masks, its renderers are visible only inside them.
/// Masks of the same layer must not overlap, because renderers are drawn once per mask.
/// </summary>
public sealed class Mask : Component
{
    public int Layer { get; set; }

    /// <summary>The part of the drawing layer that this mask leaves visible, in the mask's local coordinates.</summary>
    public SKRect Area { get; set; }
}
