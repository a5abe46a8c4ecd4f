namespace Tarnvik.Mechanics;

/// <summary>The way of a hit from a cell to the object that stands on it or next to it.</summary>
public static class MechanicInteractions
{
    /// <summary>What lies in the cell is out of reach for this hit.</summary>
    public static bool IsShielded(Square? cell, MechanicHit hit) => throw new NotImplementedException();

    /// <summary>Offers the hit to the object on the cell; true when nothing below it is to be hit.</summary>
    public static bool TryHitTop(Square? cell, ref MechanicHit hit) => throw new NotImplementedException();

    /// <summary>Offers the hit to the object on the cell, else to those beside it; true when the cell's own block is spared.</summary>
    public static bool Route(Square? cell, MechanicHit hit) => throw new NotImplementedException();
}
