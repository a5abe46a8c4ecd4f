using System.Text;
using Tarnvik.Engine;

namespace Tarnvik.Server;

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
        var status = (int)reply.Status;
        var delay = (float)reply.Delay.TotalSeconds;
        if (delay > patience) return new WebAnswer(0, [], "Request timeout") { Delay = patience };
        if (reply.Cut) return new WebAnswer(0, [], "Connection closed") { Delay = delay };
        return new WebAnswer(status, reply.Body, status < 400 ? null : $"HTTP {status} {reply.Status}") { Delay = delay };
    }
}
