using System.Text;

namespace Tarnvik.Engine;

/// <summary>What a server said. The body is there also on an error status.</summary>
/// <param name="Status">The HTTP status; 0 when no answer came.</param>
/// <param name="Error">Why it failed; null on success.</param>
public sealed record WebAnswer(int Status, byte[] Body, string? Error)
{
    public static readonly WebAnswer TimedOut = NoAnswer("Request timeout"), Aborted = NoAnswer("Request aborted"), ConnectionClosed = NoAnswer("Connection closed"),
        NotEncrypted = NoAnswer("SSL handshake failed");

    /// <summary>Redirections are not followed, so they are errors, too.</summary>
    public static WebAnswer FromStatus(int status, byte[] body, string? reason) => new(status, body, status < 300 ? null : $"HTTP {status} {reason}");

    /// <summary>No answer came. Callers sort by the words of the reason: timeout, resolve, SSL.</summary>
    public static WebAnswer NoAnswer(string reason) => new(0, [], reason);

    /// <summary>It arrives only after so many seconds of frames: how a server in the same process is slow on a stepped clock.</summary>
    public float Delay { get; init; }

    /// <summary>The address that was really asked, where a road has led to another one.</summary>
    public string? ActualUrl { get; init; }
}

/// <summary>A request on its way. Routines wait for it by yielding it.</summary>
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

    /// <summary>An answer came, and its status is no error.</summary>
    public bool Succeeded => Done && answer.Error == null;

    /// <summary>For the log: where it ended.</summary>
    public string ActualUrl => answer.ActualUrl ?? url;

    public int Status => answer.Status;
    public string Error => answer.Error ?? "";
    public byte[] AnswerBytes => answer.Body;
    public string AnswerText => Encoding.UTF8.GetString(answer.Body);

    /// <summary>Gives up; the request is done at once, without an answer.</summary>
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
