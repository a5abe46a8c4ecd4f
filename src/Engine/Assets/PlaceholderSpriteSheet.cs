/*
 * Draws with Skia in main memory when Assets first needs a placeholder with images enabled; its
 * placeholder sprites then share this one sheet.
 */
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Creates the image that is shown for missing sprites: a crossed square, which can't be mistaken for finished art.</summary>
internal static class PlaceholderSpriteSheet
{
    private const int SideLengthPixels = 128;

    public static SpriteSheet Create()
    {
        using var surface = SKSurface.Create(new SKImageInfo(SideLengthPixels, SideLengthPixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var line = new SKPaint { Color = new(0xFF2E0C66), Style = SKPaintStyle.Stroke, StrokeWidth = 6, IsAntialias = true };
        // The 8 pixel margin holds the outer half of the 6 pixel outline, so 5 pixels stay
        // transparent.
        var square = SKRect.Create(8, 8, SideLengthPixels - 16, SideLengthPixels - 16);
        using (var fill = new SKPaint { Color = new(0xFFD9CCF2) })
        {
            surface.Canvas.DrawRect(square, fill);
        }

        // Drawn after the fill, which would otherwise cover the outline's inner half.
        surface.Canvas.DrawRect(square, line);
        surface.Canvas.DrawLine(square.Left, square.Top, square.Right, square.Bottom, line);
        surface.Canvas.DrawLine(square.Left, square.Bottom, square.Right, square.Top, line);
        // The snapshot outlives the surface, which is disposed on return.
        return SpriteSheet.CreateFromImage("stand-in", surface.Snapshot());
    }
}
