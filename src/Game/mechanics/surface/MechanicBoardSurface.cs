namespace Tarnvik.Mechanics;

/// <summary>One surface under all cells of a board, with a rounded rim.</summary>
public static partial class MechanicBoardSurface
{
    /// <summary>False: the board keeps its tiles and its frame.</summary>
    public static bool Build(FieldBoard board) => false;
}
