namespace Tarnvik.Common;

/// <summary>An external analytics service. No data is sent until a service is assigned to <see cref="Analytics.AnalyticsService"/>.</summary>
public interface IAnalytics
{
    void Start(string appId, string storeName) { }
    void SendEvent(string eventToken, IReadOnlyDictionary<string, string> attributes) { }
    void SendRevenue(string eventToken, double amount, string currency) { }
    void ListenForUserId(Action<string> listener) { }
    void ListenForDeeplinks(Action<string> listener) { }
}

public static class Analytics
{
    private static readonly PerWorldValue<IAnalytics> service = new(static () => new DisabledAnalytics());

    public static IAnalytics AnalyticsService { get => service.Value; set => service.Value = value; }

    /// <summary>Sends an event. If the service fails, the error is logged and the game continues.</summary>
    public static void SendEvent(string eventToken, params (string Name, string Value)[] attributes) =>
        SafeCall.Run(() => AnalyticsService.SendEvent(eventToken, attributes.ToDictionary()));

    private sealed class DisabledAnalytics : IAnalytics;
}
