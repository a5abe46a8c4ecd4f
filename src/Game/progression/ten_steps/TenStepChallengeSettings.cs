namespace Tarnvik.Progression;

/// <summary>The settings of the ten-step challenge, read from the file "Settings/TenSteps". The goals are only used until the server sends others.</summary>
public sealed class TenStepChallengeSettings
{
    private static readonly SettingsFile<TenStepChallengeSettings> settings = new("TenSteps");

    public static TenStepChallengeSettings Current => settings.Value;

    /// <summary>True during a special event. The ten-step challenge then has other tasks and goals than usual.</summary>
    public bool cashChallengeV2Enabled { get; set; }

    public string cashChallengeV2EventId { get; init; } = "";

    public int[] goals { get; init; } = [50, 100, 250, 650, 75, 70, 95, 195, 25, 100];
    public int[] eventGoals { get; init; } = [50, 100, 250, 650, 75, 70, 95, 195, 25, 100];

    /// <summary>If true, the server counts the player's tickets and decides who can enter the challenge. If false, the game does both on the device.</summary>
    public bool ticketsOnServer { get; set; }

    public bool showsNewYearScore { get; init; }

    /// <summary>Returns the season and the goals in the format of the server's records. The game uses these values until the server has sent others.</summary>
    public string FormatAsServerRecord() => $"30;ch_big5;0;10;9;{string.Join(';', cashChallengeV2Enabled ? eventGoals : goals)}";
}
