namespace Tarnvik.Mechanics;

/// <summary>The objects that levels can put on their boards, and their appearances, by name.</summary>
public static class MechanicAssets
{
    private static readonly WorldLocal<Dictionary<string, MechanicDefinition>> definitions = new(() => []);
    private static readonly WorldLocal<Dictionary<string, MechanicSkin>> skins = new(() => []);

    public static MechanicDefinition? Definition(string name) => definitions.Value.GetValueOrDefault(name);
    public static MechanicSkin? Skin(string name) => skins.Value.GetValueOrDefault(name);

    public static void Add(MechanicDefinition definition) => definitions.Value[definition.name] = definition;
    public static void Add(MechanicSkin skin) => skins.Value[skin.name] = skin;
}
