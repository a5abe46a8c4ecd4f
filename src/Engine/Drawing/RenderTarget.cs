using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>The surface on which frames are drawn, with the caches that make it possible to redraw only what has changed.</summary>
internal sealed class RenderTarget : IDisposable
{
    private readonly DisplayList displayList = new();
    private readonly PerFrameTextLimiter perFrameTextLimiter = new();
    private Vector2 frameSize;
    private bool canFinishDrawingInLaterFrames;
    private Rasterizer rasterizer;
    private FrameChangeDetector changeDetector;
    private Painter painter;
    private BackgroundCache backgroundCache;

    public RenderTarget(GRContext? context, SKSurface surface, Vector2 pixelSize)
    {
        Context = context;
        Textures = new TextureCache(context);
        SetSurface(surface, pixelSize);
    }

    public GRContext? Context { get; }

    public TextureCache Textures { get; }

    public SKSurface Surface { get; private set; }

    public Dictionary<SpriteSheet, float> DrawnAreaFractionBySheet => displayList.SpriteParts
        .Select(static spritePart => (spritePart.Texture.Sheet, spritePart.Source)).Distinct()
        .GroupBy(static spritePart => spritePart.Sheet, static spritePart => spritePart.Source.Width * spritePart.Source.Height)
        .ToDictionary(static areas => areas.Key, static areas => areas.Sum() / (areas.Key.Width * areas.Key.Height));

    /// <summary>Replaces the surface. The content of the new surface is unknown, so the next frame is drawn completely.</summary>
    [MemberNotNull(nameof(Surface), nameof(rasterizer), nameof(changeDetector), nameof(painter), nameof(backgroundCache))]
    public void SetSurface(SKSurface surface, Vector2 pixelSize)
    {
        Surface = surface;
        if (rasterizer == null || frameSize != pixelSize)
        {
            rasterizer?.Dispose();
            rasterizer = new Rasterizer(new LayerBuffer(Context, pixelSize), new TextImageCache(Context, pixelSize));
        }
        frameSize = pixelSize;
        changeDetector = new FrameChangeDetector(pixelSize);
        backgroundCache?.Dispose();
        backgroundCache = new BackgroundCache(Context, pixelSize);
        painter = new Painter(displayList, changeDetector, Textures, perFrameTextLimiter, pixelSize);
    }

    public static SKSurface CreateOffscreenSurface(GRContext? context, Vector2 pixelSize)
    {
        var info = new SKImageInfo((int)pixelSize.X, (int)pixelSize.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
        // The origin is at the bottom left, as in the app window. Otherwise edges that run through pixel centres would be one pixel off.
        return context == null ? SKSurface.Create(info) : SKSurface.Create(context, true, info, 0, GRSurfaceOrigin.BottomLeft);
    }

    /// <returns>False if all textures are still in use.</returns>
    public bool FreeUnusedTextures()
    {
        if (!Textures.FreeUnusedTextures()) return false;
        backgroundCache.Invalidate();
        rasterizer.MarkGlyphCachePurged();
        return true;
    }

    /// <param name="isGameFrame">True if another frame follows at once, so that slow work can wait until then. False for a screenshot.</param>
    public Painter BeginFrame(bool isGameFrame)
    {
        FreeUnusedTextures();
        displayList.Clear();
        changeDetector.BeginFrame();
        if (rasterizer.NeedsFullRedraw) changeDetector.MarkWholeFrameChanged();
        canFinishDrawingInLaterFrames = isGameFrame && Context != null;
        perFrameTextLimiter.BeginFrame(canFinishDrawingInLaterFrames);
        return painter;
    }

    public bool DrawChangedParts()
    {
        var parts = changeDetector.FindChangedAreas();
        if (changeDetector.ConsecutiveLargeChangeCount == 0) rasterizer.AllocateCacheMemory();
        if (parts.IsEmpty) return false;
        rasterizer.PrepareFrame(displayList, canFinishDrawingInLaterFrames, hasMostOfFrameJustChanged: changeDetector.ConsecutiveLargeChangeCount == 1);
        backgroundCache.Update(displayList, rasterizer, changeDetector.ConsecutiveLargeChangeCount);
        foreach (var part in parts) rasterizer.Draw(Surface.Canvas, displayList, backgroundCache.CachedDrawCommandCount.., part, backgroundCache.Surface);
        return true;
    }

    public void Dispose()
    {
        backgroundCache.Dispose();
        Textures.Dispose();
        rasterizer.Dispose();
    }
}
