using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>
/// A position or size, in screen pixels or interface units. The y axis points down. In an app window of 720 x 1280 pixels, one interface unit is one pixel.
/// </summary>
public readonly record struct Point(float X, float Y)
{
    public static implicit operator Point((float X, float Y) pair) => new(pair.X, pair.Y);
    public static implicit operator Point(Vector2 vector) => new(vector.X, vector.Y);
    public static implicit operator Vector2(Point point) => new(point.X, point.Y);

    public static Point operator +(Point a, Point b) => new(a.X + b.X, a.Y + b.Y);
    public static Point operator -(Point a, Point b) => new(a.X - b.X, a.Y - b.Y);
    public static Point operator *(Point a, float factor) => new(a.X * factor, a.Y * factor);
    public static Point operator *(Point a, Point b) => new(a.X * b.X, a.Y * b.Y);
    public static Point operator /(Point a, float factor) => new(a.X / factor, a.Y / factor);

    public float Length => MathF.Sqrt(X * X + Y * Y);

    public static Point Lerp(Point from, Point to, float t) => new(float.Lerp(from.X, to.X, t), float.Lerp(from.Y, to.Y, t));
}
