using System.Collections.Concurrent;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>
/// Sends all web requests of a world. Answers are delivered at the start of a frame, never in the middle of one.
/// If no server is configured, URLs have no host. Such requests fail in the next frame.
/// </summary>
public sealed class Web : IDisposable
{
    private readonly BlockingCollection<(WebRequest Request, WebAnswer Answer)> answers = [];
    private readonly List<WebRequest> pending = [];
    private readonly List<(WebRequest Request, WebAnswer Answer, long Frame)> delayed = [];
    private long frame;
    private IWebConnection? connection;

    /// <summary>Uses real HTTP unless it is replaced, as by tests and the local server.</summary>
    public IWebConnection Connection
    {
        get => connection ??= new HttpConnection();
        set => connection = value;
    }

    /// <summary>For tests and scripts: each frame first waits for all pending answers, so that the server's speed doesn't matter.</summary>
    public bool WaitsForAnswers { get; set; }

    public WebRequest Get(string url, float timeoutSeconds = 15) =>
        Send(new WebRequest("GET", url) { TimeoutSeconds = timeoutSeconds });

    public WebRequest PostForm(string url, IEnumerable<KeyValuePair<string, string>> fields, float timeoutSeconds = 15) => Post(
        url,
        Encoding.UTF8.GetBytes(string.Join('&', fields.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}"))),
        new Dictionary<string, string> { ["Content-Type"] = "application/x-www-form-urlencoded" },
        timeoutSeconds);

    public WebRequest Post(string url, byte[] body, IReadOnlyDictionary<string, string> headers, float timeoutSeconds = 15) =>
        Send(new WebRequest("POST", url) { Body = body, Headers = headers, TimeoutSeconds = timeoutSeconds });

    public void Dispose()
    {
        foreach (var request in pending.ToArray()) request.Abort();
        pending.Clear();
        (connection as IDisposable)?.Dispose();
    }

    internal void DeliverAnswers()
    {
        if (WaitsForAnswers) AwaitAnswers();
        while (answers.TryTake(out var one)) HandleAnswer(one);
        pending.RemoveAll(static request => request.Done);
        frame++;
        foreach (var late in delayed)
        {
            if (late.Frame < frame) late.Request.End(late.Answer);
        }
        delayed.RemoveAll(static late => late.Request.Done);
    }

    /// <summary>Blocks until every request has been answered or has timed out.</summary>
    public void AwaitAnswers()
    {
        pending.RemoveAll(static request => request.Done);
        while (pending.Count > 0) HandleAnswer(answers.Take());
    }

    private void HandleAnswer((WebRequest Request, WebAnswer Answer) one)
    {
        if (one.Answer.Delay > 0) delayed.Add((one.Request, one.Answer, frame + (long)(one.Answer.Delay / Clock.FrameSeconds)));
        else one.Request.End(one.Answer);
        pending.Remove(one.Request);
    }

    private WebRequest Send(WebRequest request)
    {
        pending.Add(request);
        if (!Uri.TryCreate(request.Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            answers.Add((request, WebAnswer.NoAnswer("No server")));
            return request;
        }

        _ = Connection.Send(request, request.AbortToken).ContinueWith(
            sent => answers.Add((request, sent.IsCompletedSuccessfully ? sent.Result : WebAnswer.ConnectionClosed)),
            TaskScheduler.Default);
        return request;
    }
}
