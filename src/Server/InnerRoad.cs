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
        var headers = request.Headers.Append(new(Places.Header, Places.HostKey));
        var asked = Asked.Read(clock.LocalNow, request.Method, address, headers, body) with { Utc = clock.UtcNow };
        var answer = last.ContinueWith(_ => AsHeard(server.Answer(asked), request.TimeoutSeconds), TaskScheduler.Default);
        last = answer;
        return answer;
    }

    private static WebAnswer AsHeard(Reply reply, float patience)
    {
        var delay = (float)reply.Delay.TotalSeconds;
        if (delay > patience) return WebAnswer.TimedOut with { Delay = patience };
        if (reply.Cut) return WebAnswer.Closed with { Delay = delay };
        return WebAnswer.With((int)reply.Status, reply.Body, $"{reply.Status}") with { Delay = delay };
    }
}
