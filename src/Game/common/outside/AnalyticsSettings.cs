namespace Tarnvik.Common;

/// <summary>Settings for the analytics service, which isn't started without an app id.</summary>
public sealed record AnalyticsSettings
{
    private static readonly SettingsFile<AnalyticsSettings> settings = new("Analytics");

    public static AnalyticsSettings Current => settings.Value;

    public string AppId { get; init; } = "";
    public string StartEvent { get; init; } = "";

    /// <summary>For another analytics service, which the game never starts.</summary>
    public string ANALYTICS_API_KEY { get; init; } = "";

    public string MarketPublish { get; init; } = "Cafebaazar";

    /// <summary>Whether the options contain a button for testing the service.</summary>
    public bool TestScreen { get; init; }
}
