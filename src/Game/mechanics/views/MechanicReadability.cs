namespace Tarnvik.Mechanics;

/// <summary>How large the badges are that tell which sweet an object wants, and where they hang. Sizes are shares of a cell.</summary>
internal static class MechanicReadability
{
    public const float BadgeSizeInCells = 0.6f;
    public const float BadgeIconSizeInCells = 0.46f;
    private const float BadgeMarginInCells = 0.035f;

    /// <summary>The upper right corner of the footprint, from its middle.</summary>
    public static Vector2 GetBadgePosition(Vector2 cellSize, GridPos objectSizeInCells)
    {
        var halfObjectSize = new Vector2(objectSizeInCells.X, objectSizeInCells.Y) * cellSize * 0.49f;
        return Vector2.Max(halfObjectSize - new Vector2((BadgeSizeInCells / 2 + BadgeMarginInCells) * MathF.Min(cellSize.X, cellSize.Y)), Vector2.Zero);
    }
}
