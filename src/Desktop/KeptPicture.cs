using SkiaSharp;

namespace Tarnvik.Desktop;

/// <summary>
/// A picture on the graphics card that stays from frame to frame, so that only its changes need drawing.
/// The buffer of a window holds anything once it has been shown.
/// </summary>
internal sealed class KeptPicture(GRContext context, int width, int height) : IDisposable
{
    private readonly SKPaint replacing = new() { BlendMode = SKBlendMode.Src };

    public SKSurface Surface { get; } = SKSurface.Create(context, false, new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul))
        ?? throw new InvalidOperationException($"The graphics card has no room for a picture of {width} x {height}.");

    public void CopyTo(SKSurface buffer) => Surface.Draw(buffer.Canvas, 0, 0, replacing);

    public void Dispose()
    {
        Surface.Dispose();
        replacing.Dispose();
    }
}
