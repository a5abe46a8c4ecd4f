using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>For small images that are easier to calculate than to draw.</summary>
public static class ProceduralSpriteSheet
{
    /// <param name="getPixelColor">Returns the colour of the pixel at x and y, counted from the upper left corner.</param>
    public static SpriteSheet Create(string name, int width, int height, Func<int, int, Color> getPixelColor)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Pixels = [.. Enumerable.Range(0, width * height).Select(i => (SKColor)getPixelColor(i % width, i / width))];
        return Engine.SpriteSheet.CreateFromImage(name, SKImage.FromBitmap(bitmap));
    }
}
