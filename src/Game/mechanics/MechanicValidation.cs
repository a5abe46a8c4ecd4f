namespace Tarnvik.Mechanics;

/// <summary>Says what is wrong with the objects that a level places.</summary>
public static partial class MechanicValidation
{
    public static List<string> ValidateLevel(LevelData level) => [];
}
