namespace Tarnvik.Progression;

/// <summary>How the ten steps are counted, and what they ask for until a server says otherwise. From "Settings/TenSteps".</summary>
public sealed class TenStepChallengeSettings
{
    private static readonly SettingsFile<TenStepChallengeSettings> settings = new("TenSteps");

    public static TenStepChallengeSettings Current => settings.Value;

    /// <summary>The newer way of counting, and the event that it counts for.</summary>
    public bool cashChallengeV2Enabled { get; set; }

    public string cashChallengeV2EventId { get; init; } = "";

    public int[] goals { get; init; } = [50, 100, 250, 650, 75, 70, 95, 195, 25, 100];
    public int[] eventGoals { get; init; } = [50, 100, 250, 650, 75, 70, 95, 195, 25, 100];

    /// <summary>The server counts the tickets and lets the player in; else the device does.</summary>
    public bool ticketsOnServer { get; set; }

    public bool showsNewYearScore { get; init; }

    /// <summary>The configuration as a server would send it.</summary>
    public string FormatConfiguration() => $"30;ch_big5;0;10;9;{string.Join(';', cashChallengeV2Enabled ? eventGoals : goals)}";
}
