namespace Tarnvik.Football;

/// <summary>The cards that the player owns, and the face and the slogan that are worn.</summary>
public static class CardCollection
{
    private static Store Store => World.Current.Store;

    /// <summary>Without a card for another one it is the face of the player's profile.</summary>
    public static string AvatarSprite => EquippedCard(OptionKind.Avatar)?.SpriteName ?? $"avatar_{(Player.AvatarNumber > 0 ? Player.AvatarNumber : Player.DefaultAvatarNumber):00}";

    public static string SloganText => EquippedCard(OptionKind.Slogan)?.Name ?? "";

    /// <summary>Everybody has a captain and knows the first celebration.</summary>
    public static int options_value_masraf(int id) => Math.Max(Store.Int(Key(id)), id is 1 or (int)Cheer.total_shodi_victory1 ? 1 : 0);

    public static bool Owns(int id) => options_value_masraf(id) > 0;

    public static void Add(int id, int count)
    {
        Store.Set(Key(id), Math.Max(0, Store.Int(Key(id)) + count));
        Store.TrySave();
    }

    public static OptionCard[] OwnedCards(OptionKind kind) => [.. OptionCard.All.Where(option => option.Kind == kind && Owns(option.Id))];

    public static OptionCard? EquippedCard(OptionKind kind) => OwnedCards(kind).FirstOrDefault(option => option.Id == Store.Int(EquippedKeyOf(kind)));

    public static void Equip(OptionCard option)
    {
        Store.Set(EquippedKeyOf(option.Kind), option.Id);
        Store.TrySave();
    }

    private static string Key(int id) => $"football_option_{id}";

    private static string EquippedKeyOf(OptionKind kind) => $"football_worn_{kind}";
}
