namespace Tarnvik.Mechanics;

/// <summary>How large the badges are that tell which sweet an object wants, and where they hang. Sizes are shares of a cell.</summary>
internal static class MechanicReadability
{
    public const float BadgeSize = 0.6f;
    public const float IconSize = 0.46f;
    private const float BadgeMargin = 0.035f;

    /// <summary>The upper right corner of the footprint, from its middle.</summary>
    public static Vector2 BadgePosition(Vector2 cell, GridPos size)
    {
        var room = new Vector2(size.X, size.Y) * cell * 0.49f;
        return Vector2.Max(room - new Vector2((BadgeSize / 2 + BadgeMargin) * MathF.Min(cell.X, cell.Y)), Vector2.Zero);
    }
}
