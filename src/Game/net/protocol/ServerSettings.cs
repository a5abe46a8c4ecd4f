namespace Tarnvik.Net;

/// <summary>Where the server is, and what it shares with the game. From "Settings/Server". The keys never stand in a log.</summary>
public sealed class ServerSettings
{
    private const string SettingsFileName = "Server";

    private static readonly PerWorldValue<ServerSettings> current = new(() => SettingsFile<ServerSettings>.Read(SettingsFileName));

    public static ServerSettings Current { get => current.Value; set => current.Value = value; }

    /// <summary>Lets "Server.local", which is not tracked, override the file that is. Before the settings are first read.</summary>
    public static void ApplyLocalOverrides(Assets assets)
    {
        if (assets.FindText($"Settings/{SettingsFileName}.local") is { } local) assets.AppendTextLine($"settings/{SettingsFileName}", local);
    }

    // ---- hosts; empty for none

    public string HostA { get; init; } = "";
    public string HostB { get; init; } = "";
    public string HostC { get; init; } = "";

    /// <summary>Of the scores, which have a server of their own.</summary>
    public string HostScores { get; init; } = "";

    /// <summary>Whole HTTPS addresses: where a player's look is saved, and where the festival asks for the time.</summary>
    public string LookSaveUrl { get; init; } = "";
    public string TimeUrl { get; init; } = "";

    // ---- keys

    /// <summary>Signs what changes the player or a group.</summary>
    public string secretKey_group { get; init; } = "";

    /// <summary>Signs the player's state, and the records of levels.</summary>
    public string secretKey2 { get; init; } = "";

    /// <summary>Signs scores.</summary>
    public string secretKey { get; init; } = "";

    /// <summary>"komaki" is "auxiliary": five short keys, separated by spaces, each for a few kinds of requests.</summary>
    public string komakiSec { get; init; } = "";

    public string GetAuxiliaryKey(int keyNumber) => komakiSec.Split(' ').ElementAtOrDefault(keyNumber - 1) ?? "";
}
