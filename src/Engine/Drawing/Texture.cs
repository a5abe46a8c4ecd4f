using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A sheet as the canvas draws it: a copy on the graphics card, or the picture itself in memory.</summary>
internal sealed class Texture : IDisposable
{
    private readonly GRContext? context;
    private readonly bool ownsImage;
    private Texture? half;
    private SKShader? shader;

    /// <param name="number">Another for each sheet that is taken up.</param>
    public Texture(SKImage picture, GRContext? context, int number)
    {
        this.context = context;
        ownsImage = context != null;
        Image = context == null ? picture : picture.ToTextureImage(context);
        Coverage = new Coverage(picture);
        Number = number;
    }

    private Texture(Texture whole)
    {
        context = whole.context;
        ownsImage = true;
        var (width, height) = (whole.Image.Width, whole.Image.Height);
        var info = new SKImageInfo((width + 1) / 2, (height + 1) / 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = context == null ? SKSurface.Create(info) : SKSurface.Create(context, false, info, 0, GRSurfaceOrigin.TopLeft);
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(whole.Image, SKRect.Create(width / 2f, height / 2f), Brush.Sampling);
        Image = surface.Snapshot();
    }

    public int Number { get; }

    public SKImage Image { get; }

    /// <summary>A half has none.</summary>
    public Coverage? Coverage { get; }

    /// <summary>Each four pixels averaged to one. Made when it is first needed: most sheets are never drawn that small.</summary>
    public Texture Half => half ??= new Texture(this);

    /// <summary>For meshes, whose texture places run from 0 to 1.</summary>
    public SKShader Shader => shader ??= Image.ToShader(
        SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Brush.Sampling, SKMatrix.CreateScale(1f / Image.Width, 1f / Image.Height));

    public void Dispose()
    {
        shader?.Dispose();
        half?.Dispose();
        if (ownsImage) Image.Dispose();
    }
}
