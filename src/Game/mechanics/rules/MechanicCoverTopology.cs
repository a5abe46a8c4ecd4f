namespace Tarnvik.Mechanics;

/// <summary>
/// Chooses the image for each cell of a cloth that covers part of the board. The image depends on which neighbouring cells the cloth also covers.
/// </summary>
public static class MechanicCoverTopology
{
    public const int Up = 1, Right = 2, Down = 4, Left = 8, UpperRight = 16, LowerRight = 32, LowerLeft = 64, UpperLeft = 128;

    public const int TileShapeCount = 47;

    /// <summary>The size of a rounded tile's sprite in cells. It is larger than a cell, so that its edges overlap the neighbours.</summary>
    public const float SpriteToCell = 1.3333334f;

    /// <summary>The four corners of a tile, clockwise, with the three neighbours at each corner. Each neighbour is one bit of a mask, for example Up.</summary>
    internal static readonly (Vector2 Direction, int FirstSide, int SecondSide, int DiagonalNeighbour)[] CornerDescriptions =
    [
        (new(1, 1), Up, Right, UpperRight), (new(1, -1), Right, Down, LowerRight),
        (new(-1, -1), Down, Left, LowerLeft), (new(-1, 1), Left, Up, UpperLeft),
    ];

    public static readonly IReadOnlyList<int> Masks = [.. Enumerable.Range(0, 256).Where(static neighbourMask => Normalize(neighbourMask) == neighbourMask)];

    private static readonly int[] indices = [.. Enumerable.Range(0, 256).Select(static neighbourMask => Masks.ToList().IndexOf(Normalize(neighbourMask)))];

    /// <summary>
    /// Clears the bits of diagonal neighbours that don't affect the tile's image. A diagonal neighbour matters only if both sides next to it are connected.
    /// </summary>
    public static int Normalize(int neighbourMask)
    {
        var normalizedMask = neighbourMask & (Up | Right | Down | Left);
        foreach (var (_, firstSide, secondSide, diagonalNeighbour) in CornerDescriptions)
        {
            if ((neighbourMask & firstSide) != 0 && (neighbourMask & secondSide) != 0) normalizedMask |= neighbourMask & diagonalNeighbour;
        }
        return normalizedMask;
    }

    /// <summary>
    /// Returns the index of one of the 47 tile images. Each bit of the mask says whether the cloth also covers one of the eight neighbouring cells.
    /// </summary>
    public static int Index(int neighbourMask) => indices[neighbourMask & 255];
}
