using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Clips a rotated image to an axis-aligned rectangle.</summary>
internal static class QuadClipper
{
    /// <summary>The image has four corners, and each side of the clip rectangle can add one.</summary>
    public const int MaxClippedCorners = 8;

    /// <param name="quadTransform">Converts the image's own coordinates, which run from 0 to 1, to those of <paramref name="area"/>.</param>
    /// <param name="clippedCorners">Receives the corners of the visible polygon. Needs space for <see cref="MaxClippedCorners"/>.</param>
    /// <returns>The number of corners. Fewer than 3 if nothing is visible.</returns>
    public static int ClipToRectangle(SKRect area, Matrix3x2 quadTransform, Span<Vector2> clippedCorners)
    {
        Span<Vector2> corners = stackalloc Vector2[MaxClippedCorners];
        (corners[0], corners[1]) = (quadTransform.Translation, Vector2.Transform(Vector2.UnitX, quadTransform));
        (corners[2], corners[3]) = (Vector2.Transform(Vector2.One, quadTransform), Vector2.Transform(Vector2.UnitY, quadTransform));
        var count = ClipToEdge(corners[..4], clippedCorners, Vector2.UnitX, area.Left);
        count = ClipToEdge(clippedCorners[..count], corners, -Vector2.UnitX, -area.Right);
        count = ClipToEdge(corners[..count], clippedCorners, Vector2.UnitY, area.Top);
        count = ClipToEdge(clippedCorners[..count], corners, -Vector2.UnitY, -area.Bottom);
        corners[..count].CopyTo(clippedCorners);
        return count;
    }

    /// <summary>Keeps the part of a polygon that lies on the inner side of a line. Returns the number of corners that this part has.</summary>
    private static int ClipToEdge(ReadOnlySpan<Vector2> corners, Span<Vector2> clippedCorners, Vector2 inwardNormal, float edgePosition)
    {
        var count = 0;
        for (var i = 0; i < corners.Length; i++)
        {
            var (from, to) = (corners[i == 0 ? ^1 : i - 1], corners[i]);
            var (previousDistance, distance) = (Vector2.Dot(from, inwardNormal) - edgePosition, Vector2.Dot(to, inwardNormal) - edgePosition);
            if (previousDistance >= 0 != distance >= 0) clippedCorners[count++] = Vector2.Lerp(from, to, previousDistance / (previousDistance - distance));
            if (distance >= 0) clippedCorners[count++] = to;
        }
        return count;
    }
}
