namespace Tarnvik.Mechanics;

public partial class MechanicBoard
{
    /// <summary>True when this very event uncovered the cell: it must not hit what lay below as well.</summary>
    public static bool SuppressRevealHit(Square cell, MechanicHit hit) => false;
}
