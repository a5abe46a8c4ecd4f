namespace Tarnvik.Pieces;

/// <summary>Calculates which cells an explosion reaches. All offsets are relative to the centre of the explosion, in cells.</summary>
public static class PowerUpTrialGeometry
{
    public static bool InBlast(int columnOffset, int rowOffset, int radius, bool trimCorners)
    {
        var (x, y) = (Math.Abs(columnOffset), Math.Abs(rowOffset));
        if (radius < 1 || x > radius || y > radius) return false;
        return !trimCorners || x < radius || y < radius;
    }

    public static bool InCross(int columnOffset, int rowOffset, int halfWidth) => Math.Abs(columnOffset) <= halfWidth || Math.Abs(rowOffset) <= halfWidth;
}
