namespace Tarnvik.Mechanics;

/// <summary>The 47 shapes that a tile can have among its eight neighbours. A mask has a bit for each neighbour that joins.</summary>
public static class MechanicCoverTopology
{
    public const int Up = 1, Right = 2, Down = 4, Left = 8, UpperRight = 16, LowerRight = 32, LowerLeft = 64, UpperLeft = 128;

    public const int TileShapeCount = 47;

    /// <summary>A rounded tile is drawn larger than its cell, so that its margins overlap the neighbours.</summary>
    public const float SpriteToCell = 1.3333334f;

    /// <summary>With the sides before and after each, clockwise, and the neighbour across.</summary>
    internal static readonly (Vector2 Direction, int FirstSide, int SecondSide, int DiagonalNeighbour)[] CornerDescriptions =
    [
        (new(1, 1), Up, Right, UpperRight), (new(1, -1), Right, Down, LowerRight),
        (new(-1, -1), Down, Left, LowerLeft), (new(-1, 1), Left, Up, UpperLeft),
    ];

    public static readonly IReadOnlyList<int> Masks = [.. Enumerable.Range(0, 256).Where(static neighbourMask => Normalize(neighbourMask) == neighbourMask)];

    private static readonly int[] indices = [.. Enumerable.Range(0, 256).Select(static neighbourMask => Masks.ToList().IndexOf(Normalize(neighbourMask)))];

    /// <summary>A corner joins only where both of its sides do.</summary>
    public static int Normalize(int neighbourMask)
    {
        var normalizedMask = neighbourMask & (Up | Right | Down | Left);
        foreach (var (_, firstSide, secondSide, diagonalNeighbour) in CornerDescriptions)
        {
            if ((neighbourMask & firstSide) != 0 && (neighbourMask & secondSide) != 0) normalizedMask |= neighbourMask & diagonalNeighbour;
        }
        return normalizedMask;
    }

    /// <summary>0 is a tile alone, 46 one that is joined all round.</summary>
    public static int Index(int neighbourMask) => indices[neighbourMask & 255];
}
