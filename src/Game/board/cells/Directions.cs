namespace Tarnvik.Board;

/// <summary>The four ways a piece can go, y up as everywhere in the world.</summary>
public static class Directions
{
    public static readonly Vector2 Down = new(0, -1);
    public static readonly Vector2 Up = new(0, 1);
    public static readonly Vector2 Left = new(-1, 0);
    public static readonly Vector2 Right = new(1, 0);

    /// <summary>By the number of a cell's side: left, right, up, down.</summary>
    public static readonly Vector2[] Sides = [Left, Right, Up, Down];

    /// <summary>One step on the grid, where rows grow downwards.</summary>
    public static GridPos Step(Vector2 direction) => new((int)direction.X, -(int)direction.Y);
}
