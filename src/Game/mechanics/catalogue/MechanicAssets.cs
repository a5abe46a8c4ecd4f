namespace Tarnvik.Mechanics;

/// <summary>The objects that levels can put on their boards, and their looks, by name. All levels of a world share them.</summary>
public static class MechanicAssets
{
    private static readonly PerWorldValue<Dictionary<string, MechanicDefinition?>> definitionsByName = new(() => []);
    private static readonly PerWorldValue<Dictionary<string, MechanicSkin>> skinsByName = new(() => []);

    /// <summary>What the game itself has to place.</summary>
    public static IEnumerable<string> DefinitionNames => MechanicCatalogue.DefinitionNames;

    public static MechanicDefinition? FindDefinition(string name)
    {
        if (definitionsByName.Value.TryGetValue(name, out var cachedValue)) return cachedValue;
        return definitionsByName.Value[name] = MechanicCatalogue.CreateDefinition(name);
    }

    /// <summary>A look that any fitting object may wear, or that of the object with this name.</summary>
    public static MechanicSkin? FindSkin(string name)
    {
        if (skinsByName.Value.TryGetValue(name, out var cachedValue)) return cachedValue;
        if (MechanicCatalogue.CreateSkin(name) is not { } newSkin) return FindDefinition(name)?.defaultSkin;
        return skinsByName.Value[name] = newSkin;
    }

    public static void Add(MechanicDefinition definition) => definitionsByName.Value[definition.name] = definition;
    public static void Add(MechanicSkin skin) => skinsByName.Value[skin.name] = skin;
}
