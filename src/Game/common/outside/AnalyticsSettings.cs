namespace Tarnvik.Common;

/// <summary>By which the service knows the game. Without an app id it isn't started.</summary>
public sealed record AnalyticsSettings
{
    private static readonly SettingsFile<AnalyticsSettings> settings = new("Analytics");

    public static AnalyticsSettings Current => settings.Value;

    public string AppId { get; init; } = "";
    public string StartEvent { get; init; } = "";

    /// <summary>Of another service, which the game never starts.</summary>
    public string ANALYTICS_API_KEY { get; init; } = "";

    public string MarketPublish { get; init; } = "Cafebaazar";

    /// <summary>The options lead to a window that tries the service out.</summary>
    public bool TestScreen { get; init; }
}
