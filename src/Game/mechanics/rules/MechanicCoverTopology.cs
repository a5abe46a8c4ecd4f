namespace Tarnvik.Mechanics;

/// <summary>The 47 shapes that a tile can have among its eight neighbours. A mask has a bit for each neighbour that joins.</summary>
public static class MechanicCoverTopology
{
    public const int Up = 1, Right = 2, Down = 4, Left = 8, UpperRight = 16, LowerRight = 32, LowerLeft = 64, UpperLeft = 128;

    public const int ShapeCount = 47;

    /// <summary>A rounded tile is drawn larger than its cell, so that its margins overlap the neighbours.</summary>
    public const float SpriteToCell = 1.3333334f;

    /// <summary>With the sides before and after each, clockwise, and the neighbour across.</summary>
    internal static readonly (Vector2 Way, int Before, int After, int Across)[] Corners =
    [
        (new(1, 1), Up, Right, UpperRight), (new(1, -1), Right, Down, LowerRight),
        (new(-1, -1), Down, Left, LowerLeft), (new(-1, 1), Left, Up, UpperLeft),
    ];

    public static readonly IReadOnlyList<int> Masks = [.. Enumerable.Range(0, 256).Where(static mask => Normalize(mask) == mask)];

    private static readonly int[] indices = [.. Enumerable.Range(0, 256).Select(static mask => Masks.ToList().IndexOf(Normalize(mask)))];

    /// <summary>A corner joins only where both of its sides do.</summary>
    public static int Normalize(int mask)
    {
        var normal = mask & (Up | Right | Down | Left);
        foreach (var (_, before, after, across) in Corners)
        {
            if ((mask & before) != 0 && (mask & after) != 0) normal |= mask & across;
        }
        return normal;
    }

    /// <summary>0 is a tile alone, 46 one that is joined all round.</summary>
    public static int Index(int mask) => indices[mask & 255];
}
