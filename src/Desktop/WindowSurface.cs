using SkiaSharp;

namespace Tarnvik.Desktop;

/// <summary>Provides the surface on which frames are drawn, and shows the finished frames in the app window.</summary>
internal abstract class WindowSurface : IDisposable
{
    public SKSurface Surface { get; protected set; } = null!;

    /// <summary>Skia's connection to the graphics card. Null if frames are drawn in main memory.</summary>
    public virtual GRContext? Context => null;

    /// <summary>Creates a new surface of this size, in pixels.</summary>
    public abstract void Resize(int width, int height);

    public virtual void SetVSync(bool isEnabled) { }

    public abstract void ShowFrameInWindow();

    /// <summary>Call this after sprite sheets were unloaded, so that the graphics driver frees their textures, too.</summary>
    public virtual void FreeTexturesOfUnloadedImages() { }

    /// <summary>Frees the graphics memory that effects needed temporarily. Called every few seconds.</summary>
    public virtual void FreeTemporaryEffectMemory() { }

    public abstract void Dispose();
}
