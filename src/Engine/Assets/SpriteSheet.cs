using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>An image that usually contains many sprites. It is copied to the graphics card, if there is one, before it is first drawn.</summary>
public sealed class SpriteSheet(string name, int width, int height, Func<SKImage>? loadImage) : IDisposable
{
    private readonly Lock gate = new();
    private SKImage? image;

    public string Name => name;

    /// <summary>
    /// The width of the image, in pixels. Images from the game's files are twice as wide and high with <see cref="AssetLoadingMode.Images2x"/> as with
    /// <see cref="AssetLoadingMode.Images1x"/>.
    /// </summary>
    public int Width => width;

    public int Height => height;

    /// <summary>True even if the image isn't loaded yet.</summary>
    public bool HasImage => loadImage != null || image != null;

    /// <summary>True while the image is loaded, even if only the graphics card still has a copy.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>The image in main memory, loaded on first use. Null if the sheet has no image.</summary>
    public SKImage? Image
    {
        get
        {
            lock (gate)
            {
                IsInUse = true;
                return image ??= loadImage?.Invoke();
            }
        }
    }

    /// <summary>Creates a sheet from an image made at run time. The sheet then owns the image.</summary>
    public static SpriteSheet CreateFromImage(string name, SKImage image) =>
        new(name, image.Width, image.Height, loadImage: null) { image = image, IsInUse = true };

    /// <summary>
    /// Frees the image in main memory. Call this after copying the image to the graphics card. Images created at run time are kept, because they can't be
    /// loaded again.
    /// </summary>
    public void FreeImageIfReloadable()
    {
        if (loadImage is not null) FreeImage();
    }

    /// <summary>Unloads the image. The renderer then also frees the copy on the graphics card.</summary>
    public void Dispose()
    {
        IsInUse = false;
        FreeImage();
    }

    private void FreeImage()
    {
        lock (gate)
        {
            image?.Dispose();
            image = null;
        }
    }
}
