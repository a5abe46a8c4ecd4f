using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Sends requests for <see cref="ServerAddress.LocalUrl"/> to a server on this machine, and all others to their real hosts.</summary>
public abstract class LocalConnection : IWebConnection, IDisposable
{
    private const string Key = "town_key";

    private readonly Lazy<HttpConnection> http = new();

    protected HttpConnection Http => http.Value;

    /// <summary>
    /// Makes a game use the server at this address. A server on this machine is addressed as <see cref="ServerAddress.LocalUrl"/>, which
    /// begins with https, so that it also gets the requests that must be encrypted. That is safe, as they don't leave the machine.
    /// </summary>
    public static void Join(World world, string address)
    {
        address = ServerAddress.NormalizeUrl(address) ?? "";
        if (Uri.TryCreate(address, UriKind.Absolute, out var parsed) && parsed.IsLoopback) Attach(world, new LoopbackConnection(address, GameKeyOf(world)));
        else world.Do(() => ServerAddress.OverrideAll(address));
    }

    public Task<WebAnswer> Send(WebRequest request, CancellationToken aborted) =>
        request.Url.StartsWith(ServerAddress.LocalUrl + "/", StringComparison.Ordinal)
            ? SendToLocal(request, request.Url[ServerAddress.LocalUrl.Length..], aborted)
            : Http.Send(request, aborted);

    public void Dispose()
    {
        if (http.IsValueCreated) Http.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Identifies this game to the server. Saved, so that it stays the same after a restart.</summary>
    private static string GameKeyOf(World world) => world.Do(static () =>
    {
        var store = World.Current.Store;
        if (!store.Has(Key)) store.Set(Key, Guid.NewGuid().ToString("N"));
        store.TrySave();
        return store.Text(Key);
    });

    internal static void Attach(World world, LocalConnection road)
    {
        world.Web.Connection = road;
        world.Do(static () => ServerAddress.OverrideAll(ServerAddress.LocalUrl));
    }

    /// <param name="address">Path and query, without the host.</param>
    protected abstract Task<WebAnswer> SendToLocal(WebRequest request, string address, CancellationToken aborted);

    /// <summary>Sends requests to the local server of another game on this machine.</summary>
    private sealed class LoopbackConnection(string server, string key) : LocalConnection
    {
        protected override async Task<WebAnswer> SendToLocal(WebRequest request, string address, CancellationToken aborted)
        {
            var next = new WebRequest(request.Method, server + address)
            {
                Body = request.Body, Headers = new Dictionary<string, string>(request.Headers) { [GameKeys.HeaderName] = key },
                TimeoutSeconds = request.TimeoutSeconds,
            };
            return await Http.Send(next, aborted) with { ActualUrl = next.Url };
        }
    }
}
