using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Creates small images, such as simple shapes, by calculating the colour of each pixel.</summary>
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
