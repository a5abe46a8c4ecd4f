namespace Tarnvik.Common;

/// <summary>A service that counts what players do. What it doesn't implement goes nowhere.</summary>
public interface IAnalytics
{
    void Start(string appId, string apiKey, string storeName) { }
    void SendEvent(string token, IReadOnlyDictionary<string, string> attributes) { }
    void SendRevenue(string token, double amount, string currency) { }
    void ListenForUserId(Action<string> listener) { }
    void ListenForDeeplinks(Action<string> listener) { }
}

/// <summary>The one way to <see cref="IAnalytics"/>. The game comes with none that sends anything.</summary>
public static class Analytics
{
    private static readonly WorldLocal<IAnalytics> service = new(static () => new Nobody());

    public static IAnalytics Service { get => service.Value; set => service.Value = value; }

    /// <summary>A service that fails must not stop what it was to count.</summary>
    public static void Send(string token, params (string Name, string Value)[] attributes)
    {
        try
        {
            Service.SendEvent(token, attributes.ToDictionary());
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
    }

    private sealed class Nobody : IAnalytics;
}

/// <summary>By which the service knows the game. Without an app id it isn't started.</summary>
public sealed record AnalyticsSettings
{
    private static readonly Tuned<AnalyticsSettings> settings = new("Analytics");

    public static AnalyticsSettings Current => settings.Value;

    public string AppId { get; init; } = "";
    public string StartEvent { get; init; } = "";
    public string ANALYTICS_API_KEY { get; init; } = "";
    public string MarketPublish { get; init; } = "Cafebaazar";

    /// <summary>The options lead to a window that tries the service out.</summary>
    public bool TestScreen { get; init; }
}

/// <summary>Tells the service that the game has begun, and from which store it came.</summary>
public static class Attribution_qev
{
    public static void Start()
    {
        var settings = AnalyticsSettings.Current;
        if (settings.AppId.Length == 0) return;
        Analytics.Service.Start(settings.AppId, settings.ANALYTICS_API_KEY, "bazaar");
        if (settings.StartEvent.Length > 0) Analytics.Send(settings.StartEvent, ("Market", settings.MarketPublish));
        Analytics.Service.ListenForUserId(UserIdCallback);
        Analytics.Service.ListenForDeeplinks(DeeplinkCallback);
    }

    private static void UserIdCallback(string userId) => Log.Info("[ATTRIBUTION] userId = " + userId);

    private static void DeeplinkCallback(string uri) => Log.Info("[AttributionExample]: Deeplink callback received. deeplink: " + uri);
}
