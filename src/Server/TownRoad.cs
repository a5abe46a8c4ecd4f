using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Carries what a world sends to <see cref="ServerAddress.Local"/>; everything else goes out as real HTTP.</summary>
public abstract class TownRoad : IWebRoad, IDisposable
{
    private const string Key = "town_key";

    private readonly Lazy<HttpRoad> outside = new();

    protected HttpRoad Outside => outside.Value;

    /// <summary>
    /// Joins a server by its address. One on this machine counts as the local server, so that it also answers what may only be
    /// sent over HTTPS: nothing on that way can be overheard.
    /// </summary>
    public static void Join(World world, string address)
    {
        address = ServerAddress.Whole(address) ?? "";
        if (Uri.TryCreate(address, UriKind.Absolute, out var parsed) && parsed.IsLoopback) Lay(world, new NextDoor(address, KeyOf(world)));
        else world.Do(() => ServerAddress.Join(address));
    }

    public Task<WebAnswer> Send(WebRequest request, CancellationToken aborted) =>
        request.Url.StartsWith(ServerAddress.Local + "/", StringComparison.Ordinal)
            ? Carry(request, request.Url[ServerAddress.Local.Length..], aborted)
            : Outside.Send(request, aborted);

    public void Dispose()
    {
        if (outside.IsValueCreated) Outside.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The same at each start, so that the other game knows this one again.</summary>
    private static string KeyOf(World world) => world.Do(static () =>
    {
        var store = World.Current.Store;
        if (!store.Has(Key)) store.Set(Key, Guid.NewGuid().ToString("N"));
        store.TrySave();
        return store.Text(Key);
    });

    internal static void Lay(World world, TownRoad road)
    {
        world.Web.Road = road;
        world.Do(static () => ServerAddress.Join(ServerAddress.Local));
    }

    /// <param name="address">What follows the host.</param>
    protected abstract Task<WebAnswer> Carry(WebRequest request, string address, CancellationToken aborted);

    /// <summary>To the local server of another game.</summary>
    private sealed class NextDoor(string server, string key) : TownRoad
    {
        protected override async Task<WebAnswer> Carry(WebRequest request, string address, CancellationToken aborted)
        {
            var next = new WebRequest(request.Method, server + address)
            {
                Sent = request.Sent, Headers = new Dictionary<string, string>(request.Headers) { [Places.Header] = key },
                TimeoutSeconds = request.TimeoutSeconds,
            };
            return await Outside.Send(next, aborted) with { From = next.Url };
        }
    }
}
