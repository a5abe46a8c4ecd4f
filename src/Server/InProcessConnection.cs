/*
 * Answers the game's requests from a LocalServer in the same process, without a network. Requests
 * are queued as a chain of tasks, and each Reply becomes a WebResponse that only records its delay
 * instead of waiting for it.
 */
using System.Text;
using Tarnvik.Engine;

namespace Tarnvik.Server;

internal sealed class InProcessConnection(LocalServer server, Clock clock) : LocalServerConnection
{
    /// <summary>
    /// The end of the queue. A new request continues this task and then takes its place; the
    /// continuation runs even if the earlier request failed.
    /// </summary>
    private Task lastResponseTask = Task.CompletedTask;

    protected override Task<WebResponse> SendToLocalServer(WebRequest request, string pathAndQuery, CancellationToken cancellationToken)
    {
        var body = Encoding.UTF8.GetString(request.RequestBody ?? []);
        var headers = request.Headers.Append(new(GameAuthentication.AuthenticationKeyHeaderName, GameAuthentication.HostAuthenticationKey));
        // Use the game's time, which a test can simulate.
        var serverRequest = Request.Parse(clock.LocalTime, request.Method, pathAndQuery, headers, body) with { UtcTime = clock.UtcNow };
        // Handle requests on another thread, but one after another, so that a test always gets the same responses.
        var response = lastResponseTask.ContinueWith(_ => ToWebResponse(server.HandleRequest(serverRequest), request.TimeoutSeconds), TaskScheduler.Default);
        lastResponseTask = response;
        return response;
    }

    private static WebResponse ToWebResponse(ServerResponse response, float timeoutSeconds)
    {
        var delay = (float)response.Delay.TotalSeconds;
        // The timeout is checked before the dropped connection: a delay of 3 with a timeout of 2
        // gives TimedOut after 2, even if the reply also drops the connection. The server has
        // handled the request by then.
        if (delay > timeoutSeconds) return WebResponse.TimedOut with { SimulatedDelaySeconds = timeoutSeconds };
        if (response.DropsConnection) return WebResponse.ConnectionClosed with { SimulatedDelaySeconds = delay };
        return WebResponse.FromStatus((int)response.Status, response.Body, $"{response.Status}") with { SimulatedDelaySeconds = delay };
    }
}
