using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed unsafe partial class Painter
{
    /// <summary>Longest corner, in half widths of the line: sharper ones are cut off.</summary>
    private const float Miter = 2;

    private readonly Mesh strip = new();

    /// <summary>A line through points, with soft edges one pixel wide.</summary>
    public void Line(ReadOnlySpan<Vector2> points, bool closed, float width, Color color)
    {
        if (points.Length < 2 || width <= 0) return;
        var m = now.Matrix;
        var pixel = 1 / MathF.Max(MathF.Sqrt(MathF.Abs(m.GetDeterminant())), 1e-6f);
        // Thinner than a pixel, it grows fainter instead.
        var faint = MathF.Min(width / pixel, 1);
        var core = MathF.Max((width - pixel) / 2, 0);
        var rim = core + pixel;
        SKColor full = color.WithAlpha(color.A * faint);
        var none = full.WithAlpha(0);

        strip.Clear();
        var last = points.Length - 1;
        for (var i = 0; i <= last; i++)
        {
            var before = i > 0 ? points[i - 1] : closed ? points[last] : points[0];
            var after = i < last ? points[i + 1] : closed ? points[0] : points[last];
            var side = Side(before, points[i], after);
            strip.Add(points[i] + side * rim, none);
            strip.Add(points[i] + side * core, full);
            strip.Add(points[i] - side * core, full);
            strip.Add(points[i] - side * rim, none);
        }
        for (var i = 0; i < (closed ? last + 1 : last); i++)
        {
            var (a, b) = (i * 4, (i == last ? 0 : i + 1) * 4);
            for (var part = 0; part < 3; part++) strip.Quad(a + part, a + part + 1, b + part + 1, b + part);
        }
        Mesh(strip, null, Color.White);
    }

    /// <summary>Across the line at a corner, long enough for both parts to keep their width.</summary>
    private static Vector2 Side(Vector2 before, Vector2 at, Vector2 after)
    {
        var into = Unit(at - before);
        var onward = Unit(after - at);
        if (into == Vector2.Zero) into = onward;
        if (onward == Vector2.Zero) onward = into;
        var along = Unit(into + onward);
        if (along == Vector2.Zero) along = into;
        var side = new Vector2(-along.Y, along.X);
        var share = Vector2.Dot(side, new Vector2(-into.Y, into.X));
        return side * MathF.Min(1 / MathF.Max(share, 0.01f), Miter);
    }

    private static Vector2 Unit(Vector2 vector)
    {
        var length = vector.Length();
        return length < 1e-6f ? Vector2.Zero : vector / length;
    }
}
