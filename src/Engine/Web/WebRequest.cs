using System.Text;

namespace Tarnvik.Engine;

/// <summary>The result of a web request. The body is also set if the status is an error.</summary>
/// <param name="Status">The HTTP status. 0 if no answer came.</param>
/// <param name="Error">Why the request failed. Null on success.</param>
public sealed record WebAnswer(int Status, byte[] Body, string? Error)
{
    public static readonly WebAnswer TimedOut = NoAnswer("Request timeout"), Aborted = NoAnswer("Request aborted"), ConnectionClosed = NoAnswer("Connection closed"),
        NotEncrypted = NoAnswer("SSL handshake failed");

    /// <summary>Treats redirects (3xx) as errors, because they aren't followed.</summary>
    public static WebAnswer FromStatus(int status, byte[] body, string? reason) => new(status, body, status < 300 ? null : $"HTTP {status} {reason}");

    /// <summary>Callers recognise the kind of failure by a word in the reason: "timeout", "resolve" or "SSL".</summary>
    public static WebAnswer NoAnswer(string reason) => new(0, [], reason);

    /// <summary>Seconds, counted in frames, for which the answer is held back. Lets the local server simulate a slow connection.</summary>
    public float Delay { get; init; }

    /// <summary>Set if the connection sent the request to another URL than the one that was asked for.</summary>
    public string? ActualUrl { get; init; }
}

/// <summary>A request that has been sent. Coroutines can yield it to wait for the answer.</summary>
public sealed class WebRequest(string method, string url) : IWait
{
    private readonly CancellationTokenSource abort = new();
    private WebAnswer answer = new(0, [], null);

    public string Method => method;
    public string Url => url;
    public byte[]? Body { get; init; }
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();
    public float TimeoutSeconds { get; init; } = 15;

    public bool Done { get; private set; }

    /// <summary>True if an answer has come and its status isn't an error.</summary>
    public bool Succeeded => Done && answer.Error == null;

    /// <summary>For the log: the URL to which the request was really sent.</summary>
    public string ActualUrl => answer.ActualUrl ?? url;

    public int Status => answer.Status;
    public string Error => answer.Error ?? "";
    public byte[] AnswerBytes => answer.Body;
    public string AnswerText => Encoding.UTF8.GetString(answer.Body);

    /// <summary>Cancels the request. It is done at once, with an error.</summary>
    public void Abort()
    {
        if (Done) return;
        End(WebAnswer.Aborted);
        abort.Cancel();
    }

    internal CancellationToken AbortToken => abort.Token;

    internal void End(WebAnswer with)
    {
        if (Done) return;
        answer = with;
        Done = true;
    }
}
