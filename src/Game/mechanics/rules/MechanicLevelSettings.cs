using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>For whoever edits levels: changes one object wherever a level has placed it.</summary>
public static class MechanicLevelSettings
{
    public static List<MechanicPlacement> Find(LevelData? level, MechanicDefinition definition) =>
        [.. level?.fields.SelectMany(static board => board.mechanics).Where(placement => placement.definition == definition) ?? []];

    /// <summary>Makes it a goal of the level, or a mere obstacle.</summary>
    public static void SetRole(LevelData? level, MechanicDefinition definition, bool isTarget) =>
        Find(level, definition).ForEach(placement => placement.countsAsTarget = isTarget);

    /// <param name="skin">Null for the object's own.</param>
    public static void SetAppearance(LevelData? level, MechanicDefinition definition, MechanicSkin? skin) =>
        Find(level, definition).ForEach(placement => placement.skin = skin);
}
