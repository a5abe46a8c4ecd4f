using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Sends requests for <see cref="ServerAddress.LocalServerUrl"/> to a server on this machine, and all others to their real hosts.</summary>
public abstract class LocalServerConnection : IWebConnection, IDisposable
{
    private const string AuthenticationKeySettingName = "town_key";

    private readonly Lazy<HttpConnection> lazyHttpConnection = new();

    protected HttpConnection SharedHttpConnection => lazyHttpConnection.Value;

    /// <summary>Makes a game use the server at this address, on this machine or elsewhere.</summary>
    public static void ConnectToServer(World world, string address)
    {
        address = ServerAddress.NormalizeUrl(address) ?? "";
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback)
            UseConnection(world, new LoopbackConnection(address, GetOrCreateAuthenticationKey(world)));
        else world.RunAsCurrentWorld(() => ServerAddress.OverrideAllServers(address));
    }

    public Task<WebResponse> Send(WebRequest request, CancellationToken cancellationToken) =>
        request.Url.StartsWith(ServerAddress.LocalServerUrl + "/", StringComparison.Ordinal)
            ? SendToLocalServer(request, request.Url[ServerAddress.LocalServerUrl.Length..], cancellationToken)
            : SharedHttpConnection.Send(request, cancellationToken);

    public void Dispose()
    {
        if (lazyHttpConnection.IsValueCreated) SharedHttpConnection.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Returns the random key by which a server recognises this game. The key is saved, so that it stays the same after a restart.</summary>
    private static string GetOrCreateAuthenticationKey(World world) => world.RunAsCurrentWorld(static () =>
    {
        var storage = World.Current.Storage;
        if (!storage.HasKey(AuthenticationKeySettingName)) storage.Set(AuthenticationKeySettingName, Guid.NewGuid().ToString("N"));
        storage.TrySave();
        return storage.GetText(AuthenticationKeySettingName);
    });

    internal static void UseConnection(World world, LocalServerConnection connection)
    {
        world.WebRequests.Connection = connection;
        // This placeholder address begins with https, because the game sends some requests only over https.
        world.RunAsCurrentWorld(static () => ServerAddress.OverrideAllServers(ServerAddress.LocalServerUrl));
    }

    /// <param name="pathAndQuery">The part of the URL after the host, such as "/group/addUser.php?level=5".</param>
    protected abstract Task<WebResponse> SendToLocalServer(WebRequest request, string pathAndQuery, CancellationToken cancellationToken);

    /// <summary>Sends requests to a local server that runs in another process on this machine.</summary>
    private sealed class LoopbackConnection(string serverUrl, string authenticationKey) : LocalServerConnection
    {
        protected override async Task<WebResponse> SendToLocalServer(WebRequest request, string pathAndQuery, CancellationToken cancellationToken)
        {
            // The connection needn't be encrypted, because no data leaves the machine.
            var forwardedRequest = new WebRequest(request.Method, serverUrl + pathAndQuery)
            {
                RequestBody = request.RequestBody,
                Headers = new Dictionary<string, string>(request.Headers) { [GameAuthentication.AuthenticationKeyHeaderName] = authenticationKey },
                TimeoutSeconds = request.TimeoutSeconds,
            };
            return await SharedHttpConnection.Send(forwardedRequest, cancellationToken) with { ForwardedToUrl = forwardedRequest.Url };
        }
    }
}
