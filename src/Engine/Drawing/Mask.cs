using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Windows onto what a renderer draws, as rectangles of the world that don't overlap.</summary>
public sealed class Mask
{
    public List<SKRect> Areas { get; } = [];
}
