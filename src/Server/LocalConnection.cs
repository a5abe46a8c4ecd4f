using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Carries what a world sends to <see cref="ServerAddress.LocalUrl"/>; everything else goes out as real HTTP.</summary>
public abstract class LocalConnection : IWebConnection, IDisposable
{
    private const string Key = "town_key";

    private readonly Lazy<HttpConnection> http = new();

    protected HttpConnection Http => http.Value;

    /// <summary>
    /// Joins a server by its address. One on this machine counts as the local server, so that it also answers what may only be
    /// sent over HTTPS: nothing on that way can be overheard.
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

    /// <summary>The same at each start, so that the other game knows this one again.</summary>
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

    /// <param name="address">What follows the host.</param>
    protected abstract Task<WebAnswer> SendToLocal(WebRequest request, string address, CancellationToken aborted);

    /// <summary>To the local server of another game.</summary>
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
