namespace Tarnvik.Net;

/// <summary>Determines which address the game uses for its server. An empty address means that there is no server.</summary>
public static class ServerAddress
{
    public const string ServerUrlKey = "MyDomain", ServerNumberKey = "server_num";

    /// <summary>The path of the script that receives all requests on the server. The path of the request itself is added at the end.</summary>
    public const string RequestScriptPath = "/E_api.php?path=";

    /// <summary>
    /// A placeholder for the address of a local server, which runs inside the game or in another process on this device. The host can't exist on the internet,
    /// so requests never leave the device.
    /// </summary>
    public const string LocalServerUrl = "https://town.invalid";

    public const string PlayerAppearanceUploadPath = "/identity", ServerTimePath = "/time";

    /// <summary>The server numbers, in the order in which the game tries the servers. <see cref="FindServerUrl"/> returns the address for a number.</summary>
    private static readonly int[] serverNumbersToTry = [1, 2, 3, 11, 22, 33];

    private const int DefaultServerNumber = 2;

    private static readonly PerWorldValue<string?> overridingServerUrl = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The address of the server that the game is using. Empty if there is none.</summary>
    public static string Current => Storage.GetText(ServerUrlKey);

    public static bool HasServer => IsWebAddress(Current);

    /// <summary>True if the game uses a server on this device, which simulates other players.</summary>
    public static bool IsLocalServer => overridingServerUrl.Value == LocalServerUrl;

    /// <summary>The address of the server for leaderboard scores (see <see cref="ScoreEndpoints"/>). Empty if there is none.</summary>
    public static string ScoreServerUrl => ResolveServiceUrl("", NormalizeUrl(ServerSettings.Current.HostScores, "https") ?? "");

    /// <summary>The address to which the player's appearance is sent. Empty if no server stores it.</summary>
    public static string PlayerAppearanceUploadUrl => ResolveServiceUrl(PlayerAppearanceUploadPath, ServerSettings.Current.LookSaveUrl);

    /// <summary>
    /// The address from which the festival (an event on the map) gets the current time, unless the festival's own settings say otherwise. Empty if there is
    /// none.
    /// </summary>
    public static string ServerTimeUrl => ResolveServiceUrl(ServerTimePath, ServerSettings.Current.TimeUrl);

    public static bool IsWebAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>Makes the game use this address for its server, instead of the addresses in the settings.</summary>
    /// <param name="serverUrl">If empty, the game uses no server.</param>
    public static void OverrideAllServers(string serverUrl) => overridingServerUrl.Value = NormalizeUrl(serverUrl) ?? "";

    /// <summary>Adds a missing scheme to an address from the settings, and removes slashes at its end. Returns null if the address is invalid.</summary>
    /// <param name="scheme">The scheme of the result, "http" or "https". An address that already begins with "https" always keeps its scheme.</param>
    public static string? NormalizeUrl(string text, string scheme = "http")
    {
        var typed = text.Trim().TrimEnd('/');
        if (!typed.Contains("://", StringComparison.Ordinal)) typed = "http://" + typed;
        // Reject typing errors such as "http:/game". Otherwise "http" would be used as the name of the host.
        if (!IsWebAddress(typed) || new Uri(typed) is not { UserInfo: "", Query: "", Fragment: "", Host: not ("" or "http" or "https") } address) return null;
        return (address.Scheme == "https" ? "https" : scheme) + typed[typed.IndexOf("://", StringComparison.Ordinal)..];
    }

    /// <summary>True if the settings contain at least one valid address of the game's server. Logs a warning about each invalid address.</summary>
    public static bool IsConfigured()
    {
        var settings = ServerSettings.Current;
        foreach (var (key, host) in new[] { ("HostA", settings.HostA), ("HostB", settings.HostB), ("HostC", settings.HostC),
            ("HostScores", settings.HostScores) })
        {
            if (host.Length > 0 && NormalizeUrl(host) == null) Log.Warning($"Settings/Server: {key} isn't a valid address. Write it like game.example.org");
        }
        return AllServerUrls.Any();
    }

    /// <summary>All addresses in the settings, in the order in which the game tries them: first http, then https.</summary>
    public static IEnumerable<string> AllServerUrls => serverNumbersToTry.Select(FindServerUrl).OfType<string>();

    /// <summary>Returns the server address with this number. Null if the number is unknown, or if its host is missing or invalid.</summary>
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
        return server is { Length: > 0 } ? server + RequestScriptPath : null;
    }

    /// <summary>
    /// Chooses a server at the start of a scene. Prefers the server with the stored number, then the default server, then the first valid one.
    /// </summary>
    public static void ChooseServer() =>
        Storage.Set(ServerUrlKey, FindServerUrl(Storage.GetInt(ServerNumberKey)) ?? FindServerUrl(DefaultServerNumber) ?? AllServerUrls.FirstOrDefault(""));

    /// <summary>Switches to another server if newly received settings contain a different server number.</summary>
    public static void ApplyBrenmarServerDomain()
    {
        var number = Storage.GetInt(ServerNumberKey);
        if (FindServerUrl(number) is not { } address) return;
        var oldUrl = Current;
        Storage.Set(ServerUrlKey, address);
        Storage.TrySave();
        if (address != oldUrl) Log.Info(FormattableString.Invariant($"[BrenmarRouting] server_num={number} domain={oldUrl} -> {address}"));
    }

    /// <summary>
    /// Returns the address of an additional service, such as the leaderboard. <see cref="OverrideAllServers"/> can replace the address from the settings.
    /// </summary>
    private static string ResolveServiceUrl(string path, string configuredUrl) => overridingServerUrl.Value switch
    {
        null => configuredUrl,
        "" => "",
        // The local server replaces only services that have no address in the settings.
        LocalServerUrl when configuredUrl.Length > 0 => configuredUrl,
        var server => server + path,
    };
}
