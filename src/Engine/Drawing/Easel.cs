using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A surface with the last picture on it, and all that it takes to turn that into the next.</summary>
internal sealed class Easel(GRContext? context) : IDisposable
{
    private readonly Sketch sketch = new();
    private readonly Brush brush = new();
    private Changes changes = null!;
    private Painter painter = null!;
    private Ground ground = null!;

    public GRContext? Context => context;

    public Textures Textures { get; } = new(context);

    public SKSurface Surface { get; private set; } = null!;

    /// <summary>Nothing is known of what is on it: the next picture is drawn whole.</summary>
    public void Take(SKSurface surface, Vector2 pixels)
    {
        Surface = surface;
        changes = new Changes(pixels);
        ground?.Dispose();
        ground = new Ground(context, pixels);
        painter = new Painter(sketch, changes, Textures, pixels);
    }

    /// <summary>Lets go of what belonged to another scene; false when there was nothing.</summary>
    public bool Tidy()
    {
        if (!Textures.Tidy()) return false;
        ground.Forget();
        return true;
    }

    public Painter Begin(Color background)
    {
        Tidy();
        sketch.Clear();
        changes.Begin(background);
        return painter;
    }

    /// <summary>Draws what has changed; false when nothing has.</summary>
    public bool Finish(Color background)
    {
        var parts = changes.Parts();
        if (parts.IsEmpty) return false;
        ground.Follow(sketch, brush, background, changes.AreMost);
        foreach (var part in parts) brush.Draw(Surface.Canvas, sketch, ground.Strokes.., part, background, ground.Picture);
        return true;
    }

    public void Dispose()
    {
        ground?.Dispose();
        Textures.Dispose();
        brush.Dispose();
    }
}
