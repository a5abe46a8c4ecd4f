namespace Tarnvik.Mechanics;

/// <summary>Where a flying bear helps the mechanics of a board most.</summary>
public static class MechanicTargeting
{
    /// <summary>Cells whose clearing lets a giant or a bird come down.</summary>
    public static IEnumerable<Square> BirdSupportCells(FieldBoard? board) => [];

    /// <summary>A hit on this cell brings a goal nearer, that of its own mechanic or of one below its cover.</summary>
    public static bool HelpsGoal(Square cell) => false;
}
