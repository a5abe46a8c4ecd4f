namespace Tarnvik.Football;

/// <summary>The cards that the player owns, and the face and the slogan that are worn.</summary>
public static class Locker
{
    private static Store Store => World.Current.Store;

    /// <summary>Without a card for another one it is the face of the player's profile.</summary>
    public static string Avatar => Worn(OptionKind.Avatar)?.Picture ?? $"avatar_{(Player.Face > 0 ? Player.Face : Player.FirstFace):00}";

    public static string Slogan => Worn(OptionKind.Slogan)?.Name ?? "";

    /// <summary>Everybody has a captain and knows the first celebration.</summary>
    public static int options_value_masraf(int id) => Math.Max(Store.Int(Key(id)), id is 1 or (int)Cheer.total_shodi_victory1 ? 1 : 0);

    public static bool Owns(int id) => options_value_masraf(id) > 0;

    public static void Add(int id, int count)
    {
        Store.Set(Key(id), Math.Max(0, Store.Int(Key(id)) + count));
        Store.TrySave();
    }

    public static MatchOption[] Owned(OptionKind kind) => [.. MatchOption.All.Where(option => option.Kind == kind && Owns(option.Id))];

    public static MatchOption? Worn(OptionKind kind) => Owned(kind).FirstOrDefault(option => option.Id == Store.Int(WornKey(kind)));

    public static void Wear(MatchOption option)
    {
        Store.Set(WornKey(option.Kind), option.Id);
        Store.TrySave();
    }

    private static string Key(int id) => $"football_option_{id}";

    private static string WornKey(OptionKind kind) => $"football_worn_{kind}";
}
