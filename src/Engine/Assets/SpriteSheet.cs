using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// An image that usually contains many sprites. When it is first drawn, it is copied to the graphics card, and <see cref="FreeReloadableImage"/> frees the
/// original. The copy is freed after <see cref="Dispose"/>.
/// </summary>
public sealed class SpriteSheet(string name, int width, int height, Func<SKImage>? loadImage) : IDisposable
{
    private readonly Lock gate = new();
    private SKImage? image;

    public string Name => name;

    /// <summary>In pixels of the loaded image, which depends on the <see cref="AssetMode"/>.</summary>
    public int Width => width;

    public int Height => height;

    /// <summary>False if there is no image, and none can be loaded.</summary>
    public bool HasImage => loadImage != null || image != null;

    /// <summary>Becomes true when <see cref="Image"/> is used, and false on <see cref="Dispose"/>.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>The image in main memory, loaded on first use. Null if there is none.</summary>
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

    /// <summary>Images that were created at run time are kept, because they can't be loaded again.</summary>
    public void FreeReloadableImage()
    {
        if (loadImage is not null) FreeImage();
    }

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
