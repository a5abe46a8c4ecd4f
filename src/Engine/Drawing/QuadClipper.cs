using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Clips a rotated image to an axis-aligned rectangle.</summary>
internal static class QuadClipper
{
    /// <summary>The image has four corners, and each side of the clip rectangle can add one.</summary>
    public const int MaxCorners = 8;

    /// <param name="place">Converts the image's own coordinates, which run from 0 to 1, to those of <paramref name="area"/>.</param>
    /// <param name="left">Receives the corners of the visible polygon. Needs space for <see cref="MaxCorners"/>.</param>
    /// <returns>The number of corners. Fewer than 3 if nothing is visible.</returns>
    public static int Clip(SKRect area, Matrix3x2 place, Span<Vector2> left)
    {
        Span<Vector2> whole = stackalloc Vector2[MaxCorners];
        (whole[0], whole[1]) = (place.Translation, Vector2.Transform(Vector2.UnitX, place));
        (whole[2], whole[3]) = (Vector2.Transform(Vector2.One, place), Vector2.Transform(Vector2.UnitY, place));
        var count = ClipToLine(whole[..4], left, Vector2.UnitX, area.Left);
        count = ClipToLine(left[..count], whole, -Vector2.UnitX, -area.Right);
        count = ClipToLine(whole[..count], left, Vector2.UnitY, area.Top);
        count = ClipToLine(left[..count], whole, -Vector2.UnitY, -area.Bottom);
        whole[..count].CopyTo(left);
        return count;
    }

    /// <summary>Keeps the part of a polygon that lies on the inner side of a line, and returns its number of corners.</summary>
    private static int ClipToLine(ReadOnlySpan<Vector2> shape, Span<Vector2> left, Vector2 inward, float line)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            var (from, to) = (shape[i == 0 ? ^1 : i - 1], shape[i]);
            var (before, now) = (Vector2.Dot(from, inward) - line, Vector2.Dot(to, inward) - line);
            if (before >= 0 != now >= 0) left[count++] = Vector2.Lerp(from, to, before / (before - now));
            if (now >= 0) left[count++] = to;
        }
        return count;
    }
}
