namespace Tarnvik.Common;

/// <summary>Tells the analytics service that the game has started, and from which app store it was installed.</summary>
public static class Attribution_qev
{
    public static void Start()
    {
        var settings = AnalyticsSettings.Current;
        if (settings.AppId.Length == 0) return;
        Analytics.Service.Start(settings.AppId, "bazaar");
        if (settings.StartEvent.Length > 0) Analytics.Send(settings.StartEvent, ("Market", settings.MarketPublish));
        Analytics.Service.ListenForUserId(UserIdCallback);
        Analytics.Service.ListenForDeeplinks(DeeplinkCallback);
    }

    private static void UserIdCallback(string userId) => Log.Info("[ATTRIBUTION] userId = " + userId);

    private static void DeeplinkCallback(string uri) => Log.Info("[AttributionExample]: Deeplink callback received. deeplink: " + uri);
}
