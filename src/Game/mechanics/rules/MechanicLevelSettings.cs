using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Finds or changes all placed objects of one type in a level.</summary>
public static class MechanicLevelSettings
{
    public static List<MechanicPlacement> Find(LevelData? level, MechanicDefinition definition) =>
        [.. level?.fields.SelectMany(static board => board.mechanics).Where(placement => placement.definition == definition) ?? []];

    /// <summary>Sets whether all objects of this type are a goal of the level or only obstacles.</summary>
    public static void SetRole(LevelData? level, MechanicDefinition definition, bool isTarget) =>
        Find(level, definition).ForEach(placement => placement.countsAsTarget = isTarget);

    /// <param name="skin">Null for the default skin of the objects.</param>
    public static void SetAppearance(LevelData? level, MechanicDefinition definition, MechanicSkin? skin) =>
        Find(level, definition).ForEach(placement => placement.skin = skin);
}
