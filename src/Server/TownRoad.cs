using System.Text;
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

/// <summary>
/// To a server in the same process. It works beside the frames, but in the order of the requests and at the time at which each
/// was sent, so that a stepped world repeats.
/// </summary>
internal sealed class InnerRoad(LocalServer server, Clock clock) : TownRoad
{
    private Task last = Task.CompletedTask;

    protected override Task<WebAnswer> Carry(WebRequest request, string address, CancellationToken aborted)
    {
        var body = Encoding.UTF8.GetString(request.Sent ?? []);
        var asked = Asked.Read(clock.LocalNow, request.Method, address, request.Headers, body) with { Utc = clock.UtcNow };
        var answer = last.ContinueWith(_ => AsHeard(server.Answer(asked), request.TimeoutSeconds), TaskScheduler.Default);
        last = answer;
        return answer;
    }

    private static WebAnswer AsHeard(Reply reply, float patience)
    {
        var (status, delay) = ((int)reply.Status, (float)reply.Delay.TotalSeconds);
        if (delay > patience) return new WebAnswer(0, [], "Request timeout") { Delay = patience };
        if (reply.Cut) return new WebAnswer(0, [], "Connection closed") { Delay = delay };
        return new WebAnswer(status, reply.Body, status < 400 ? null : $"HTTP {status} {reply.Status}") { Delay = delay };
    }
}
