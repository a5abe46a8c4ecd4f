using System.Text;

namespace Tarnvik.Engine;

/// <summary>The result of a web request. The body is also set if the status is an error.</summary>
/// <param name="Status">The HTTP status. 0 if there was no response.</param>
/// <param name="Error">Why the request failed. Null on success.</param>
public sealed record WebResponse(int Status, byte[] Body, string? Error)
{
    public static readonly WebResponse
        TimedOut = CreateFailure("Request timeout"),
        Aborted = CreateFailure("Request aborted"),
        ConnectionClosed = CreateFailure("Connection closed"),
        NotEncrypted = CreateFailure("SSL handshake failed");

    /// <summary>Creates a result from an HTTP status. Redirects (3xx) count as errors, because they aren't followed.</summary>
    public static WebResponse FromStatus(int status, byte[] body, string? reason) => new(status, body, status < 300 ? null : $"HTTP {status} {reason}");

    /// <summary>Creates the result of a failed request. Callers recognise the kind of failure by a word in the reason: "timeout", "resolve" or "SSL".</summary>
    public static WebResponse CreateFailure(string reason) => new(0, [], reason);

    /// <summary>The delay before the response is delivered, in seconds. The local server sets it to simulate a slow connection.</summary>
    public float SimulatedDelaySeconds { get; init; }

    /// <summary>The URL on a local server that received the request instead of the original URL. Null if the original URL was used.</summary>
    public string? ForwardedToUrl { get; init; }
}

/// <summary>A request that has been sent. Coroutines can yield it to wait for the response.</summary>
public sealed class WebRequest(string method, string url) : IWait
{
    private readonly CancellationTokenSource abortSource = new();
    private WebResponse response = new(0, [], null);

    public string Method => method;
    public string Url => url;
    public byte[]? RequestBody { get; init; }
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();
    public float TimeoutSeconds { get; init; } = 15;

    public bool IsDone { get; private set; }

    public bool HasSucceeded => IsDone && response.Error == null;

    /// <summary>
    /// The URL that the request was really sent to. Differs from <see cref="Url"/> if the request was forwarded, for example to a local server.
    /// </summary>
    public string FinalUrl => response.ForwardedToUrl ?? url;

    public int Status => response.Status;
    public string Error => response.Error ?? "";
    public byte[] ResponseBytes => response.Body;
    public string ResponseText => Encoding.UTF8.GetString(response.Body);

    public void Abort()
    {
        if (IsDone) return;
        Complete(WebResponse.Aborted);
        abortSource.Cancel();
    }

    internal CancellationToken AbortToken => abortSource.Token;

    internal void Complete(WebResponse finalResponse)
    {
        if (IsDone) return;
        response = finalResponse;
        IsDone = true;
    }
}
