using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Splits large parts of the frame along the edges of opaque sprites, so that nothing hidden is drawn,
/// such as the scene behind a window or the sky behind hills.
/// </summary>
internal sealed partial class Rasterizer
{
    /// <summary>Drawing a smaller region separately costs more than it saves.</summary>
    private const int MinRegionPixels = 200 * 200;

    private readonly List<SKRectI> regions = new(16);

    /// <param name="range">The commands to draw.</param>
    /// <param name="ground">An image of the commands before the range. Null starts on black.</param>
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
            // Split the area on each of the four sides in the same way, by the sprites farther back.
            var behind = strokes[..i];
            SplitIntoRegions(part with { Bottom = field.Top }, behind, sketch);
            SplitIntoRegions(part with { Top = field.Bottom }, behind, sketch);
            SplitIntoRegions(field with { Left = part.Left, Right = field.Left }, behind, sketch);
            SplitIntoRegions(field with { Left = field.Right, Right = part.Right }, behind, sketch);
            return;
        }
        regions.Add(part);
    }

    /// <summary>The rectangle within this part of the frame that a large sprite hides completely.</summary>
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
