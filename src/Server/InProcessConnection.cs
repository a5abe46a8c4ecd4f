using System.Text;
using Tarnvik.Engine;

namespace Tarnvik.Server;

/// <summary>
/// Connects a game to a server in the same process. Requests are answered on another thread, but in their order and with the time at which
/// each was sent, so that a game with a simulated clock is reproducible.
/// </summary>
internal sealed class InProcessConnection(LocalServer server, Clock clock) : LocalConnection
{
    private Task lastAnswer = Task.CompletedTask;

    protected override Task<WebAnswer> SendToLocal(WebRequest request, string address, CancellationToken aborted)
    {
        var body = Encoding.UTF8.GetString(request.Body ?? []);
        var headers = request.Headers.Append(new(GameKeys.HeaderName, GameKeys.HostKey));
        var asked = Request.Parse(clock.LocalNow, request.Method, address, headers, body) with { Utc = clock.UtcNow };
        var answer = lastAnswer.ContinueWith(_ => ToWebAnswer(server.Answer(asked), request.TimeoutSeconds), TaskScheduler.Default);
        lastAnswer = answer;
        return answer;
    }

    private static WebAnswer ToWebAnswer(Reply reply, float patience)
    {
        var delay = (float)reply.Delay.TotalSeconds;
        if (delay > patience) return WebAnswer.TimedOut with { Delay = patience };
        if (reply.DropsConnection) return WebAnswer.ConnectionClosed with { Delay = delay };
        return WebAnswer.FromStatus((int)reply.Status, reply.Body, $"{reply.Status}") with { Delay = delay };
    }
}
