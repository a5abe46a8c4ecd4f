using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A sheet as the canvas draws it: a copy on the graphics card, or the picture itself in memory.</summary>
/// <param name="number">Another for each texture.</param>
internal sealed class Texture(SKImage picture, GRContext? context, int number) : IDisposable
{
    private SKImage? half;
    private SKShader? fullShader, halfShader;

    public int Number => number;

    public SKImage Image { get; } = context == null ? picture : picture.ToTextureImage(context);

    public Coverage Coverage { get; } = new(picture);

    /// <summary>At half its size, and smaller yet. Made when it is first needed: most sheets are never drawn that small.</summary>
    public SKImage Half => half ??= Halve();

    /// <summary>For meshes, whose texture places run from 0 to 1.</summary>
    public SKShader Shader(bool small) => small
        ? halfShader ??= ShaderOf(Half, Brush.Averaged, 2)
        : fullShader ??= ShaderOf(Image, Brush.Sampling, 1);

    private SKShader ShaderOf(SKImage image, SKSamplingOptions sampling, float pixel) => image.ToShader(
        SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, sampling, SKMatrix.CreateScale(pixel / Image.Width, pixel / Image.Height));

    private SKImage Halve()
    {
        var info = new SKImageInfo((Image.Width + 1) / 2, (Image.Height + 1) / 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = context == null
            ? SKSurface.Create(info)
            : SKSurface.Create(context, false, info, 0, GRSurfaceOrigin.TopLeft, null, shouldCreateWithMips: true);
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(Image, SKRect.Create(Image.Width / 2f, Image.Height / 2f), Brush.Sampling);
        return surface.Snapshot();
    }

    public void Dispose()
    {
        fullShader?.Dispose();
        halfShader?.Dispose();
        half?.Dispose();
        if (context != null) Image.Dispose();
    }
}
