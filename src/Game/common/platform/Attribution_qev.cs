namespace Tarnvik.Common;

/// <summary>Reports to the analytics service that the game has started, and from which app store it was installed.</summary>
public static class Attribution_qev
{
    public static void Start()
    {
        var settings = AnalyticsSettings.Current;
        if (settings.AppId.Length == 0) return;
        Analytics.AnalyticsService.Start(settings.AppId, "bazaar");
        if (settings.StartEvent.Length > 0) Analytics.SendEvent(settings.StartEvent, ("Market", settings.MarketPublish));
        Analytics.AnalyticsService.ListenForUserId(UserIdCallback);
        Analytics.AnalyticsService.ListenForDeeplinks(DeeplinkCallback);
    }

    private static void UserIdCallback(string userId) => Log.Info("[ATTRIBUTION] userId = " + userId);

    private static void DeeplinkCallback(string uri) => Log.Info("[AttributionExample]: Deeplink callback received. deeplink: " + uri);
}
