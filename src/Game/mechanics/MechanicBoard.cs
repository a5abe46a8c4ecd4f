namespace Tarnvik.Mechanics;

/// <summary>Drives the objects of one board.</summary>
public partial class MechanicBoard : Component
{
    /// <summary>Builds the board's objects, after its cells and before its pieces.</summary>
    public static void Build(FieldBoard board)
    {
    }

    /// <summary>A cell's piece is gone: something may come down into it.</summary>
    public static void CellVacated(Square cell)
    {
    }
}
