using System.Globalization;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A kind of news, such as purchases: the address from which it is fetched, and the function that reads its records.</summary>
/// <param name="MaxItems">The number of items for which the news window has space.</param>
public sealed record NewsKind(string PanelName, string Title, Endpoint Endpoint, Func<ServerResponseRecord, NewsItem> ParseItem, int MaxItems = 7)
{
    public static readonly NewsKind[] GlobalNewsKinds =
    [
        new("panel_batle_grup", "نبردهای برتر", Endpoints.displayTopGrpBattle, insatiate_TopGrp),
        new("panel_chalesh_and_cup", "افتخارهای تازه", Endpoints.displayHonorLater, insatiate_HonorLater),
        new("panel_kharid_bazikon", "فوتبالیستهای تازه", Endpoints.displayKharidBazikonLater, insatiate_KharidBazikonLater),
        new("panel_top_kharid", "خرید بستهها", Endpoints.displayKharidPackLater, insatiate_PackLater),
    ];

    public static NewsKind[] CreateGroupNewsKinds(Func<string, AcquiredItem?> findFootballCard) =>
    [
        new("panel_baziOnline", "بازیهای آنلاین", Endpoints.displayMyGrpOnlineResult, insatiate_MyGrpOnlineResult, MaxItems: 6),
        new("panel_chalesh_and_cupG", "افتخارهای گروه", Endpoints.displayHonorGrpLater, insatiate_MyGrpHonorLater),
        new("panel_kharid_optionG", "خرید کمکیها", Endpoints.displayKharidOptionGrpLater, record => insatiate_MyGrpOptionLater(record, findFootballCard)),
        new("panel_top_kharidG", "بستههای گروه", Endpoints.displayKharidPackGrpLater, insatiate_MyGrpPackLater),
    ];

    /// <summary>The server's names for the packs in the shop. They have the same order as the packs in <see cref="Products.All"/>.</summary>
    private static readonly string[] shopPackNamesOnServer =
        ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"];

    private static readonly Dictionary<string, (string Name, Color Colour)> footballClubs = new()
    {
        ["BazikonE"] = ("تیم نعنا", Color.FromHex("#2FD6A3")),
        ["BazikonP"] = ("تیم آلو", Color.FromHex("#C0399B")),
        ["BazikonT"] = ("تیم عسل", Color.FromHex("#FFB81E")),
    };

    /// <summary>
    /// Reads the result of a battle between two groups. For each group, the news shows only the stars, not the other two scores in the record.
    /// </summary>
    private static MatchNews insatiate_TopGrp(ServerResponseRecord record) => new(
        new(record.ReadText(3), "", record.ReadInt(5)),
        new(record.ReadText(4), "", record.ReadInt(8)),
        IsMine: Player.IsInGroup && (record.ReadText(1) == JoinedGroup.Code || record.ReadText(2) == JoinedGroup.Code), Time: null);

    private static AcquisitionNews insatiate_HonorLater(ServerResponseRecord record) =>
        new(ParsePlayer(record, record.ReadText(4)), ParseTrophy(record.ReadText(2)), ParseTime(record, 5));

    private static AcquisitionNews insatiate_KharidBazikonLater(ServerResponseRecord record) =>
        new(ParsePlayer(record, record.ReadText(3)), ParseFootballer(record.ReadText(4), record.ReadText(5)), ParseTime(record, 6));

    private static AcquisitionNews insatiate_PackLater(ServerResponseRecord record) =>
        new(ParsePlayer(record, record.ReadText(3)), ParseShopPack(record.ReadText(4)), ParseTime(record, 5));

    private static MatchNews insatiate_MyGrpOnlineResult(ServerResponseRecord record) => new(
        new(record.ReadText(1), record.ReadText(5), record.ReadInt(8)),
        new(record.ReadText(3), record.ReadText(7), record.ReadInt(9)),
        IsMine: record.ReadText(0) == Player.Id || record.ReadText(2) == Player.Id, ParseTime(record, 10));

    private static AcquisitionNews insatiate_MyGrpHonorLater(ServerResponseRecord record) =>
        new(ParsePlayer(record), ParseDailyChallengeTrophy(record.ReadText(2)), ParseTime(record, 4));

    private static AcquisitionNews insatiate_MyGrpOptionLater(ServerResponseRecord record, Func<string, AcquiredItem?> findFootballCard) =>
        new(ParsePlayer(record),
            ParseBooster(record.ReadText(4)) ?? findFootballCard(record.ReadText(4)) ?? throw new FormatException("it contains an option that doesn't exist"),
            ParseTime(record, 5));

    private static AcquisitionNews insatiate_MyGrpPackLater(ServerResponseRecord record) =>
        new(ParsePlayer(record), ParseShopPack(record.ReadText(4)), ParseTime(record, 5));

    private static PlayerInfo ParsePlayer(ServerResponseRecord record, string group = Player.NoGroupPlaceholder) =>
        new(record.ReadText(0), record.ReadText(1), group, Level: 0);

    private static AcquiredItem? ParseTrophy(string key) => key switch
    {
        "Cup_Step" => new("cup", "جام تازه"),
        "IranCup" => new("national_cup", "قهرمان ماه"),
        _ => ParseDailyChallengeTrophy(key),
    };

    /// <summary>
    /// Finds the trophy for a daily challenge. Ignores the last trophy in the list, the one for Fridays, because it never appears in the news.
    /// </summary>
    private static AcquiredItem? ParseDailyChallengeTrophy(string key) =>
        Array.Find(PlayerHonours.DailyChallengeTrophies[..6], cup => cup.Key == key) is { } dailyCup ? new(dailyCup.SpriteName, dailyCup.Name) : null;

    private static AcquiredItem? ParseShopPack(string packNameFromServer) =>
        Products.All.Where(static product => product.IsPack).ElementAtOrDefault(Array.IndexOf(shopPackNamesOnServer, packNameFromServer)) is { } pack
            ? new(pack.SpriteName, pack.Name)
            : null;

    private static AcquiredItem? ParseBooster(string key) => Array.FindLast(Boosters.AllBoosters, booster => booster.Kind.ToString() == key) is { } foundBooster
        ? new(foundBooster.SpriteName, foundBooster.Name)
        : null;

    private static AcquiredItem? ParseFootballer(string playerKey, string clubKey)
    {
        if (playerKey is not ['b', 'a', 'z', 'i', 'k', 'o', 'n', >= '1' and <= '6' and var number]) return null;
        return footballClubs.TryGetValue(clubKey, out var club) ? new($"avatar_0{number}", club.Name, club.Colour) : new($"avatar_0{number}", "");
    }

    /// <summary>Returns null if the time can't be read. The news item is shown anyway.</summary>
    private static long? ParseTime(ServerResponseRecord record, int fieldIndex)
    {
        if (long.TryParse(record.ReadText(fieldIndex), NumberStyles.Integer, CultureInfo.InvariantCulture, out var time)) return time;
        Log.Warning("Horrible things happened!");
        return null;
    }
}
