using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>Carries what a world sends to <see cref="ServerAddress.Local"/>; everything else goes out as real HTTP.</summary>
public abstract class TownRoad : IWebRoad, IDisposable
{
    private readonly Lazy<HttpRoad> outside = new();

    protected HttpRoad Outside => outside.Value;

    /// <summary>
    /// Joins a server by its address. One on this machine counts as the local server, so that it also answers what may only be
    /// sent over HTTPS: nothing on that way can be overheard.
    /// </summary>
    public static void Join(World world, string address)
    {
        address = ServerAddress.Whole(address);
        if (Uri.TryCreate(address, UriKind.Absolute, out var parsed) && parsed.IsLoopback) Lay(world, new NextDoor(address));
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

    internal static void Lay(World world, TownRoad road)
    {
        world.Web.Road = road;
        world.Do(static () => ServerAddress.Join(ServerAddress.Local));
    }

    /// <param name="address">What follows the host.</param>
    protected abstract Task<WebAnswer> Carry(WebRequest request, string address, CancellationToken aborted);

    /// <summary>To the local server of another game.</summary>
    private sealed class NextDoor(string server) : TownRoad
    {
        protected override Task<WebAnswer> Carry(WebRequest request, string address, CancellationToken aborted) => Outside.Send(
            new WebRequest(request.Method, server + address)
            {
                Sent = request.Sent, Headers = request.Headers, TimeoutSeconds = request.TimeoutSeconds,
            },
            aborted);
    }
}
