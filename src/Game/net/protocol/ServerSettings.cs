namespace Tarnvik.Net;

/// <summary>The addresses of the servers and the secret keys for signing requests, read from Server.txt. Never log the keys.</summary>
public sealed class ServerSettings
{
    private const string SettingsFileName = "Server";

    private static readonly PerWorldValue<ServerSettings> current = new(() => SettingsFile<ServerSettings>.Read(SettingsFileName));

    public static ServerSettings Current { get => current.Value; set => current.Value = value; }

    /// <summary>Adds private settings from Server.local.txt, which Git ignores. Call this before the settings are read for the first time.</summary>
    public static void ApplyLocalOverrides(Assets assets)
    {
        if (assets.FindText($"Settings/{SettingsFileName}.local") is { } local) assets.AppendLineInMemory($"settings/{SettingsFileName}", local);
    }

    // ---- server addresses, each empty if the server doesn't exist

    public string HostA { get; init; } = "";
    public string HostB { get; init; } = "";
    public string HostC { get; init; } = "";

    /// <summary>The host of the leaderboard server, which is always contacted over HTTPS.</summary>
    public string HostScores { get; init; } = "";

    /// <summary>The complete https address to which the player's appearance is sent.</summary>
    public string LookSaveUrl { get; init; } = "";

    /// <summary>The complete https address from which the festival (an event on the map) gets the time, unless its own settings say otherwise.</summary>
    public string TimeUrl { get; init; } = "";

    // ---- keys

    /// <summary>The key that signs most requests, for example those that change a group.</summary>
    public string secretKey_group { get; init; } = "";

    /// <summary>The key that signs the player's progress and the reports about played levels.</summary>
    public string secretKey2 { get; init; } = "";

    /// <summary>The key that signs leaderboard scores.</summary>
    public string secretKey { get; init; } = "";

    /// <summary>Five short auxiliary keys, separated by spaces. Some signatures include one of them in the signed text.</summary>
    public string komakiSec { get; init; } = "";

    public string GetAuxiliarySigningKey(int keyNumber) => komakiSec.Split(' ').ElementAtOrDefault(keyNumber - 1) ?? "";
}
