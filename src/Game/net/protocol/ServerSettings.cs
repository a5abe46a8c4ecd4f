namespace Tarnvik.Net;

/// <summary>Where the server is, and what it shares with the game. From "Settings/Server". The keys never stand in a log.</summary>
public sealed class ServerSettings
{
    private const string Path = "Settings/Server";

    private static readonly WorldLocal<ServerSettings> current = new(() => Settings.Read<ServerSettings>(World.Current.Assets.Text(Path), Path));

    public static ServerSettings Current { get => current.Value; set => current.Value = value; }

    // ---- hosts; empty for none

    public string HostA { get; set; } = "";
    public string HostB { get; set; } = "";
    public string HostC { get; set; } = "";

    /// <summary>Of the scores, which have a server of their own.</summary>
    public string HostScores { get; set; } = "";

    // ---- keys

    /// <summary>Signs what changes the player or a group.</summary>
    public string secretKey_group { get; set; } = "";

    /// <summary>Signs the player's state, and the records of levels.</summary>
    public string secretKey2 { get; set; } = "";

    /// <summary>Signs scores.</summary>
    public string secretKey { get; set; } = "";

    /// <summary>"komaki" is "auxiliary": five short keys, separated by spaces, each for a few kinds of requests.</summary>
    public string komakiSec { get; set; } = "";

    public string Auxiliary(int number) => komakiSec.Split(' ').ElementAtOrDefault(number - 1) ?? "";
}

/// <summary>Which of its addresses the game asks. An empty one means that there is no server: nothing is asked, and nobody is bothered.</summary>
public static class ServerAddress
{
    public const string Key = "MyDomain", NumberKey = "server_num";

    /// <summary>What all paths are handed to.</summary>
    public const string Router = "/E_api.php?path=";

    private const int WithoutNumber = 2;

    private static readonly WorldLocal<string?> joined = new();

    private static Store Store => World.Current.Store;

    /// <summary>The address in use.</summary>
    public static string Current => Store.Text(Key);

    public static bool Exists => Uri.TryCreate(Current, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>One server in the place of all hosts; empty for none.</summary>
    public static void Join(string address)
    {
        address = address.Trim().TrimEnd('/');
        joined.Value = address.Length == 0 || address.Contains("://", StringComparison.Ordinal) ? address : "http://" + address;
    }

    /// <summary>1, 2 and 3 are the hosts over http, 11, 22 and 33 the same over https; null for any other number.</summary>
    public static string? Of(int number)
    {
        var settings = ServerSettings.Current;
        var (scheme, host) = number switch
        {
            1 => ("http", settings.HostA),
            2 => ("http", settings.HostB),
            3 => ("http", settings.HostC),
            11 => ("https", settings.HostA),
            22 => ("https", settings.HostB),
            33 => ("https", settings.HostC),
            _ => ("", null),
        };
        if (host == null) return null;
        var server = joined.Value ?? (host.Length > 0 ? $"{scheme}://{host}" : "");
        return server.Length > 0 ? server + Router : "";
    }

    /// <summary>Takes the address that the server chose last.</summary>
    public static void Choose() => Store.Set(Key, Of(Store.Int(NumberKey)) ?? Of(WithoutNumber)!);

    /// <summary>The server has just chosen.</summary>
    public static void Change()
    {
        var number = Store.Int(NumberKey);
        if (Of(number) is not { } address) return;
        var old = Current;
        Store.Set(Key, address);
        Store.Save();
        if (address != old) Log.Info(FormattableString.Invariant($"[BrenmarRouting] server_num={number} domain={old} -> {address}"));
    }
}
