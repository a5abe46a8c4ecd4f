using System.Globalization;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A kind of news: where it is asked for, and how its records are read.</summary>
/// <param name="MaxItems">So many of them can be shown.</param>
public sealed record NewsKind(string PanelName, string Title, Endpoint Endpoint, Func<ServerRecord, NewsItem> ParseItem, int MaxItems = 7)
{
    public static readonly NewsKind[] GlobalKinds =
    [
        new("panel_batle_grup", "نبردهای برتر", Endpoints.displayTopGrpBattle, insatiate_TopGrp),
        new("panel_chalesh_and_cup", "افتخارهای تازه", Endpoints.displayHonorLater, insatiate_HonorLater),
        new("panel_kharid_bazikon", "فوتبالیستهای تازه", Endpoints.displayKharidBazikonLater, insatiate_KharidBazikonLater),
        new("panel_top_kharid", "خرید بستهها", Endpoints.displayKharidPackLater, insatiate_PackLater),
    ];

    /// <param name="card">The cards of the stadium, by the names under which they are noted there.</param>
    public static NewsKind[] GroupKinds(Func<string, AcquiredItem?> card) =>
    [
        new("panel_baziOnline", "بازیهای آنلاین", Endpoints.displayMyGrpOnlineResult, insatiate_MyGrpOnlineResult, MaxItems: 6),
        new("panel_chalesh_and_cupG", "افتخارهای گروه", Endpoints.displayHonorGrpLater, insatiate_MyGrpHonorLater),
        new("panel_kharid_optionG", "خرید کمکیها", Endpoints.displayKharidOptionGrpLater, record => insatiate_MyGrpOptionLater(record, card)),
        new("panel_top_kharidG", "بستههای گروه", Endpoints.displayKharidPackGrpLater, insatiate_MyGrpPackLater),
    ];

    /// <summary>The server's names for the packs of the shop, in their order there.</summary>
    private static readonly string[] packKeys =
        ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"];

    private static readonly Dictionary<string, (string Name, Color Colour)> clubs = new()
    {
        ["BazikonE"] = ("تیم نعنا", Color.Hex("#2FD6A3")),
        ["BazikonP"] = ("تیم آلو", Color.Hex("#C0399B")),
        ["BazikonT"] = ("تیم عسل", Color.Hex("#FFB81E")),
    };

    /// <summary>Of the three counts of each side only the first is told: stars decide.</summary>
    private static MatchNews insatiate_TopGrp(ServerRecord record) => new(
        new(record.Text(3), "", record.Int(5)),
        new(record.Text(4), "", record.Int(8)),
        IsMine: Player.IsInGroup && (record.Text(1) == OwnGroup.Code || record.Text(2) == OwnGroup.Code), Time: null);

    private static AcquisitionNews insatiate_HonorLater(ServerRecord record) =>
        new(ParsePlayer(record, record.Text(4)), WonHonour(record.Text(2)), ParseTime(record, 5));

    private static AcquisitionNews insatiate_KharidBazikonLater(ServerRecord record) =>
        new(ParsePlayer(record, record.Text(3)), Footballer(record.Text(4), record.Text(5)), ParseTime(record, 6));

    private static AcquisitionNews insatiate_PackLater(ServerRecord record) => new(ParsePlayer(record, record.Text(3)), BoughtPack(record.Text(4)), ParseTime(record, 5));

    private static MatchNews insatiate_MyGrpOnlineResult(ServerRecord record) => new(
        new(record.Text(1), record.Text(5), record.Int(8)),
        new(record.Text(3), record.Text(7), record.Int(9)),
        IsMine: record.Text(0) == Player.Code || record.Text(2) == Player.Code, ParseTime(record, 10));

    private static AcquisitionNews insatiate_MyGrpHonorLater(ServerRecord record) => new(ParsePlayer(record), DailyCup(record.Text(2)), ParseTime(record, 4));

    private static AcquisitionNews insatiate_MyGrpOptionLater(ServerRecord record, Func<string, AcquiredItem?> card) =>
        new(ParsePlayer(record), BoughtBooster(record.Text(4)) ?? card(record.Text(4)) ?? throw new FormatException("it names an option that the game doesn't have"),
            ParseTime(record, 5));

    private static AcquisitionNews insatiate_MyGrpPackLater(ServerRecord record) => new(ParsePlayer(record), BoughtPack(record.Text(4)), ParseTime(record, 5));

    private static PlayerInfo ParsePlayer(ServerRecord record, string group = Player.NoGroup) => new(record.Text(0), record.Text(1), group, Level: 0);

    private static AcquiredItem? WonHonour(string key) => key switch
    {
        "Cup_Step" => new("cup", "جام تازه"),
        "IranCup" => new("national_cup", "قهرمان ماه"),
        _ => DailyCup(key),
    };

    /// <summary>Friday's challenge makes no news.</summary>
    private static AcquiredItem? DailyCup(string key) =>
        Array.Find(PlayerHonours.DailyCups[..6], cup => cup.Key == key) is { } found ? new(found.SpriteName, found.Name) : null;

    private static AcquiredItem? BoughtPack(string kind) =>
        Products.All.Where(static one => one.IsPack).ElementAtOrDefault(Array.IndexOf(packKeys, kind)) is { } pack
            ? new(pack.SpriteName, pack.Name)
            : null;

    private static AcquiredItem? BoughtBooster(string key) => Array.FindLast(Boosters.All, booster => booster.Kind.ToString() == key) is { } found
        ? new(found.Picture, found.Name)
        : null;

    private static AcquiredItem? Footballer(string item, string version)
    {
        if (item is not ['b', 'a', 'z', 'i', 'k', 'o', 'n', >= '1' and <= '6' and var number]) return null;
        return clubs.TryGetValue(version, out var club) ? new($"avatar_0{number}", club.Name, club.Colour) : new($"avatar_0{number}", "");
    }

    /// <summary>News without a time that can be read is still news.</summary>
    private static long? ParseTime(ServerRecord record, int field)
    {
        if (long.TryParse(record.Text(field), NumberStyles.Integer, CultureInfo.InvariantCulture, out var time)) return time;
        Log.Warning("Horrible things happened!");
        return null;
    }
}
