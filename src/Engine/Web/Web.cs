using System.Collections.Concurrent;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>
/// The one way out to servers. Answers arrive between two frames, never in the middle of one.
/// An address without a host means that there is no server: such requests end quietly in the next frame.
/// </summary>
public sealed class Web : IDisposable
{
    private readonly BlockingCollection<(WebRequest Request, WebAnswer Answer)> answers = [];
    private readonly List<WebRequest> pending = [];
    private readonly List<(WebRequest Request, WebAnswer Answer, long Frame)> delayed = [];
    private long frame;
    private IWebRoad? road;

    /// <summary>Carries the requests; real HTTP unless a test puts another in its place.</summary>
    public IWebRoad Road
    {
        get => road ??= new HttpRoad();
        set => road = value;
    }

    /// <summary>Each frame first waits for the answers of earlier ones, as if the server were immediate.</summary>
    public bool Immediate { get; set; }

    public WebRequest Get(string url, float timeoutSeconds = 15) =>
        Send(new WebRequest("GET", url) { TimeoutSeconds = timeoutSeconds });

    public WebRequest PostForm(string url, IEnumerable<KeyValuePair<string, string>> fields, float timeoutSeconds = 15) => Post(
        url,
        Encoding.UTF8.GetBytes(string.Join('&', fields.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}"))),
        new Dictionary<string, string> { ["Content-Type"] = "application/x-www-form-urlencoded" },
        timeoutSeconds);

    public WebRequest Post(string url, byte[] body, IReadOnlyDictionary<string, string> headers, float timeoutSeconds = 15) =>
        Send(new WebRequest("POST", url) { Sent = body, Headers = headers, TimeoutSeconds = timeoutSeconds });

    public void Dispose()
    {
        foreach (var request in pending.ToArray()) request.Abort();
        pending.Clear();
        (road as IDisposable)?.Dispose();
    }

    internal void Deliver()
    {
        if (Immediate) AwaitAnswers();
        while (answers.TryTake(out var one)) Take(one);
        pending.RemoveAll(static request => request.Done);
        frame++;
        foreach (var late in delayed)
        {
            if (late.Frame < frame) late.Request.End(late.Answer);
        }
        delayed.RemoveAll(static late => late.Request.Done);
    }

    /// <summary>Blocks until every request has its answer or ran into its time-out.</summary>
    public void AwaitAnswers()
    {
        pending.RemoveAll(static request => request.Done);
        while (pending.Count > 0) Take(answers.Take());
    }

    private void Take((WebRequest Request, WebAnswer Answer) one)
    {
        if (one.Answer.Delay > 0) delayed.Add((one.Request, one.Answer, frame + (long)(one.Answer.Delay / Clock.Frame)));
        else one.Request.End(one.Answer);
        pending.Remove(one.Request);
    }

    private WebRequest Send(WebRequest request)
    {
        pending.Add(request);
        if (!Uri.TryCreate(request.Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            answers.Add((request, WebAnswer.Missing("No server")));
            return request;
        }

        _ = Road.Send(request, request.Aborted).ContinueWith(
            sent => answers.Add((request, sent.IsCompletedSuccessfully ? sent.Result : WebAnswer.Closed)),
            TaskScheduler.Default);
        return request;
    }
}
