namespace Tarnvik.Mechanics;

/// <summary>Finds the types of board objects, such as vases, and their skins by name. Both are created once and then cached.</summary>
public static class BoardObjectRegistry
{
    private static readonly PerWorldValue<Dictionary<string, MechanicDefinition?>> objectDefinitionsByName = new(() => []);
    private static readonly PerWorldValue<Dictionary<string, MechanicSkin>> skinsByName = new(() => []);

    /// <summary>The names of the game's own objects, without those that <see cref="Add(MechanicDefinition)"/> has added.</summary>
    public static IEnumerable<string> BuiltInObjectNames => BoardObjectCatalogue.BuiltInObjectNames;

    public static MechanicDefinition? FindObjectDefinition(string name)
    {
        if (objectDefinitionsByName.Value.TryGetValue(name, out var cachedValue)) return cachedValue;
        return objectDefinitionsByName.Value[name] = BoardObjectCatalogue.CreateObjectDefinition(name);
    }

    /// <summary>Returns the skin with this name. If there is none, returns the default skin of the object with this name. Null if neither exists.</summary>
    public static MechanicSkin? FindSkin(string name)
    {
        if (skinsByName.Value.TryGetValue(name, out var cachedValue)) return cachedValue;
        if (BoardObjectCatalogue.CreateSkin(name) is not { } newSkin) return FindObjectDefinition(name)?.defaultSkin;
        return skinsByName.Value[name] = newSkin;
    }

    public static void Add(MechanicDefinition definition) => objectDefinitionsByName.Value[definition.name] = definition;
    public static void Add(MechanicSkin skin) => skinsByName.Value[skin.name] = skin;
}
