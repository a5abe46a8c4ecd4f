using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Draws a running game on a surface. Each frame is recorded completely, but only the parts that differ from the previous frame are drawn. Without a surface
/// nothing is drawn, but everything else works as usual.
/// </summary>
public sealed class WorldRenderer : IDisposable
{
    /// <summary>Once this many pixels of preloaded sheets have been uploaded in a frame, the remaining sheets wait for the next frame.</summary>
    private const int MaxUploadedPixelsPerFrame = 1 << 19;

    private static readonly SKRect fullViewport = new(0, 0, 1, 1);

    private readonly World world;
    private RenderTarget? renderTarget;

    internal WorldRenderer(World world) => this.world = world;

    /// <summary>The number of frames that are drawn per second. A low number saves power. Null draws every game frame, with VSync.</summary>
    public int? MaxFrameRate { get; set; }

    /// <summary>False for frames that are never shown. If the game runs several frames at once, for example to catch up, only the last is drawn.</summary>
    public bool IsDrawingEnabled { get; set; } = true;

    /// <summary>True if the last frame differed from the one before. Otherwise nothing was drawn.</summary>
    public bool HasNewFrame { get; private set; }

    /// <summary>True if the game is drawn, or may be drawn later. Otherwise purely visual effects can be skipped.</summary>
    public bool CanShowVisualEffects => renderTarget != null || world.Assets.HasImages;

    /// <summary>
    /// Sets the surface to draw on. Null ends drawing. The caller owns the surface, flushes it, and must keep its content between frames.
    /// Call this on the render thread.
    /// </summary>
    /// <param name="context">Null if the surface is in main memory.</param>
    public void SetSurface(SKSurface? surface, GRContext? context, Vector2 surfaceSize)
    {
        if (surface == null || context != renderTarget?.Context)
        {
            renderTarget?.Dispose();
            renderTarget = null;
        }
        if (surface == null) return;
        using (world.Enter()) Screen.Current.SizeInPixels = surfaceSize;
        if (renderTarget == null) renderTarget = new RenderTarget(context, surface, surfaceSize);
        else renderTarget.SetSurface(surface, surfaceSize);
    }

    /// <summary>Loads the font and lays out all texts of the scene. Needs no surface, so it can run while the app window is being created.</summary>
    public void LayOutAllTexts()
    {
        using var _ = world.Enter();
        foreach (var label in world.Scenes.GetAllObjects().OfType<Label>()) label.PrepareLayout();
    }

    /// <summary>Draws the current state without running a game frame, as when the app window is resized while the game is paused.</summary>
    public void Redraw()
    {
        using var _ = world.Enter();
        if (renderTarget != null) DrawAllCameras(renderTarget);
    }

    public void SaveScreenshot(string file)
    {
        using var _ = world.Enter();
        if (renderTarget != null)
        {
            DrawAllCameras(renderTarget);
            SaveAsPng(renderTarget.Surface, file);
            return;
        }
        Vector2 size = Screen.Current.SizeInPixels;
        using var memory = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        SetSurface(memory, null, size);
        SaveScreenshot(file);
        SetSurface(null, null, size);
    }

    private static void SaveAsPng(SKSurface surface, string file)
    {
        using var image = surface.Snapshot();
        using var pixels = image.ToRasterImage(true);
        using var map = pixels.PeekPixels();
        // Compress the file only lightly: trying every PNG filter would take far longer than drawing the frame.
        using var data = map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 1))!;
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    /// <summary>
    /// The sheets used in the last frame, with the fraction of each sheet's area that was drawn. Helps to decide which sprites belong on one sheet.
    /// </summary>
    public IReadOnlyDictionary<SpriteSheet, float> DrawnAreaFractionBySheet => renderTarget?.DrawnAreaFractionBySheet ?? [];

    /// <summary>Sheets that weren't preloaded in time. Each of them delayed a frame, because it was loaded while the frame was being drawn.</summary>
    public IEnumerable<SpriteSheet> SpriteSheetsLoadedOnDemand => renderTarget?.Textures.SpriteSheetsLoadedOnDemand ?? [];

    /// <summary>Raised just before a frame is drawn, if textures of unused sheets were freed.</summary>
    public Signal UnusedTexturesFreed { get; } = new();

    /// <summary>Draws the frame, camera by camera. The cameras raise their render events even if nothing is drawn.</summary>
    internal void Draw()
    {
        // Free old textures before uploading new ones. Otherwise a scene change needs memory for both.
        if (renderTarget?.FreeUnusedTextures() == true) UnusedTexturesFreed.Raise();
        if (renderTarget != null) UploadPreloadedSpriteSheets(renderTarget.Textures);
        HasNewFrame = false;
        DrawAllCameras(IsDrawingEnabled ? renderTarget : null, isGameFrame: true);
    }

    /// <summary>Uploads only a few sheets per frame, because uploading all at once would make the game stutter.</summary>
    private void UploadPreloadedSpriteSheets(TextureCache textures)
    {
        for (var pixelsLeft = MaxUploadedPixelsPerFrame; pixelsLeft > 0 && world.Assets.TryTakePreloadedSpriteSheet(out var sheet);
            pixelsLeft -= sheet.Width * sheet.Height)
        {
            if (sheet.IsInUse) textures.UploadSpriteSheet(sheet);
        }
    }

    private void DrawAllCameras(RenderTarget? target, bool isGameFrame = false)
    {
        var painter = target?.BeginFrame(isGameFrame);
        var cameras = world.Scenes.Cameras.GetInDrawOrder();
        var main = Camera.Main;
        if (painter != null && cameras.Count == 0) DrawCameraView(painter, null, includesScreenRenderers: true);
        foreach (var camera in cameras)
        {
            camera.BeforeRender.Raise();
            if (painter != null) DrawCameraView(painter, camera, includesScreenRenderers: camera == main);
            camera.AfterRender.Raise();
        }
        if (target != null) HasNewFrame |= target.DrawChangedParts();
    }

    private void DrawCameraView(Painter painter, Camera? camera, bool includesScreenRenderers)
    {
        var masks = world.Scenes.Masks;
        var view = camera?.WorldToPixelMatrix ?? default;
        SKRect? viewport = camera != null && camera.Viewport != fullViewport ? camera.PixelRect : null;
        foreach (var renderer in world.Scenes.Renderers.GetInDrawOrder())
        {
            if (!renderer.IsActive) continue;
            if (renderer.IsScreenSpace)
            {
                if (includesScreenRenderers) Draw(painter, renderer, Matrix3x2.Identity, null);
                continue;
            }
            if (camera == null || (camera.VisibleGroupMask >> renderer.CameraGroup & 1) == 0 || renderer.Object is Element) continue;
            var transform = renderer.LocalToWorldMatrix * view;
            var isMasked = false;
            foreach (var mask in masks)
            {
                if (mask.Layer != renderer.Layer) continue;
                isMasked = true;
                using (painter.Save())
                {
                    painter.Transform = mask.Object.WorldMatrix * view;
                    painter.Clip(mask.Area);
                    Draw(painter, renderer, transform, viewport);
                }
            }
            if (!isMasked) Draw(painter, renderer, transform, viewport);
        }
    }

    private static void Draw(Painter painter, Renderer renderer, in Matrix3x2 transform, SKRect? viewport)
    {
        using var _ = painter.Save();
        if (viewport is { } pixels)
        {
            painter.Transform = Matrix3x2.Identity;
            painter.Clip(pixels);
        }
        painter.Transform = transform;
        // SafeCall would also catch exceptions, but it would allocate a delegate for each renderer.
        try { renderer.Draw(painter); }
        catch (Exception error) { Log.Error(renderer.Object, error); }
    }

    public void Dispose() => SetSurface(null, null, default);
}
