using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A sheet as the canvas draws it: a copy on the graphics card, or the picture itself in memory. It is taken up when something of it
/// is first seen, so what lies behind a curtain costs nothing.
/// </summary>
internal sealed class Texture : IDisposable
{
    private static readonly SKImage emptyImage = SKImage.FromPixelCopy(new SKImageInfo(1, 1), new byte[4]);

    private readonly GRContext? context;
    private readonly Action? onUploaded;
    private readonly bool isHalfSize;
    private SKImage? image;
    private OpacityMap? opacityMap;
    private Texture? halfSize;
    private SKShader? shader;

    /// <param name="number">Another for each sheet that is taken up.</param>
    /// <param name="taken">Called when it has needed room.</param>
    public Texture(Sheet sheet, GRContext? context, int number, Action taken)
    {
        Sheet = sheet;
        this.context = context;
        this.onUploaded = taken;
        Id = number;
    }

    private Texture(Texture whole)
    {
        Sheet = whole.Sheet;
        context = whole.context;
        isHalfSize = true;
        var (width, height) = (whole.Image.Width, whole.Image.Height);
        var info = new SKImageInfo((width + 1) / 2, (height + 1) / 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = context == null ? SKSurface.Create(info) : SKSurface.Create(context, false, info, 0, GRSurfaceOrigin.TopLeft);
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(whole.Image, SKRect.Create(width / 2f, height / 2f), Rasterizer.Sampling);
        image = surface.Snapshot();
    }

    public Sheet Sheet { get; }

    public int Id { get; }

    public SKImage Image
    {
        get
        {
            WasLoadedOnDemand |= image == null;
            EnsureUploaded();
            return image;
        }
    }

    /// <summary>A half has none.</summary>
    public OpacityMap? OpacityMap
    {
        get
        {
            WasLoadedOnDemand |= image == null;
            EnsureUploaded();
            return opacityMap;
        }
    }

    /// <summary>In bytes; 0 until it is taken up.</summary>
    public long SizeInBytes => image?.Info.BytesSize ?? 0;

    /// <summary>Its sheet has been dropped since it was taken up, and perhaps been read anew.</summary>
    public bool IsStale => image != null && (!Sheet.IsInUse || image.Handle == 0);

    /// <summary>Nobody has read it ahead: the first picture with something of it had to wait.</summary>
    public bool WasLoadedOnDemand { get; private set; }

    public bool HasHalfSize => halfSize != null;

    /// <summary>Each four pixels averaged to one. Made when it is first needed: most sheets are never drawn that small.</summary>
    public Texture HalfSize => halfSize ??= new Texture(this);

    /// <summary>For meshes, whose texture places run from 0 to 1.</summary>
    public SKShader Shader => shader ??= Image.ToShader(
        SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Rasterizer.Sampling, SKMatrix.CreateScale(1f / Image.Width, 1f / Image.Height));

    [MemberNotNull(nameof(image))]
    public void EnsureUploaded()
    {
        if (image != null) return;
        var picture = Read();
        opacityMap = new OpacityMap(picture);
        image = context == null ? picture : picture.ToTextureImage(context);
        if (context != null) Sheet.Release();
        onUploaded!();
    }

    /// <summary>What can't be read shows nothing, and takes nothing else along.</summary>
    private SKImage Read()
    {
        try { return Sheet.Image ?? emptyImage; }
        catch (Exception error)
        {
            Log.Error(error);
            return emptyImage;
        }
    }

    public void Dispose()
    {
        shader?.Dispose();
        halfSize?.Dispose();
        // In memory it is the sheet's own.
        if (context != null || isHalfSize) image?.Dispose();
    }
}
