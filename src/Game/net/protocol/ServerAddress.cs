namespace Tarnvik.Net;

/// <summary>Which of its addresses the game asks. An empty one means that there is no server: nothing is asked, and nobody is bothered.</summary>
public static class ServerAddress
{
    public const string AddressKey = "MyDomain", NumberKey = "server_num";

    /// <summary>What all paths are handed to.</summary>
    public const string RouterPath = "/E_api.php?path=";

    /// <summary>Of the local server. No name server knows it: what is sent there never leaves this machine.</summary>
    public const string LocalUrl = "https://town.invalid";

    public const string LookSavePath = "/identity", TimePath = "/time";

    /// <summary>The hosts over http, then the same over https: the server's own numbers.</summary>
    private static readonly int[] serverNumbers = [1, 2, 3, 11, 22, 33];

    private const int DefaultNumber = 2;

    private static readonly WorldLocal<string?> overrideUrl = new();

    private static Store Store => World.Current.Store;

    /// <summary>The address in use.</summary>
    public static string Current => Store.Text(AddressKey);

    public static bool Exists => IsAddress(Current);

    /// <summary>The game talks to the local server, whose other players are made up.</summary>
    public static bool IsLocal => overrideUrl.Value == LocalUrl;

    /// <summary>What stands before the paths of <see cref="ScoreEndpoints"/>; empty for none.</summary>
    public static string ScoresUrl => ResolveServiceUrl("", NormalizeUrl(ServerSettings.Current.HostScores, "https") ?? "");

    /// <summary>Where a player's look is posted; empty for nowhere.</summary>
    public static string LookSaveUrl => ResolveServiceUrl(LookSavePath, ServerSettings.Current.LookSaveUrl);

    /// <summary>Where the festival asks for a time that the player can't set; empty for nowhere.</summary>
    public static string TimeUrl => ResolveServiceUrl(TimePath, ServerSettings.Current.TimeUrl);

    public static bool IsAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>One server in the place of all hosts; empty for none.</summary>
    public static void OverrideAll(string address) => overrideUrl.Value = NormalizeUrl(address) ?? "";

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
        if (!IsAddress(typed) || new Uri(typed) is not { UserInfo: "", Query: "", Fragment: "", Host: not ("" or "http" or "https") } address) return null;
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
        return All.Any();
    }

    /// <summary>All that are set, the plain ones first. A host that only speaks https is found as the last.</summary>
    public static IEnumerable<string> All => serverNumbers.Select(FindByNumber).OfType<string>();

    /// <summary>1, 2 and 3 are the hosts over http, 11, 22 and 33 the same over https; null for any other number, and for a host that isn't set.</summary>
    public static string? FindByNumber(int number)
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
        var server = overrideUrl.Value ?? NormalizeUrl(host, scheme);
        return server is { Length: > 0 } ? server + RouterPath : null;
    }

    /// <summary>Takes the address that the server chose last; any that is set where it has chosen none.</summary>
    public static void Choose() => Store.Set(AddressKey, FindByNumber(Store.Int(NumberKey)) ?? FindByNumber(DefaultNumber) ?? All.FirstOrDefault(""));

    /// <summary>The server has just chosen.</summary>
    public static void ApplyBrenmarServerDomain()
    {
        var number = Store.Int(NumberKey);
        if (FindByNumber(number) is not { } address) return;
        var old = Current;
        Store.Set(AddressKey, address);
        Store.TrySave();
        if (address != old) Log.Info(FormattableString.Invariant($"[BrenmarRouting] server_num={number} domain={old} -> {address}"));
    }

    /// <summary>A joined server answers these too; what the settings say goes before the local one.</summary>
    private static string ResolveServiceUrl(string path, string set) => overrideUrl.Value switch
    {
        null => set,
        "" => "",
        LocalUrl when set.Length > 0 => set,
        var server => server + path,
    };
}
