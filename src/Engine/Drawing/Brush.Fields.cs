using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What lies behind a window needn't be drawn, nor the sky behind the hills. So a large part is cut into fields, along the edges of
/// whatever nothing shines through.
/// </summary>
internal sealed partial class Brush
{
    /// <summary>In pixels: a smaller one saves less than it costs.</summary>
    private const int SmallestField = 200 * 200;

    private readonly List<SKRectI> fields = new(16);

    /// <param name="range">The strokes to draw.</param>
    /// <param name="ground">A picture of those before them; without one, they begin on black.</param>
    public void Draw(SKCanvas canvas, Sketch sketch, Range range, SKRectI part, SKSurface? ground)
    {
        fields.Clear();
        Cut(part, CollectionsMarshal.AsSpan(sketch.Strokes)[range], sketch);
        foreach (var field in fields) DrawField(canvas, sketch, range, field, ground);
    }

    private void Cut(SKRectI part, ReadOnlySpan<Stroke> strokes, Sketch sketch)
    {
        if (part.Width <= 0 || part.Height <= 0) return;
        var within = 0;
        for (var i = strokes.Length - 1; i >= 0 && SizeOf(part) > SmallestField; i--)
        {
            if (strokes[i].Kind == StrokeKind.End) within++;
            else if (strokes[i].Kind is StrokeKind.Hole or StrokeKind.Layer) within--;
            if (within != 0 || !IsLarge(strokes[i])) continue;
            var field = SolidIn(part, strokes[i], sketch.Pieces[strokes[i].Index]);
            if (SizeOf(field) < SmallestField) continue;
            fields.Add(field);
            // All round it, whatever lies farther back may hide something in its turn.
            var behind = strokes[..i];
            Cut(part with { Bottom = field.Top }, behind, sketch);
            Cut(part with { Top = field.Bottom }, behind, sketch);
            Cut(field with { Left = part.Left, Right = field.Left }, behind, sketch);
            Cut(field with { Left = field.Right, Right = part.Right }, behind, sketch);
            return;
        }
        fields.Add(part);
    }

    /// <summary>The pixels of a part that lie wholly behind a large piece.</summary>
    private static SKRectI SolidIn(SKRectI part, in Stroke stroke, in Piece piece)
    {
        var (source, area) = (piece.Source, AreaOf(stroke));
        var (left, right) = (Math.Max(part.Left, (int)MathF.Ceiling(area.Left)), Math.Min(part.Right, (int)MathF.Floor(area.Right)));
        if (piece.Tint != SKColors.White || left >= right) return SKRectI.Empty;
        var (from, to) = piece.Sheet.Coverage!.SolidRows(source);
        var scale = area.Height / source.Height;
        var top = Math.Max(part.Top, (int)MathF.Ceiling(area.Top + (from - source.Top) * scale));
        var bottom = Math.Min(part.Bottom, (int)MathF.Floor(area.Top + (to - source.Top) * scale));
        return top < bottom ? new SKRectI(left, top, right, bottom) : SKRectI.Empty;
    }

    private static int SizeOf(SKRectI area) => area.Width * area.Height;
}
