namespace Tarnvik.Mechanics;

/// <summary>The objects that levels can put on their boards, and their looks, by name. All levels of a world share them.</summary>
public static class MechanicAssets
{
    private static readonly WorldLocal<Dictionary<string, MechanicDefinition?>> definitions = new(() => []);
    private static readonly WorldLocal<Dictionary<string, MechanicSkin>> skins = new(() => []);

    /// <summary>What the game itself has to place.</summary>
    public static IEnumerable<string> DefinitionNames => MechanicCatalogue.DefinitionNames;

    public static MechanicDefinition? FindDefinition(string name)
    {
        if (definitions.Value.TryGetValue(name, out var known)) return known;
        return definitions.Value[name] = MechanicCatalogue.CreateDefinition(name);
    }

    /// <summary>A look that any fitting object may wear, or that of the object with this name.</summary>
    public static MechanicSkin? FindSkin(string name)
    {
        if (skins.Value.TryGetValue(name, out var known)) return known;
        if (MechanicCatalogue.CreateSkin(name) is not { } look) return FindDefinition(name)?.defaultSkin;
        return skins.Value[name] = look;
    }

    public static void Add(MechanicDefinition definition) => definitions.Value[definition.name] = definition;
    public static void Add(MechanicSkin skin) => skins.Value[skin.name] = skin;
}
