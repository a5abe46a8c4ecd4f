namespace Tarnvik.Pieces;

/// <summary>The shapes of blasts, as offsets from their centre.</summary>
public static class PowerUpTrialGeometry
{
    public static bool InBlast(int dx, int dy, int radius, bool trimCorners)
    {
        var (x, y) = (Math.Abs(dx), Math.Abs(dy));
        if (radius < 1 || x > radius || y > radius) return false;
        return !trimCorners || x < radius || y < radius;
    }

    public static bool InCross(int dx, int dy, int halfWidth) => Math.Abs(dx) <= halfWidth || Math.Abs(dy) <= halfWidth;
}
