using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A surface with the last picture on it, and all that it takes to turn that into the next.</summary>
internal sealed class Easel : IDisposable
{
    private readonly Sketch sketch = new();
    private readonly FreshWords freshWords = new();
    private Vector2 size;
    private bool mayWait;
    private Brush brush;
    private Changes changes;
    private Painter painter;
    private Ground ground;

    public Easel(GRContext? context, SKSurface surface, Vector2 pixels)
    {
        Context = context;
        Textures = new Textures(context);
        Take(surface, pixels);
    }

    public GRContext? Context { get; }

    public Textures Textures { get; }

    public SKSurface Surface { get; private set; }

    public Dictionary<Sheet, float> SheetsSeen => sketch.Pieces
        .Select(static piece => (piece.Sheet.Sheet, piece.Source)).Distinct()
        .GroupBy(static piece => piece.Sheet, static piece => piece.Source.Width * piece.Source.Height)
        .ToDictionary(static areas => areas.Key, static areas => areas.Sum() / (areas.Key.Width * areas.Key.Height));

    /// <summary>Nothing is known of what is on the surface: the next picture is drawn whole.</summary>
    [MemberNotNull(nameof(Surface), nameof(brush), nameof(changes), nameof(painter), nameof(ground))]
    public void Take(SKSurface surface, Vector2 pixels)
    {
        Surface = surface;
        if (brush == null || size != pixels)
        {
            brush?.Dispose();
            brush = new Brush(new Veil(Context, pixels), new Letters(Context, pixels));
        }
        size = pixels;
        changes = new Changes(pixels);
        ground?.Dispose();
        ground = new Ground(Context, pixels);
        painter = new Painter(sketch, changes, Textures, freshWords, pixels);
    }

    /// <summary>
    /// As large as the picture, with its rows in the order of a window's, so that edges in the middle of a pixel fall to the same side.
    /// </summary>
    public static SKSurface MakeSurface(GRContext? context, Vector2 pixels)
    {
        var info = new SKImageInfo((int)pixels.X, (int)pixels.Y, SKColorType.Rgba8888, SKAlphaType.Premul);
        return context == null ? SKSurface.Create(info) : SKSurface.Create(context, true, info, 0, GRSurfaceOrigin.BottomLeft);
    }

    /// <summary>Lets go of what belonged to another scene; false when there was nothing.</summary>
    public bool Tidy()
    {
        if (!Textures.Tidy()) return false;
        ground.Forget();
        brush.Forget();
        return true;
    }

    /// <param name="isFrame">Another will follow at once, so that not everything must be there already.</param>
    public Painter Begin(bool isFrame)
    {
        Tidy();
        sketch.Clear();
        changes.Begin();
        if (brush.IsUnfinished) changes.ForgetLast();
        mayWait = isFrame && Context != null;
        freshWords.Begin(mayWait);
        return painter;
    }

    /// <summary>Draws what has changed; false when nothing has.</summary>
    public bool Finish()
    {
        var parts = changes.Parts();
        if (changes.BusyFor == 0) brush.Prepare();
        if (parts.IsEmpty) return false;
        brush.Begin(sketch, mayWait, isSudden: changes.BusyFor == 1);
        ground.Follow(sketch, brush, changes.BusyFor);
        foreach (var part in parts) brush.Draw(Surface.Canvas, sketch, ground.Strokes.., part, ground.Picture);
        return true;
    }

    public void Dispose()
    {
        ground.Dispose();
        Textures.Dispose();
        brush.Dispose();
    }
}
