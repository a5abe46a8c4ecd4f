namespace Tarnvik.Mechanics;

/// <summary>The size and position of the badges that show which colour must be matched to clear an object.</summary>
internal static class MechanicReadability
{
    public const float BadgeSizeInCells = 0.6f;
    public const float BadgeIconSizeInCells = 0.46f;
    private const float BadgeMarginInCells = 0.035f;

    /// <summary>Returns the position of a badge near the upper right corner of its object, relative to the object's centre.</summary>
    public static Vector2 GetBadgePosition(Vector2 cellSize, GridPos objectSizeInCells)
    {
        var halfObjectSize = new Vector2(objectSizeInCells.X, objectSizeInCells.Y) * cellSize * 0.49f;
        return Vector2.Max(halfObjectSize - new Vector2((BadgeSizeInCells / 2 + BadgeMarginInCells) * MathF.Min(cellSize.X, cellSize.Y)), Vector2.Zero);
    }
}
