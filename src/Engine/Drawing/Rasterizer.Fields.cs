using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What lies behind a window needn't be drawn, nor the sky behind the hills. So a large part is cut into fields, along the edges of
/// whatever nothing shines through.
/// </summary>
internal sealed partial class Rasterizer
{
    /// <summary>In pixels: a smaller one saves less than it costs.</summary>
    private const int MinRegionPixels = 200 * 200;

    private readonly List<SKRectI> regions = new(16);

    /// <param name="range">The strokes to draw.</param>
    /// <param name="ground">A picture of those before them; without one, they begin on black.</param>
    public void Draw(SKCanvas canvas, DisplayList sketch, Range range, SKRectI part, SKSurface? ground)
    {
        regions.Clear();
        SplitIntoRegions(part, CollectionsMarshal.AsSpan(sketch.Commands)[range], sketch);
        foreach (var field in regions) DrawRegion(canvas, sketch, range, field, ground);
    }

    private void SplitIntoRegions(SKRectI part, ReadOnlySpan<DrawCommand> strokes, DisplayList sketch)
    {
        if (part.Width <= 0 || part.Height <= 0) return;
        var within = 0;
        for (var i = strokes.Length - 1; i >= 0 && PixelCountOf(part) > MinRegionPixels; i--)
        {
            if (strokes[i].Kind == DrawCommandKind.End) within++;
            else if (strokes[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) within--;
            if (within != 0 || !IsLarge(strokes[i])) continue;
            var field = OpaqueRectIn(part, strokes[i], sketch.SpriteParts[strokes[i].Index]);
            if (PixelCountOf(field) < MinRegionPixels) continue;
            regions.Add(field);
            // All round it, whatever lies farther back may hide something in its turn.
            var behind = strokes[..i];
            SplitIntoRegions(part with { Bottom = field.Top }, behind, sketch);
            SplitIntoRegions(part with { Top = field.Bottom }, behind, sketch);
            SplitIntoRegions(field with { Left = part.Left, Right = field.Left }, behind, sketch);
            SplitIntoRegions(field with { Left = field.Right, Right = part.Right }, behind, sketch);
            return;
        }
        regions.Add(part);
    }

    /// <summary>The pixels of a part that lie wholly behind a large piece.</summary>
    private static SKRectI OpaqueRectIn(SKRectI part, in DrawCommand stroke, in SpritePart piece)
    {
        var (source, area) = (piece.Source, PixelRectOf(stroke));
        var (left, right) = (Math.Max(part.Left, (int)MathF.Ceiling(area.Left)), Math.Min(part.Right, (int)MathF.Floor(area.Right)));
        if (piece.Tint != SKColors.White || left >= right) return SKRectI.Empty;
        var (from, to) = piece.Texture.OpacityMap!.FindOpaqueRows(source);
        var scale = area.Height / source.Height;
        var top = Math.Max(part.Top, (int)MathF.Ceiling(area.Top + (from - source.Top) * scale));
        var bottom = Math.Min(part.Bottom, (int)MathF.Floor(area.Top + (to - source.Top) * scale));
        return top < bottom ? new SKRectI(left, top, right, bottom) : SKRectI.Empty;
    }

    private static int PixelCountOf(SKRectI area) => area.Width * area.Height;
}
