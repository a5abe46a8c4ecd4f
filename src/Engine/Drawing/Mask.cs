using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A window for one layer: while masks of a layer are active, its renderers show only inside them.
/// Those of one layer must not overlap.
/// </summary>
public sealed class Mask : Component
{
    public int Layer { get; set; }

    /// <summary>In the object's own coordinates.</summary>
    public SKRect Area { get; set; }
}
