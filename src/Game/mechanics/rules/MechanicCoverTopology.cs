namespace Tarnvik.Mechanics;

/// <summary>
/// The 47 shapes that a tile can have among its eight neighbours. A mask has a bit for each neighbour that joins:
/// 1 up, 2 right, 4 down, 8 left, 16 up-right, 32 down-right, 64 down-left, 128 up-left.
/// </summary>
public static class MechanicCoverTopology
{
    public const int Shapes = 47;

    /// <summary>A rounded tile is drawn larger than its cell, so that its margins overlap the neighbours.</summary>
    public const float SpriteToCell = 1.3333334f;

    public static readonly IReadOnlyList<int> Masks = [.. Enumerable.Range(0, 256).Where(static mask => Normalize(mask) == mask)];

    private static readonly int[] indices = [.. Enumerable.Range(0, 256).Select(static mask => Masks.ToList().IndexOf(Normalize(mask)))];

    /// <summary>A corner joins only where both of its sides do.</summary>
    public static int Normalize(int mask)
    {
        var normal = mask & 15;
        foreach (var (corner, sides) in (ReadOnlySpan<(int, int)>)[(16, 3), (32, 6), (64, 12), (128, 9)])
        {
            if ((mask & sides) == sides) normal |= mask & corner;
        }
        return normal;
    }

    /// <summary>0 is a tile alone, 46 one that is joined all round.</summary>
    public static int Index(int mask) => indices[mask & 255];
}
