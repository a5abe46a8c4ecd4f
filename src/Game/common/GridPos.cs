namespace Tarnvik.Common;

/// <summary>A cell on a board: its column and row, both counted from 0. Row 0 is at the top.</summary>
public readonly record struct GridPos(int X, int Y)
{
    public static readonly GridPos None = new(-1, -1);

    public static implicit operator GridPos((int X, int Y) pair) => new(pair.X, pair.Y);
    public static GridPos operator +(GridPos a, GridPos b) => new(a.X + b.X, a.Y + b.Y);

    public override string ToString() => $"({X},{Y})";
}
