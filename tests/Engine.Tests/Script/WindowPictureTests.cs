using SkiaSharp;

namespace Tarnvik.Engine.Tests;

public sealed class WindowPictureTests
{
    // The test allows a difference of 8 (of 255) in a tile's average colour. Real errors cause at least 32, for example if the image is shifted by one pixel.
    private const int TileSizePixels = 8, MaxColorDifference = 8;

    /// <summary>Compares a screenshot of the app window with the same frame drawn without a window. Only the script window.sh runs this test.</summary>
    [Fact(Explicit = true)]
    public void App_window_shows_the_same_image_as_the_headless_game()
    {
        var files = Environment.GetEnvironmentVariable("TARNVIK_PICTURES")!.Split(':');
        using var bitmap = SKBitmap.Decode(files[0]);
        using var other = SKBitmap.Decode(files[1]);
        Assert.Equal(bitmap.Info.Size, other.Info.Size);
        // The edges of shapes always differ a little between the two images, so compare the average colours of small tiles.
        for (var y = 0; y + TileSizePixels <= bitmap.Height; y += TileSizePixels)
        {
            for (var x = 0; x + TileSizePixels <= bitmap.Width; x += TileSizePixels)
            {
                var (a, b) = (AverageTileColor(bitmap, x, y), AverageTileColor(other, x, y));
                var apart = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
                Assert.True(apart <= MaxColorDifference, $"at {x}, {y}, the images differ by {apart}: {a} and {b}");
            }
        }
    }

    private static (int Red, int Green, int Blue) AverageTileColor(SKBitmap screenshot, int left, int top)
    {
        var (red, green, blue) = (0, 0, 0);
        for (var i = 0; i < TileSizePixels * TileSizePixels; i++)
        {
            var pixel = screenshot.GetPixel(left + i % TileSizePixels, top + i / TileSizePixels);
            (red, green, blue) = (red + pixel.Red, green + pixel.Green, blue + pixel.Blue);
        }
        const int count = TileSizePixels * TileSizePixels;
        return (red / count, green / count, blue / count);
    }
}
