namespace Tarnvik.Common;

/// <summary>Settings for the analytics service. If the app ID is empty, the service isn't started.</summary>
public sealed record AnalyticsSettings
{
    private static readonly SettingsFile<AnalyticsSettings> settings = new("Analytics");

    public static AnalyticsSettings Current => settings.Value;

    public string AppId { get; init; } = "";
    public string StartEvent { get; init; } = "";

    /// <summary>The key of a second analytics service. It has no effect, because the game never starts that service.</summary>
    public string ANALYTICS_API_KEY { get; init; } = "";

    public string MarketPublish { get; init; } = "Cafebaazar";

    /// <summary>Whether the options window contains a button for testing the analytics service.</summary>
    public bool TestScreen { get; init; }
}
