using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// One picture in memory, mostly with many sprites on it. The drawing side makes its own copy on the graphics card,
/// then calls <see cref="Release"/>, and drops the copy when <see cref="IsInUse"/> has become false.
/// </summary>
public sealed class Sheet(string name, int width, int height, Func<SKImage>? load) : IDisposable
{
    private readonly Lock gate = new();
    private SKImage? image;

    public string Name => name;

    /// <summary>In pixels as loaded.</summary>
    public int Width => width;

    public int Height => height;

    /// <summary>False: there is nothing to see, and nothing to read.</summary>
    public bool HasPicture => load != null || image != null;

    /// <summary>False once a scene without this sheet has begun; true again as soon as somebody asks for the image.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>Raster pixels, read on first use. Null when there is nothing to see.</summary>
    public SKImage? Image
    {
        get
        {
            lock (gate)
            {
                IsInUse = true;
                return image ??= load?.Invoke();
            }
        }
    }

    /// <summary>A sheet from a picture made at run time, which now belongs to the sheet.</summary>
    public static Sheet Of(string name, SKImage image) => new(name, image.Width, image.Height, load: null) { image = image, IsInUse = true };

    /// <summary>Frees the raster pixels if they can be read again when somebody asks for them.</summary>
    public void Release()
    {
        if (load is not null) Free();
    }

    public void Dispose()
    {
        IsInUse = false;
        Free();
    }

    private void Free()
    {
        lock (gate)
        {
            image?.Dispose();
            image = null;
        }
    }
}
