using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What of a world is seen. Draws on the surface it was given; without one, everything but the drawing itself
/// goes its usual way.
/// </summary>
public sealed class Stage : IDisposable
{
    private static readonly SKRect WholePicture = new(0, 0, 1, 1);

    private readonly World world;
    private Painter? painter;
    private Textures? textures;
    private GRContext? context;
    private SKSurface? surface;
    private StillGround? ground;

    internal Stage(World world) => this.world = world;

    /// <summary>Colour of what nothing is drawn on.</summary>
    public Color Background { get; set; } = Color.Black;

    /// <summary>Off while the window runs frames that it won't show.</summary>
    public bool Drawing { get; set; } = true;

    /// <summary>There is, or may yet be, a picture, so that decoration is worth its work.</summary>
    public bool IsSeen => surface != null || world.Assets.HasPictures;

    /// <summary>
    /// Draws on this surface from now on; the caller keeps it, and flushes it. With a surface on the graphics card comes its context.
    /// Null ends drawing. Called on the drawing thread.
    /// </summary>
    public void Target(SKSurface? surface, GRContext? context, Vector2 pixels)
    {
        ground?.Dispose();
        ground = null;
        if (context != this.context || surface == null)
        {
            textures?.Dispose();
            textures = null;
        }
        this.surface = surface;
        this.context = context;
        if (surface == null) return;
        using (world.Enter()) Screen.Current.Pixels = pixels;
        textures ??= new Textures(context);
        painter ??= new Painter();
        ground = new StillGround();
    }

    /// <summary>Draws the world as it stands once more: the window was uncovered while the game rests.</summary>
    public void Redraw()
    {
        using var _ = world.Enter();
        if (surface != null) Paint(surface);
    }

    /// <summary>Writes the world as it stands to a PNG file; in memory when there is no surface.</summary>
    public void Shot(string file)
    {
        using var _ = world.Enter();
        if (surface != null)
        {
            Paint(surface);
            Save(surface, file);
            return;
        }
        Vector2 size = Screen.Current.Pixels;
        using var memory = SKSurface.Create(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Premul));
        Target(memory, null, size);
        Paint(memory);
        Save(memory, file);
        Target(null, null, size);
    }

    private static void Save(SKSurface surface, string file)
    {
        using var image = surface.Snapshot();
        using var pixels = image.ToRasterImage(true);
        using var data = pixels.Encode(SKEncodedImageFormat.Png, 100);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    /// <summary>For each camera: its before-render hooks, the picture if one is wanted, its after-render hooks.</summary>
    internal void Draw() => Paint(Drawing ? surface : null);

    private void Paint(SKSurface? surface)
    {
        if (surface != null) Begin(surface.Canvas);
        var main = Camera.Main;
        var cameras = world.Scenes.Cameras.Sorted();
        foreach (var camera in cameras)
        {
            camera.BeforeRender.Raise();
            if (surface != null) DrawThrough(camera, camera == main, cameras.Count == 1 ? surface.Canvas : null);
            camera.AfterRender.Raise();
        }
        if (surface == null) return;
        if (main == null) DrawThrough(null, withScreen: true);
        painter!.End();
    }

    private void Begin(SKCanvas canvas)
    {
        textures!.Tidy();
        painter!.Begin(canvas, textures, Screen.Current.Pixels);
        canvas.Clear(Background);
    }

    /// <param name="camera">Null when there is none: only the interface is seen.</param>
    /// <param name="withScreen">Draws the interface, too.</param>
    /// <param name="empty">Given when nothing is drawn yet and no other camera will draw: the ground may then come as a picture.</param>
    private void DrawThrough(Camera? camera, bool withScreen, SKCanvas? empty = null)
    {
        var renderers = world.Scenes.Renderers.Sorted();
        if (camera != null && empty != null && camera.Viewport == WholePicture) renderers = renderers[DrawGround(empty, camera, StillGround.Of(renderers))..];
        DrawThrough(camera, withScreen, renderers);
    }

    /// <summary>The number of renderers that need not be drawn any more.</summary>
    private int DrawGround(SKCanvas canvas, Camera camera, ReadOnlySpan<Renderer> still)
    {
        var pixels = Screen.Current.Pixels;
        if (!ground!.IsAsBefore(still, camera.ToPixels, pixels) || still.IsEmpty) return 0;
        if (ground.Picture == null)
        {
            painter!.End();
            var info = new SKImageInfo((int)pixels.X, (int)pixels.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
            using (var own = context == null ? SKSurface.Create(info) : SKSurface.Create(context, true, info))
            {
                Begin(own.Canvas);
                DrawThrough(camera, withScreen: true, still);
                painter.End();
                ground.Picture = own.Snapshot();
            }
            Begin(canvas);
        }
        ground.Draw(canvas);
        return still.Length;
    }

    private void DrawThrough(Camera? camera, bool withScreen, ReadOnlySpan<Renderer> renderers)
    {
        var painter = this.painter!;
        var masks = world.Scenes.Masks;
        var view = camera?.ToPixels ?? default;
        SKRect? part = camera != null && camera.Viewport != WholePicture ? camera.PixelRect : null;
        foreach (var one in renderers)
        {
            if (!one.IsActive) continue;
            if (one.OnScreen)
            {
                if (withScreen) Draw(painter, one, Matrix3x2.Identity, null);
                continue;
            }
            if (camera == null || (camera.Sees >> one.Group & 1) == 0 || one.Object is Element) continue;
            var place = one.Place * view;
            var masked = false;
            foreach (var mask in masks)
            {
                if (mask.Layer != one.Layer) continue;
                masked = true;
                using (painter.Save())
                {
                    painter.Transform = mask.Object.ToWorld * view;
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
        catch (Exception error) { Log.Error(error); }
    }

    public void Dispose()
    {
        Target(null, null, default);
        painter?.Dispose();
        painter = null;
    }
}
