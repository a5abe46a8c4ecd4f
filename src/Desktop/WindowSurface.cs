using SkiaSharp;

namespace Tarnvik.Desktop;

/// <summary>Where a frame is drawn, and how it gets into the window.</summary>
internal abstract class WindowSurface : IDisposable
{
    public SKSurface Surface { get; protected set; } = null!;

    /// <summary>Null when the picture lies in memory.</summary>
    public virtual GRContext? Context => null;

    /// <summary>Makes the surface anew for another size of the window.</summary>
    public abstract void Resize(int width, int height);

    /// <summary>On, a picture waits for the screen's refresh.</summary>
    public virtual void SetVSync(bool on) { }

    public abstract void Present();

    /// <summary>Sheets have been dropped: the driver shall forget them, too.</summary>
    public virtual void ReleaseTextures() { }

    /// <summary>Now and then: the room that effects needed is free again.</summary>
    public virtual void PurgeUnusedResources() { }

    public abstract void Dispose();
}
