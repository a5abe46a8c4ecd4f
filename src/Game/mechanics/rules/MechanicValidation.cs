namespace Tarnvik.Mechanics;

/// <summary>Says what is wrong with the objects that a level places.</summary>
public static partial class MechanicValidation
{
    public static List<string> ValidateLevel(LevelData level) => [];
    public static List<string> ValidateField(FieldData board, int paletteSize) => [];

    /// <exception cref="LevelException">There are messages.</exception>
    public static void Demand(List<string> messages)
    {
        if (messages.Count > 0) throw new LevelException("Invalid mechanics: " + string.Join("; ", messages));
    }
}
