using System.Collections.Concurrent;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Sends all web requests of a running game. Responses are delivered at the start of a frame.</summary>
public sealed class WebRequestQueue : IDisposable
{
    private readonly BlockingCollection<(WebRequest Request, WebResponse Response)> receivedResponses = [];
    private readonly List<WebRequest> pendingRequests = [];
    private readonly List<(WebRequest Request, WebResponse Response, long Frame)> delayedResponses = [];
    private long currentFrame;
    private IWebConnection? connection;

    /// <summary>The connection that sends the requests, by default over HTTP. Tests and the local server replace it.</summary>
    public IWebConnection Connection
    {
        get => connection ??= new HttpConnection();
        set => connection = value;
    }

    /// <summary>If true, each frame first waits for all pending responses, so that tests and scripts don't depend on the server's speed.</summary>
    public bool WaitsForResponsesInEachFrame { get; set; }

    public WebRequest Get(string url, float timeoutSeconds = 15) =>
        SendRequest(new WebRequest("GET", url) { TimeoutSeconds = timeoutSeconds });

    public WebRequest PostForm(string url, IEnumerable<KeyValuePair<string, string>> fields, float timeoutSeconds = 15) => Post(
        url,
        Encoding.UTF8.GetBytes(string.Join('&', fields.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}"))),
        new Dictionary<string, string> { ["Content-Type"] = "application/x-www-form-urlencoded" },
        timeoutSeconds);

    public WebRequest Post(string url, byte[] body, IReadOnlyDictionary<string, string> headers, float timeoutSeconds = 15) =>
        SendRequest(new WebRequest("POST", url) { RequestBody = body, Headers = headers, TimeoutSeconds = timeoutSeconds });

    public void Dispose()
    {
        foreach (var request in pendingRequests.ToArray()) request.Abort();
        pendingRequests.Clear();
        (connection as IDisposable)?.Dispose();
    }

    internal void DeliverResponses()
    {
        if (WaitsForResponsesInEachFrame) WaitForAllResponses();
        while (receivedResponses.TryTake(out var received)) HandleResponse(received);
        pendingRequests.RemoveAll(static request => request.IsDone);
        currentFrame++;
        foreach (var delayedResponse in delayedResponses)
        {
            if (delayedResponse.Frame < currentFrame) delayedResponse.Request.Complete(delayedResponse.Response);
        }
        delayedResponses.RemoveAll(static delayedResponse => delayedResponse.Request.IsDone);
    }

    /// <summary>Blocks until every request has been answered or has timed out.</summary>
    public void WaitForAllResponses()
    {
        pendingRequests.RemoveAll(static request => request.IsDone);
        while (pendingRequests.Count > 0) HandleResponse(receivedResponses.Take());
    }

    private void HandleResponse((WebRequest Request, WebResponse Response) received)
    {
        if (received.Response.SimulatedDelaySeconds > 0)
            // Measure the simulated delay in frames instead of real time, because the game may run faster than real time.
            delayedResponses.Add((received.Request, received.Response, currentFrame + (long)(received.Response.SimulatedDelaySeconds / Clock.FrameSeconds)));
        else received.Request.Complete(received.Response);
        pendingRequests.Remove(received.Request);
    }

    private WebRequest SendRequest(WebRequest request)
    {
        pendingRequests.Add(request);
        // If no server is configured, the URL has no host. Report an error without sending the request.
        if (!Uri.TryCreate(request.Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            receivedResponses.Add((request, WebResponse.CreateFailure("No server")));
            return request;
        }

        _ = Connection.Send(request, request.AbortToken).ContinueWith(
            responseTask => receivedResponses.Add((request, responseTask.IsCompletedSuccessfully ? responseTask.Result : WebResponse.ConnectionClosed)),
            TaskScheduler.Default);
        return request;
    }
}
