namespace Tarnvik.Net;

/// <summary>
/// Chooses the address of the game's server. If the address is empty, there is no server. Then no requests are sent, and the player sees no errors.
/// </summary>
public static class ServerAddress
{
    public const string ServerUrlKey = "MyDomain", ServerNumberKey = "server_num";

    /// <summary>Follows the host in the server's address. The path of a request is added after this text.</summary>
    public const string RouterScriptPath = "/E_api.php?path=";

    /// <summary>
    /// The address of the local server, which runs inside the game. This name doesn't exist on the internet, so requests to it never leave the device.
    /// </summary>
    public const string LocalServerUrl = "https://town.invalid";

    public const string AppearanceSavePath = "/identity", ServerTimePath = "/time";

    /// <summary>The numbers with which the server chooses an address: first three hosts over http, then the same three over https.</summary>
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

    /// <summary>The address to which the player's appearance is sent. Empty if it can't be saved.</summary>
    public static string AppearanceSaveUrl => ResolveServiceUrl(AppearanceSavePath, ServerSettings.Current.LookSaveUrl);

    /// <summary>The address from which the festival, an event on the map, gets a time that the player can't change. Empty if there is none.</summary>
    public static string ServerTimeUrl => ResolveServiceUrl(ServerTimePath, ServerSettings.Current.TimeUrl);

    public static bool IsWebAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>Uses a single server instead of all hosts in the settings. If the address is empty, there is no server.</summary>
    public static void OverrideAllServers(string serverUrl) => overridingServerUrl.Value = NormalizeUrl(serverUrl) ?? "";

    /// <summary>
    /// Converts an address from the settings to a form to which paths can be added. The scheme may be missing, and there may be a slash at the end. Returns
    /// null if the address is invalid.
    /// </summary>
    /// <param name="scheme">The scheme of the result, unless the address was written with https. Then https is always used.</param>
    public static string? NormalizeUrl(string text, string scheme = "http")
    {
        var typed = text.Trim().TrimEnd('/');
        if (!typed.Contains("://", StringComparison.Ordinal)) typed = "http://" + typed;
        // A typing error such as "http:/game" would otherwise be read as a host with the name "http".
        if (!IsWebAddress(typed) || new Uri(typed) is not { UserInfo: "", Query: "", Fragment: "", Host: not ("" or "http" or "https") } address) return null;
        return (address.Scheme == "https" ? "https" : scheme) + typed[typed.IndexOf("://", StringComparison.Ordinal)..];
    }

    /// <summary>True if the settings contain the address of a server. Invalid addresses are logged.</summary>
    public static bool IsConfigured()
    {
        var settings = ServerSettings.Current;
        foreach (var (key, host) in new[] { ("HostA", settings.HostA), ("HostB", settings.HostB), ("HostC", settings.HostC), ("HostScores", settings.HostScores) })
        {
            if (host.Length > 0 && NormalizeUrl(host) == null) Log.Warning($"Settings/Server: {key} is no address. Write it like game.example.org");
        }
        return AllServerUrls.Any();
    }

    /// <summary>
    /// All addresses of the game's server, first those with http. If a host accepts only https, its first address fails, but the later one works.
    /// </summary>
    public static IEnumerable<string> AllServerUrls => serverNumbers.Select(FindServerUrl).OfType<string>();

    /// <summary>
    /// Returns the address for a server number. 1, 2 and 3 are the hosts over http, and 11, 22 and 33 are the same hosts over https. Null for other numbers,
    /// and if the host isn't set.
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

    /// <summary>Uses the address that the server has chosen last. If there is none, uses the default address, or any other that is set.</summary>
    public static void ChooseServer() => Store.Set(ServerUrlKey, FindServerUrl(Store.GetInt(ServerNumberKey)) ?? FindServerUrl(DefaultServerNumber) ?? AllServerUrls.FirstOrDefault(""));

    /// <summary>Called when the server has sent its settings, which contain the number of the address to use. Changes to that address.</summary>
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
    /// Returns the address of an additional service. If one server is used for everything, it also provides this service. But if that is the local server, an
    /// address in the settings has priority.
    /// </summary>
    private static string ResolveServiceUrl(string path, string configuredUrl) => overridingServerUrl.Value switch
    {
        null => configuredUrl,
        "" => "",
        LocalServerUrl when configuredUrl.Length > 0 => configuredUrl,
        var server => server + path,
    };
}
