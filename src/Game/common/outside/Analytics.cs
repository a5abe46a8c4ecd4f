namespace Tarnvik.Common;

/// <summary>A service that counts what players do. What it doesn't implement goes nowhere.</summary>
public interface IAnalytics
{
    void Start(string appId, string storeName) { }
    void SendEvent(string token, IReadOnlyDictionary<string, string> attributes) { }
    void SendRevenue(string token, double amount, string currency) { }
    void ListenForUserId(Action<string> listener) { }
    void ListenForDeeplinks(Action<string> listener) { }
}

/// <summary>The one way to <see cref="IAnalytics"/>. The game comes with none that sends anything.</summary>
public static class Analytics
{
    private static readonly WorldLocal<IAnalytics> service = new(static () => new NullAnalytics());

    public static IAnalytics Service { get => service.Value; set => service.Value = value; }

    /// <summary>A service that fails must not stop what it was to count.</summary>
    public static void Send(string token, params (string Name, string Value)[] attributes) =>
        SafeCall.Run(() => Service.SendEvent(token, attributes.ToDictionary()));

    private sealed class NullAnalytics : IAnalytics;
}
