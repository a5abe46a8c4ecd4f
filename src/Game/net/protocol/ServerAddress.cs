namespace Tarnvik.Net;

/// <summary>
/// Determines which address the game uses for its server. An empty address means that there is no server. The game then sends no requests and shows no errors
/// about them.
/// </summary>
public static class ServerAddress
{
    public const string ServerUrlKey = "MyDomain", ServerNumberKey = "server_num";

    /// <summary>The path of the script that receives all requests on the server. The path of the request itself is added at the end.</summary>
    public const string RouterScriptPath = "/E_api.php?path=";

    /// <summary>
    /// The address of the local server, which runs inside the game. This host name can't exist on the internet, so requests to it never leave the device.
    /// </summary>
    public const string LocalServerUrl = "https://town.invalid";

    public const string AppearanceSavePath = "/identity", ServerTimePath = "/time";

    /// <summary>The numbers of the server's possible addresses: 1 to 3 for three hosts over http, then 11, 22 and 33 for the same hosts over https.</summary>
    private static readonly int[] serverNumbers = [1, 2, 3, 11, 22, 33];

    private const int DefaultServerNumber = 2;

    private static readonly PerWorldValue<string?> overridingServerUrl = new();

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The address of the server that the game is using. Empty if there is none.</summary>
    public static string Current => Store.GetText(ServerUrlKey);

    public static bool HasServer => IsWebAddress(Current);

    /// <summary>True if the game uses the local server, which simulates all other players.</summary>
    public static bool IsLocalServer => overridingServerUrl.Value == LocalServerUrl;

    /// <summary>The address of the server for leaderboard scores (see <see cref="ScoreEndpoints"/>). Empty if there is none.</summary>
    public static string ScoreServerUrl => ResolveServiceUrl("", NormalizeUrl(ServerSettings.Current.HostScores, "https") ?? "");

    /// <summary>The address to which the player's appearance is sent. Empty if no server stores it.</summary>
    public static string AppearanceSaveUrl => ResolveServiceUrl(AppearanceSavePath, ServerSettings.Current.LookSaveUrl);

    /// <summary>
    /// The address of a server that provides the current time. Empty if there is none. The festival, an event on the map, uses this time because players can
    /// change the clock of their device.
    /// </summary>
    public static string ServerTimeUrl => ResolveServiceUrl(ServerTimePath, ServerSettings.Current.TimeUrl);

    public static bool IsWebAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>Makes the game use this server for everything, instead of the hosts in the settings. An empty address means that there is no server.</summary>
    public static void OverrideAllServers(string serverUrl) => overridingServerUrl.Value = NormalizeUrl(serverUrl) ?? "";

    /// <summary>
    /// Converts an address from the settings to a form to which a path can be added. Adds the scheme if it is missing, and removes a slash at the end. Returns
    /// null if the address is invalid.
    /// </summary>
    /// <param name="scheme">The scheme of the result. An address that was written with https keeps https.</param>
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

    /// <summary>
    /// All possible addresses of the game's server. All http addresses come before the https addresses. If a host accepts only https, its http address fails,
    /// but its https address works.
    /// </summary>
    public static IEnumerable<string> AllServerUrls => serverNumbers.Select(FindServerUrl).OfType<string>();

    /// <summary>
    /// Returns the server address with this number. 1, 2 and 3 are the hosts from the settings over http. 11, 22 and 33 are the same hosts over https. Null if
    /// the number is unknown, or if the host isn't set.
    /// </summary>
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

    /// <summary>
    /// Sets the address that the game uses. This is the address that the server has chosen last. If there is none, it is the default address, or else the first
    /// one that is set.
    /// </summary>
    public static void ChooseServer() =>
        Store.Set(ServerUrlKey, FindServerUrl(Store.GetInt(ServerNumberKey)) ?? FindServerUrl(DefaultServerNumber) ?? AllServerUrls.FirstOrDefault(""));

    /// <summary>
    /// Switches to the address that the server has chosen. Called after the server's settings, which contain the number of this address, were stored.
    /// </summary>
    public static void ApplyBrenmarServerDomain()
    {
        var number = Store.GetInt(ServerNumberKey);
        if (FindServerUrl(number) is not { } address) return;
        var oldUrl = Current;
        Store.Set(ServerUrlKey, address);
        Store.TrySave();
        if (address != oldUrl) Log.Info(FormattableString.Invariant($"[BrenmarRouting] server_num={number} domain={oldUrl} -> {address}"));
    }

    /// <summary>
    /// Returns the address of an additional service, such as the leaderboard scores. By default, this is <paramref name="configuredUrl"/> from the settings. If
    /// one server is used for everything (see <see cref="OverrideAllServers"/>), it also provides this service. The local server does so only if the settings
    /// contain no address for the service.
    /// </summary>
    private static string ResolveServiceUrl(string path, string configuredUrl) => overridingServerUrl.Value switch
    {
        null => configuredUrl,
        "" => "",
        LocalServerUrl when configuredUrl.Length > 0 => configuredUrl,
        var server => server + path,
    };
}
