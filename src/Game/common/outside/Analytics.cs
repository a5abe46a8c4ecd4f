namespace Tarnvik.Common;

/// <summary>An analytics service. Methods that it doesn't implement do nothing.</summary>
public interface IAnalytics
{
    void Start(string appId, string storeName) { }
    void SendEvent(string token, IReadOnlyDictionary<string, string> attributes) { }
    void SendRevenue(string token, double amount, string currency) { }
    void ListenForUserId(Action<string> listener) { }
    void ListenForDeeplinks(Action<string> listener) { }
}

/// <summary>Sends events to the current <see cref="IAnalytics"/> service. The default one does nothing.</summary>
public static class Analytics
{
    private static readonly WorldLocal<IAnalytics> service = new(static () => new NullAnalytics());

    public static IAnalytics Service { get => service.Value; set => service.Value = value; }

    /// <summary>Sends an event. If the service fails, the error is logged and the game goes on.</summary>
    public static void Send(string token, params (string Name, string Value)[] attributes) =>
        SafeCall.Run(() => Service.SendEvent(token, attributes.ToDictionary()));

    private sealed class NullAnalytics : IAnalytics;
}
