using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A surface that holds the last frame, with everything needed to update it to the next one.</summary>
internal sealed class RenderTarget : IDisposable
{
    private readonly DisplayList displayList = new();
    private readonly TextBudget textBudget = new();
    private Vector2 size;
    private bool canDeferWork;
    private Rasterizer rasterizer;
    private FrameDiff frameDiff;
    private Painter painter;
    private BackgroundCache backgroundCache;

    public RenderTarget(GRContext? context, SKSurface surface, Vector2 pixels)
    {
        Context = context;
        Textures = new TextureCache(context);
        SetSurface(surface, pixels);
    }

    public GRContext? Context { get; }

    public TextureCache Textures { get; }

    public SKSurface Surface { get; private set; }

    public Dictionary<Sheet, float> SheetUsage => displayList.SpriteParts
        .Select(static piece => (piece.Texture.Sheet, piece.Source)).Distinct()
        .GroupBy(static piece => piece.Sheet, static piece => piece.Source.Width * piece.Source.Height)
        .ToDictionary(static areas => areas.Key, static areas => areas.Sum() / (areas.Key.Width * areas.Key.Height));

    /// <summary>Replaces the surface. The content of the new one is unknown, so the next frame is drawn completely.</summary>
    [MemberNotNull(nameof(Surface), nameof(rasterizer), nameof(frameDiff), nameof(painter), nameof(backgroundCache))]
    public void SetSurface(SKSurface surface, Vector2 pixels)
    {
        Surface = surface;
        if (rasterizer == null || size != pixels)
        {
            rasterizer?.Dispose();
            rasterizer = new Rasterizer(new LayerBuffer(Context, pixels), new TextImageCache(Context, pixels));
        }
        size = pixels;
        frameDiff = new FrameDiff(pixels);
        backgroundCache?.Dispose();
        backgroundCache = new BackgroundCache(Context, pixels);
        painter = new Painter(displayList, frameDiff, Textures, textBudget, pixels);
    }

    /// <summary>
    /// Creates an offscreen surface. On the graphics card its origin is at the bottom left, as in the app window,
    /// so that edges at pixel centres are rounded to the same side.
    /// </summary>
    public static SKSurface CreateSurface(GRContext? context, Vector2 pixels)
    {
        var info = new SKImageInfo((int)pixels.X, (int)pixels.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
        return context == null ? SKSurface.Create(info) : SKSurface.Create(context, true, info, 0, GRSurfaceOrigin.BottomLeft);
    }

    /// <summary>Frees the textures of sheets that are no longer in use. Returns false if there were none.</summary>
    public bool RemoveStaleTextures()
    {
        if (!Textures.RemoveStale()) return false;
        backgroundCache.Invalidate();
        rasterizer.OnGlyphsPurged();
        return true;
    }

    /// <param name="isFrame">True if the next frame follows at once, so that slow work may be left to it. False for a screenshot.</param>
    public Painter Begin(bool isFrame)
    {
        RemoveStaleTextures();
        displayList.Clear();
        frameDiff.Begin();
        if (rasterizer.NeedsRedraw) frameDiff.MarkAllChanged();
        canDeferWork = isFrame && Context != null;
        textBudget.Begin(canDeferWork);
        return painter;
    }

    /// <summary>Draws the parts of the frame that have changed. Returns false if there are none.</summary>
    public bool Finish()
    {
        var parts = frameDiff.FindChangedParts();
        if (frameDiff.BusyFrames == 0) rasterizer.Prepare();
        if (parts.IsEmpty) return false;
        rasterizer.Begin(displayList, canDeferWork, isSudden: frameDiff.BusyFrames == 1);
        backgroundCache.Update(displayList, rasterizer, frameDiff.BusyFrames);
        foreach (var part in parts) rasterizer.Draw(Surface.Canvas, displayList, backgroundCache.CommandCount.., part, backgroundCache.Surface);
        return true;
    }

    public void Dispose()
    {
        backgroundCache.Dispose();
        Textures.Dispose();
        rasterizer.Dispose();
    }
}
