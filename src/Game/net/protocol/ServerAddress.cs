namespace Tarnvik.Net;

/// <summary>Which of its addresses the game asks. An empty one means that there is no server: nothing is asked, and nobody is bothered.</summary>
public static class ServerAddress
{
    public const string ServerUrlKey = "MyDomain", ServerNumberKey = "server_num";

    /// <summary>What all paths are handed to.</summary>
    public const string RouterScriptPath = "/E_api.php?path=";

    /// <summary>Of the local server. No name server knows it: what is sent there never leaves this machine.</summary>
    public const string LocalServerUrl = "https://town.invalid";

    public const string AppearanceSavePath = "/identity", ServerTimePath = "/time";

    /// <summary>The hosts over http, then the same over https: the server's own numbers.</summary>
    private static readonly int[] serverNumbers = [1, 2, 3, 11, 22, 33];

    private const int DefaultServerNumber = 2;

    private static readonly PerWorldValue<string?> overridingServerUrl = new();

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The address in use.</summary>
    public static string Current => Store.GetText(ServerUrlKey);

    public static bool HasServer => IsWebAddress(Current);

    /// <summary>The game talks to the local server, whose other players are made up.</summary>
    public static bool IsLocalServer => overridingServerUrl.Value == LocalServerUrl;

    /// <summary>What stands before the paths of <see cref="ScoreEndpoints"/>; empty for none.</summary>
    public static string ScoreServerUrl => ResolveServiceUrl("", NormalizeUrl(ServerSettings.Current.HostScores, "https") ?? "");

    /// <summary>Where a player's look is posted; empty for nowhere.</summary>
    public static string AppearanceSaveUrl => ResolveServiceUrl(AppearanceSavePath, ServerSettings.Current.LookSaveUrl);

    /// <summary>Where the festival asks for a time that the player can't set; empty for nowhere.</summary>
    public static string ServerTimeUrl => ResolveServiceUrl(ServerTimePath, ServerSettings.Current.TimeUrl);

    public static bool IsWebAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>One server in the place of all hosts; empty for none.</summary>
    public static void OverrideAllServers(string serverUrl) => overridingServerUrl.Value = NormalizeUrl(serverUrl) ?? "";

    /// <summary>
    /// An address as people write it, with or without a scheme or a slash at its end, in the form that paths are added to. Null for
    /// what is none.
    /// </summary>
    /// <param name="scheme">The one to use, unless only the safe one is written.</param>
    public static string? NormalizeUrl(string text, string scheme = "http")
    {
        var typed = text.Trim().TrimEnd('/');
        if (!typed.Contains("://", StringComparison.Ordinal)) typed = "http://" + typed;
        // A slip like "http:/game" would name a host "http".
        if (!IsWebAddress(typed) || new Uri(typed) is not { UserInfo: "", Query: "", Fragment: "", Host: not ("" or "http" or "https") } address) return null;
        return (address.Scheme == "https" ? "https" : scheme) + typed[typed.IndexOf("://", StringComparison.Ordinal)..];
    }

    /// <summary>The settings name a server. What they name that can't be one is said in the log.</summary>
    public static bool IsConfigured()
    {
        var settings = ServerSettings.Current;
        foreach (var (key, host) in new[] { ("HostA", settings.HostA), ("HostB", settings.HostB), ("HostC", settings.HostC), ("HostScores", settings.HostScores) })
        {
            if (host.Length > 0 && NormalizeUrl(host) == null) Log.Warning($"Settings/Server: {key} is no address. Write it like game.example.org");
        }
        return AllServerUrls.Any();
    }

    /// <summary>All that are set, the plain ones first. A host that only speaks https is found as the last.</summary>
    public static IEnumerable<string> AllServerUrls => serverNumbers.Select(FindServerUrl).OfType<string>();

    /// <summary>1, 2 and 3 are the hosts over http, 11, 22 and 33 the same over https; null for any other number, and for a host that isn't set.</summary>
    public static string? FindServerUrl(int serverNumber)
    {
        var settings = ServerSettings.Current;
        var (scheme, host) = serverNumber switch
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
        var server = overridingServerUrl.Value ?? NormalizeUrl(host, scheme);
        return server is { Length: > 0 } ? server + RouterScriptPath : null;
    }

    /// <summary>Takes the address that the server chose last; any that is set where it has chosen none.</summary>
    public static void ChooseServer() => Store.Set(ServerUrlKey, FindServerUrl(Store.GetInt(ServerNumberKey)) ?? FindServerUrl(DefaultServerNumber) ?? AllServerUrls.FirstOrDefault(""));

    /// <summary>The server has just chosen.</summary>
    public static void ApplyBrenmarServerDomain()
    {
        var number = Store.GetInt(ServerNumberKey);
        if (FindServerUrl(number) is not { } address) return;
        var oldUrl = Current;
        Store.Set(ServerUrlKey, address);
        Store.TrySave();
        if (address != oldUrl) Log.Info(FormattableString.Invariant($"[BrenmarRouting] server_num={number} domain={oldUrl} -> {address}"));
    }

    /// <summary>A joined server answers these too; what the settings say goes before the local one.</summary>
    private static string ResolveServiceUrl(string path, string configuredUrl) => overridingServerUrl.Value switch
    {
        null => configuredUrl,
        "" => "",
        LocalServerUrl when configuredUrl.Length > 0 => configuredUrl,
        var server => server + path,
    };
}
