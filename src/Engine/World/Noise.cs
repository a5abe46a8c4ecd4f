/*
 * Blends the slopes at the four whole-number corners around a point, where each corner's direction
 * comes from a hash of its coordinates, so nothing is stored.
 */
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Random heights that run smoothly into each other, the same for the same place.</summary>
public static class Noise
{
    /// <summary>From 0 to 1, and 0.5 at whole places.</summary>
    public static float At(float x, float y)
    {
        // Floor, unlike a plain cast, also rounds down below zero: -0.25 gives column -1 and right
        // 0.75.
        var (column, row) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (right, up) = (x - column, y - row);
        var low = float.Lerp(Slope(column, row, right, up), Slope(column + 1, row, right - 1, up), Smooth(right));
        var high = float.Lerp(Slope(column, row + 1, right, up - 1), Slope(column + 1, row + 1, right - 1, up - 1), Smooth(right));
        // The blend stays within about ±0.71, so 0.7 nearly fills the range around 0.5.
        return Math.Clamp(0.5f + float.Lerp(low, high, Smooth(up)) * 0.7f, 0, 1);
    }

    private static float Smooth(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Slope(int column, int row, float right, float up)
    {
        var mixed = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6D;
        mixed ^= mixed >> 13;
        var (sin, cos) = MathF.SinCos((mixed & 0xFFFF) * (MathF.Tau / 0x10000));
        return Vector2.Dot(new Vector2(cos, sin), new Vector2(right, up));
    }
}
