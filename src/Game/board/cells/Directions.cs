namespace Tarnvik.Board;

/// <summary>The directions to the four neighbours of a cell. The y axis points up, although the rows of the grid are counted downwards.</summary>
public static class Directions
{
    public static readonly Vector2 Down = new(0, -1);
    public static readonly Vector2 Up = new(0, 1);
    public static readonly Vector2 Left = new(-1, 0);
    public static readonly Vector2 Right = new(1, 0);

    /// <summary>The directions in the order of <see cref="SquareBlocks.separatorIndexes"/>, the list of a cell's walls: left, right, up, down.</summary>
    public static readonly Vector2[] LeftRightUpDown = [Left, Right, Up, Down];

    public static bool IsHorizontalOrVertical(Vector2 direction) => direction == Down || direction == Up || direction == Left || direction == Right;

    /// <summary>Returns the offset to the next cell in a direction. On the grid, rows are counted downwards.</summary>
    public static GridPos ToGridOffset(Vector2 direction) => new((int)direction.X, -(int)direction.Y);

    /// <summary>Returns the angle by which a sprite that points right must be turned to point in this direction.</summary>
    public static float ToDegrees(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * (180 / MathF.PI);
}
