namespace Tarnvik.Football;

/// <summary>The football cards that the player owns, and those that the player has chosen as portrait and slogan.</summary>
public static class CardCollection
{
    private static KeyValueStorage Storage => World.Current.Storage;

    public static string ChosenAvatarSpriteName =>
        FindEquippedCard(FootballCardKind.Avatar)?.SpriteName ?? $"avatar_{(Player.AvatarNumber > 0 ? Player.AvatarNumber : Player.DefaultAvatarNumber):00}";

    public static string EquippedCardSlogan => FindEquippedCard(FootballCardKind.Slogan)?.Name ?? "";

    /// <summary>Returns how many copies of a card the player has. Every player owns the first character and the first celebration.</summary>
    public static int options_value_masraf(int cardId) =>
        Math.Max(Storage.GetInt(GetCardCountKey(cardId)), cardId is 1 or (int)Cheer.total_shodi_victory1 ? 1 : 0);

    public static bool OwnsCard(int cardId) => options_value_masraf(cardId) > 0;

    public static void Add(int cardId, int count)
    {
        Storage.Set(GetCardCountKey(cardId), Math.Max(0, Storage.GetInt(GetCardCountKey(cardId)) + count));
        Storage.TrySave();
    }

    public static FootballCard[] FindOwnedCards(FootballCardKind kind) => [.. FootballCard.All.Where(card => card.Kind == kind && OwnsCard(card.Id))];

    public static FootballCard? FindEquippedCard(FootballCardKind kind) =>
        FindOwnedCards(kind).FirstOrDefault(card => card.Id == Storage.GetInt(GetEquippedCardKey(kind)));

    public static void EquipCard(FootballCard card)
    {
        Storage.Set(GetEquippedCardKey(card.Kind), card.Id);
        Storage.TrySave();
    }

    private static string GetCardCountKey(int cardId) => $"football_option_{cardId}";

    private static string GetEquippedCardKey(FootballCardKind kind) => $"football_worn_{kind}";
}
