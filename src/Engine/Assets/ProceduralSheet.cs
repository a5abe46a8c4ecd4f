using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>For small images that are easier to calculate than to draw.</summary>
public static class ProceduralSheet
{
    /// <param name="pixel">Returns the colour of the pixel at x and y, counted from the upper left corner.</param>
    public static Sheet Create(string name, int width, int height, Func<int, int, Color> pixel)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Pixels = [.. Enumerable.Range(0, width * height).Select(i => (SKColor)pixel(i % width, i / width))];
        return Engine.Sheet.Of(name, SKImage.FromBitmap(bitmap));
    }
}
