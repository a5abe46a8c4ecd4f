using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The image of a sprite sheet on the graphics card, or in main memory if there is no graphics card. Unless the sheet was preloaded, the image is loaded when a
/// part of it is first visible, so hidden images cost nothing.
/// </summary>
internal sealed class Texture : IDisposable
{
    private static readonly SKImage emptyImage = SKImage.FromPixelCopy(new SKImageInfo(1, 1), new byte[4]);

    private readonly GRContext? context;
    private readonly Action? onUploaded;
    private readonly bool isHalfSize;
    private SKImage? image;
    private OpacityMap? opacityMap;
    private Texture? halfSizeCopy;
    private SKShader? shader;

    public Texture(SpriteSheet sheet, GRContext? context, int id, Action onUploaded)
    {
        Sheet = sheet;
        this.context = context;
        this.onUploaded = onUploaded;
        Id = id;
    }

    private Texture(Texture fullSizeTexture)
    {
        Sheet = fullSizeTexture.Sheet;
        context = fullSizeTexture.context;
        isHalfSize = true;
        var (width, height) = (fullSizeTexture.Image.Width, fullSizeTexture.Image.Height);
        var info = new SKImageInfo((width + 1) / 2, (height + 1) / 2, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = context == null ? SKSurface.Create(info) : SKSurface.Create(context, false, info, 0, GRSurfaceOrigin.TopLeft);
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(fullSizeTexture.Image, SKRect.Create(width / 2f, height / 2f), Rasterizer.ImageSampling);
        image = surface.Snapshot();
    }

    public SpriteSheet Sheet { get; }

    public int Id { get; }

    public SKImage Image
    {
        get
        {
            WasLoadedOnDemand |= image == null;
            UploadIfNeeded();
            return image;
        }
    }

    /// <summary>Tells which parts of the image are transparent or opaque. Null if this texture is a half-size copy of another.</summary>
    public OpacityMap? OpacityMap
    {
        get
        {
            WasLoadedOnDemand |= image == null;
            UploadIfNeeded();
            return opacityMap;
        }
    }

    public long SizeInBytes => image?.Info.BytesSize ?? 0;

    /// <summary>
    /// True if this texture can be freed, because its sheet isn't in use or its image was already disposed (handle 0). Without a graphics card, unloading the
    /// sheet disposes the image, but the sheet may already be in use again.
    /// </summary>
    public bool IsSheetUnloaded => image != null && (!Sheet.IsInUse || image.Handle == 0);

    /// <summary>True if the sheet wasn't preloaded. Its image was then loaded while a frame was being drawn, which delayed that frame.</summary>
    public bool WasLoadedOnDemand { get; private set; }

    public bool HasHalfSizeCopy => halfSizeCopy != null;

    /// <summary>A copy at half the width and height. Created on first use, because most sheets are never drawn that small.</summary>
    public Texture HalfSizeCopy => halfSizeCopy ??= new Texture(this);

    /// <summary>The image as a shader for meshes, whose texture coordinates run from 0 to 1.</summary>
    public SKShader Shader => shader ??= Image.ToShader(
        SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Rasterizer.ImageSampling, SKMatrix.CreateScale(1f / Image.Width, 1f / Image.Height));

    [MemberNotNull(nameof(image))]
    public void UploadIfNeeded()
    {
        if (image != null) return;
        var sheetImage = ReadSheetImage();
        opacityMap = new OpacityMap(sheetImage);
        image = context == null ? sheetImage : sheetImage.ToTextureImage(context);
        if (context != null) Sheet.FreeImageIfReloadable();
        onUploaded!();
    }

    private SKImage ReadSheetImage()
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
        halfSizeCopy?.Dispose();
        // Dispose the image only if this texture created it. Without a graphics card, a full-size texture uses the sheet's own image.
        if (context != null || isHalfSize) image?.Dispose();
    }
}
