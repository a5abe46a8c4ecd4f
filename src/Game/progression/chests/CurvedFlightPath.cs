namespace Tarnvik.Progression;

/// <summary>Calculates the curve on which stars, boosters and chests fly across the screen.</summary>
internal static class CurvedFlightPath
{
    /// <summary>Returns a position on a smooth curve through three points (a Catmull-Rom spline).</summary>
    public static Vector2 GetPosition(Vector2 start, Vector2 middle, Vector2 end, float progress) =>
        // The spline also needs a point before the start and one after the end. Mirror the middle point at the start and at the end to get them.
        progress < 0.5f ? CatmullRom(2 * start - middle, start, middle, end, progress * 2) : CatmullRom(start, middle, end, 2 * end - middle, progress * 2 - 1);

    private static Vector2 CatmullRom(Vector2 before, Vector2 from, Vector2 to, Vector2 after, float t) =>
        0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t * t + (3 * from - before - 3 * to + after) * t * t * t);
}
