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

    /// <summary>Fingerprint of the last picture, and whether it was that of the one before, too.</summary>
    private ulong shown;

    private bool rests;

    internal Stage(World world) => this.world = world;

    /// <summary>Colour of what nothing is drawn on.</summary>
    public Color Background { get; set; } = Color.Black;

    /// <summary>Off while the window runs frames that it won't show.</summary>
    public bool Drawing { get; set; } = true;

    /// <summary>The last frame looks different from the one before; otherwise nothing was drawn.</summary>
    public bool IsNew { get; private set; }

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
        rests = false;
    }

    /// <summary>Draws the world as it stands once more: the window was uncovered while the game rests.</summary>
    public void Redraw()
    {
        using var _ = world.Enter();
        rests = false;
        if (surface != null) Paint(surface);
    }

    /// <summary>Writes the world as it stands to a PNG file; in memory when there is no surface.</summary>
    public void Shot(string file)
    {
        using var _ = world.Enter();
        rests = false;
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
    internal void Draw()
    {
        // One in each picture: all at once would stop the game for a moment.
        if (textures != null && world.Assets.TakeFresh(out var sheet) && sheet.Kept) textures.Get(sheet);
        Paint(Drawing ? surface : null);
    }

    private void Paint(SKSurface? surface)
    {
        IsNew = false;
        var cameras = world.Scenes.Cameras.Sorted();
        if (cameras.Count <= 1)
        {
            var camera = cameras.Count == 0 ? null : cameras[0];
            camera?.BeforeRender.Raise();
            if (surface != null && !IsShown(camera)) Show(surface.Canvas, camera);
            camera?.AfterRender.Raise();
            return;
        }

        var main = Camera.Main;
        if (surface != null) Begin(surface.Canvas);
        foreach (var camera in cameras)
        {
            camera.BeforeRender.Raise();
            if (surface != null) DrawThrough(camera, camera == main, world.Scenes.Renderers.Sorted());
            camera.AfterRender.Raise();
        }
        if (surface == null) return;
        painter!.End();
        (IsNew, rests) = (true, false);
    }

    /// <summary>Once two pictures were alike, the next is only drawn when it will be another.</summary>
    private bool IsShown(Camera? camera)
    {
        if (!rests) return false;
        textures!.Tidy();
        painter!.BeginDry(textures, Screen.Current.Pixels);
        DrawThrough(null, camera);
        painter.End();
        return rests = painter.Print == shown;
    }

    private void Show(SKCanvas canvas, Camera? camera)
    {
        Begin(canvas);
        DrawThrough(canvas, camera);
        painter!.End();
        rests = painter.Print == shown;
        shown = painter.Print;
        IsNew = true;
    }

    private void Begin(SKCanvas canvas)
    {
        textures!.Tidy();
        painter!.Begin(canvas, textures, Screen.Current.Pixels);
        canvas.Clear(Background);
    }

    /// <summary>Everything through the only camera there is; the ground comes as a picture when it may.</summary>
    private void DrawThrough(SKCanvas? canvas, Camera? camera)
    {
        painter!.IsWanted(Background);
        var renderers = world.Scenes.Renderers.Sorted();
        if (camera != null && camera.Viewport == WholePicture) renderers = renderers[DrawGround(canvas, camera, StillGround.Of(renderers))..];
        DrawThrough(camera, withScreen: true, renderers);
    }

    /// <summary>The number of renderers that need not be drawn any more.</summary>
    private int DrawGround(SKCanvas? canvas, Camera camera, ReadOnlySpan<Renderer> still)
    {
        var pixels = Screen.Current.Pixels;
        if (!ground!.IsAtRest(still, camera.ToPixels, pixels) || still.IsEmpty) return 0;
        if (ground.Picture == null)
        {
            if (canvas == null) return 0;
            painter!.End();
            var info = new SKImageInfo((int)pixels.X, (int)pixels.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
            using (var own = context == null ? SKSurface.Create(info) : SKSurface.Create(context, true, info))
            {
                Begin(own.Canvas);
                DrawThrough(camera, withScreen: true, still);
                painter.End();
                ground.Keep(own.Snapshot());
            }
            Begin(canvas);
        }
        if (painter!.IsWanted(ground.Number)) ground.Draw(canvas!);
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
