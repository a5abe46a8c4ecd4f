namespace Tarnvik.Board;

/// <summary>The four ways a piece can go, y up as everywhere in the world.</summary>
public static class Directions
{
    public static readonly Vector2 Down = new(0, -1);
    public static readonly Vector2 Up = new(0, 1);
    public static readonly Vector2 Left = new(-1, 0);
    public static readonly Vector2 Right = new(1, 0);

    /// <summary>By the number of a cell's side: left, right, up, down.</summary>
    public static readonly Vector2[] AllBySideIndex = [Left, Right, Up, Down];

    public static bool IsHorizontalOrVertical(Vector2 direction) => direction == Down || direction == Up || direction == Left || direction == Right;

    /// <summary>One step on the grid, where rows grow downwards.</summary>
    public static GridPos ToGridOffset(Vector2 direction) => new((int)direction.X, -(int)direction.Y);

    /// <summary>Degrees that turn a picture which points right into this direction.</summary>
    public static float ToDegrees(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * (180 / MathF.PI);
}
