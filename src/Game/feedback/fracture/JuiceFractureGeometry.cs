using System.Runtime.InteropServices;

namespace Tarnvik.Feedback;

/// <summary>Divides an image into up to four fragments along two slanted cracks. An image always breaks in the same way.</summary>
public static class JuiceFractureGeometry
{
    /// <summary>A point of a sprite: its position in world units (P), and its texture coordinates on the sprite sheet (UV).</summary>
    public readonly record struct Point(Vector2 P, Vector2 UV);

    /// <summary>A convex fragment of an image. The positions of its corners are relative to its centre.</summary>
    public sealed record Part(Point[] Corners, Vector2 Center);

    /// <summary>Divides a sprite into four fragments: lower left, lower right, upper left and upper right. A fragment is null if it would be empty.</summary>
    public static Part?[] Build(Sprite sprite)
    {
        var size = Vector2.Max(sprite.WorldSize, new Vector2(0.001f));
        var low = -sprite.Pivot * size;
        var middle = low + size / 2;
        var lean = DoesVerticalCrackLeanLeft(sprite.Name) ? 1 : -1;
        var (wide, tall) = (size.X / size.Y, size.Y / size.X);

        var upright = new Vector2(1, lean * 0.28f * wide);
        var uprightAt = Vector2.Dot(upright, middle) + lean * 0.04f * size.X;
        Point[] outline = [Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)];

        var parts = new Part?[4];
        for (var i = 0; i < parts.Length; i++)
        {
            var (right, above) = ((i & 1) != 0, (i & 2) != 0);
            // The horizontal crack has a different slope and position on each side of the vertical one.
            var (slope, shift) = right ? (-0.32f, -0.10f) : (0.24f, 0.12f);
            var level = new Vector2(lean * slope * tall, 1);
            var levelAt = Vector2.Dot(level, middle) + lean * shift * size.Y;
            parts[i] = CreatePart(Clip(Clip(outline, upright, uprightAt, right), level, levelAt, above));
        }
        return parts;

        Point Corner(int x, int y) => new(low + size * new Vector2(x, y), sprite.GetTextureCoordinates(new Vector2(x, y)));
    }

    /// <summary>Cuts a convex polygon along a straight line, and returns the part on one side.</summary>
    /// <param name="normal">A vector perpendicular to the line.</param>
    /// <param name="boundary">The dot product of the normal and any point on the line.</param>
    /// <param name="positive">True to keep the side to which the normal points, false to keep the other side.</param>
    public static Point[] Clip(Point[] input, Vector2 normal, float boundary, bool positive)
    {
        var output = new List<Point>(input.Length + 1);
        var side = positive ? 1 : -1;
        float Depth(Point point) => side * (Vector2.Dot(normal, point.P) - boundary);
        for (var i = 0; i < input.Length; i++)
        {
            var (from, to) = (input[i == 0 ? ^1 : i - 1], input[i]);
            var before = Depth(from);
            var now = Depth(to);
            if (before >= 0 != now >= 0)
            {
                var t = Math.Clamp(before / (before - now), 0, 1);
                output.Add(new Point(Vector2.Lerp(from.P, to.P, t), Vector2.Lerp(from.UV, to.UV, t)));
            }
            if (now >= 0) output.Add(to);
        }
        return [.. output];
    }

    private static Part? CreatePart(Point[] corners)
    {
        if (corners.Length < 3) return null;
        var (low, high) = (corners[0].P, corners[0].P);
        foreach (var corner in corners) (low, high) = (Vector2.Min(low, corner.P), Vector2.Max(high, corner.P));
        var center = (low + high) / 2;
        return new Part(Array.ConvertAll(corners, corner => corner with { P = corner.P - center }), center);
    }

    public static Vector2 GetOffsetFromPivotToCenter(Sprite sprite) => (new Vector2(0.5f) - sprite.Pivot) * sprite.WorldSize;

    /// <summary>Returns a number from 0 to 1 that looks random, but is always the same for the same arguments.</summary>
    public static float Scatter(Vector2 position, int partIndex, int salt)
    {
        var scattered = MathF.Sin(position.X * 12.9898f + position.Y * 78.233f + partIndex * 37.719f + salt * 19.193f) * 43758.547f;
        return scattered - MathF.Floor(scattered);
    }

    /// <summary>
    /// Decides from the sprite's name in which direction its cracks lean. Uses an FNV-1a hash, because string.GetHashCode differs each time the game runs.
    /// </summary>
    private static bool DoesVerticalCrackLeanLeft(string spriteName)
    {
        var hash = 2166136261u;
        foreach (var unit in MemoryMarshal.Cast<char, ushort>(spriteName.AsSpan())) hash = (hash ^ unit) * 16777619;
        return hash % 2 == 0;
    }
}
