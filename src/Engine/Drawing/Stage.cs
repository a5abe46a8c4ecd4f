using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What of a world is seen. Draws on the surface it was given; without one, everything but the drawing itself
/// goes its usual way. Each frame is sketched whole, but drawn only where it differs from the last.
/// </summary>
public sealed class Stage : IDisposable
{
    /// <summary>In pixels: when sheets of this size have been taken up, the others wait for the next picture.</summary>
    private const int UploadPixelsPerFrame = 1 << 19;

    private static readonly SKRect fullViewport = new(0, 0, 1, 1);

    private readonly World world;
    private RenderTarget? renderTarget;

    internal Stage(World world) => this.world = world;

    /// <summary>
    /// Pictures a second, which the window counts by itself; null: as many as there are frames, along with the screen. Fewer spare the computer.
    /// </summary>
    public int? FrameRate { get; set; }

    /// <summary>Off while the window runs frames that it won't show.</summary>
    public bool IsDrawingEnabled { get; set; } = true;

    /// <summary>The last frame looks different from the one before; otherwise nothing was drawn.</summary>
    public bool HasNewFrame { get; private set; }

    /// <summary>There is, or may yet be, a picture, so that decoration is worth its work.</summary>
    public bool HasGraphics => renderTarget != null || world.Assets.HasPictures;

    /// <summary>
    /// Draws on this surface from now on; the caller keeps it, flushes it, and leaves on it what was drawn.
    /// With a surface on the graphics card comes its context. Null ends drawing. Called on the drawing thread.
    /// </summary>
    public void SetTarget(SKSurface? surface, GRContext? context, Vector2 pixels)
    {
        if (surface == null || context != renderTarget?.Context)
        {
            renderTarget?.Dispose();
            renderTarget = null;
        }
        if (surface == null) return;
        using (world.Enter()) Screen.Current.PixelSize = pixels;
        if (renderTarget == null) renderTarget = new RenderTarget(context, surface, pixels);
        else renderTarget.SetSurface(surface, pixels);
    }

    /// <summary>Reads the typeface and sets all texts of the scene. That needs no surface, so it can be done while one is made.</summary>
    public void LayOutTexts()
    {
        using var _ = world.Enter();
        foreach (var label in world.Scenes.AllObjects().OfType<Label>()) label.PrepareLayout();
    }

    /// <summary>Brings the picture up to date without a frame: the window has changed while the game rests.</summary>
    public void Redraw()
    {
        using var _ = world.Enter();
        if (renderTarget != null) Paint(renderTarget);
    }

    /// <summary>Writes the world as it stands to a PNG file; in memory when there is no surface.</summary>
    public void SaveScreenshot(string file)
    {
        using var _ = world.Enter();
        if (renderTarget != null)
        {
            Paint(renderTarget);
            Save(renderTarget.Surface, file);
            return;
        }
        Vector2 size = Screen.Current.PixelSize;
        using var memory = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        SetTarget(memory, null, size);
        SaveScreenshot(file);
        SetTarget(null, null, size);
    }

    private static void Save(SKSurface surface, string file)
    {
        using var image = surface.Snapshot();
        using var pixels = image.ToRasterImage(true);
        using var map = pixels.PeekPixels();
        // Packed loosely: trying every filter takes far longer than drawing the picture.
        using var data = map.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 1))!;
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    /// <summary>
    /// The sheets of the last picture, and how much of each it shows, as a share of its area: whoever lays sheets out learns from it.
    /// </summary>
    public IReadOnlyDictionary<Sheet, float> SheetUsage => renderTarget?.SheetUsage ?? [];

    /// <summary>Those on the card that nobody has read ahead, so that a picture had to wait for them.</summary>
    public IEnumerable<Sheet> SheetsLoadedOnDemand => renderTarget?.Textures.SheetsLoadedOnDemand ?? [];

    /// <summary>Between two pictures, when sheets have left the card.</summary>
    public Signal SheetsDropped { get; } = new();

    /// <summary>For each camera: its before-render hooks, the picture if one is wanted, its after-render hooks.</summary>
    internal void Draw()
    {
        // The old sheets go before the new ones come, or a change of scene needs room for both.
        if (renderTarget?.RemoveStaleTextures() == true) SheetsDropped.Raise();
        if (renderTarget != null) UploadPreloadedSheets(renderTarget.Textures);
        HasNewFrame = false;
        Paint(IsDrawingEnabled ? renderTarget : null, isFrame: true);
    }

    /// <summary>A few in each picture: all at once would stop the game for a moment.</summary>
    private void UploadPreloadedSheets(TextureCache textures)
    {
        for (var room = UploadPixelsPerFrame; room > 0 && world.Assets.TryTakePreloadedSheet(out var sheet); room -= sheet.Width * sheet.Height)
        {
            if (sheet.IsInUse) textures.Upload(sheet);
        }
    }

    private void Paint(RenderTarget? easel, bool isFrame = false)
    {
        var painter = easel?.Begin(isFrame);
        var cameras = world.Scenes.Cameras.Sorted();
        var main = Camera.Main;
        if (painter != null && cameras.Count == 0) DrawCamera(painter, null, withScreen: true);
        foreach (var camera in cameras)
        {
            camera.BeforeRender.Raise();
            if (painter != null) DrawCamera(painter, camera, withScreen: camera == main);
            camera.AfterRender.Raise();
        }
        if (easel != null) HasNewFrame |= easel.Finish();
    }

    private void DrawCamera(Painter painter, Camera? camera, bool withScreen)
    {
        var masks = world.Scenes.Masks;
        var view = camera?.ToPixels ?? default;
        SKRect? part = camera != null && camera.Viewport != fullViewport ? camera.PixelRect : null;
        foreach (var one in world.Scenes.Renderers.Sorted())
        {
            if (!one.IsActive) continue;
            if (one.IsScreenSpace)
            {
                if (withScreen) Draw(painter, one, Matrix3x2.Identity, null);
                continue;
            }
            if (camera == null || (camera.VisibleGroups >> one.CameraGroup & 1) == 0 || one.Object is Element) continue;
            var place = one.LocalToWorld * view;
            var masked = false;
            foreach (var mask in masks)
            {
                if (mask.Layer != one.Layer) continue;
                masked = true;
                using (painter.Save())
                {
                    painter.Transform = mask.Object.WorldMatrix * view;
                    painter.Clip(mask.Area);
                    Draw(painter, one, place, part);
                }
            }
            if (!masked) Draw(painter, one, place, part);
        }
    }

    private static void Draw(Painter painter, Renderer one, in Matrix3x2 place, SKRect? part)
    {
        using var _ = painter.Save();
        if (part is { } pixels)
        {
            painter.Transform = Matrix3x2.Identity;
            painter.Clip(pixels);
        }
        painter.Transform = place;
        // Not by Guard, which would make an object for each.
        try { one.Draw(painter); }
        catch (Exception error) { Log.Error(one.Object, error); }
    }

    public void Dispose() => SetTarget(null, null, default);
}
