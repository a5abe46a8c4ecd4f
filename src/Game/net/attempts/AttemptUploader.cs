namespace Tarnvik.Net;

/// <summary>Sends the records that wait, one after the other, the oldest first.</summary>
/// <param name="sign">Makes the signature of a record; empty when it can't.</param>
internal sealed class AttemptUploader(Component owner, AttemptFiles files, Func<string, string> sign)
{
    private const float Between = 0.3f;
    private const int Seconds = 10, Longest = 300, MostFailures = 5;

    private enum Verdict
    {
        None,
        Taken,
        Refused,
        Unreadable,
    }

    private bool running;
    private Verdict verdict;

    /// <summary>Records were left when the last pass ended, or none has looked yet.</summary>
    public bool HasMore { get; private set; } = true;

    /// <summary>What the server says to a record.</summary>
    internal sealed class Ack
    {
        public string status = "", attempt_id = "", code_user = "";

        public bool Confirms(BrenmarAttemptRecord record) =>
            status is "ok" or "duplicate" && attempt_id == record.attempt_id && code_user == record.code_user;
    }

    /// <summary>Begins to send unless it does so already.</summary>
    public void Wake()
    {
        if (!running) owner.Run(Pass());
    }

    private IEnumerator Pass()
    {
        running = HasMore = true;
        try
        {
            while (Waiting() is { Length: > 0 } waiting)
            {
                foreach (var file in waiting)
                {
                    var text = "";
                    if (!TryDo(() => text = File.ReadAllText(file))) yield break;
                    verdict = Verdict.Unreadable;
                    if (AttemptFiles.Read(text) is { } record) yield return Send(record, text);
                    if (verdict == Verdict.None || !TryDo(() => Settle(file))) yield break;
                    yield return Wait.RealSeconds(Between);
                }
            }
            HasMore = false;
        }
        finally
        {
            running = false;
        }
    }

    /// <summary>Tries until the server has decided, less and less often. Without a server there is no verdict.</summary>
    private IEnumerator Send(BrenmarAttemptRecord record, string text)
    {
        var endpoint = Endpoints.addLevelAttempt;
        verdict = Verdict.None;
        for (var failures = 1; ServerAddress.Exists && sign(text) is { Length: > 0 } signature; failures = Math.Min(failures + 1, MostFailures))
        {
            var request = World.Current.Web.PostForm(
                ServerAddress.Current + endpoint.Path, [new("payload", text), new("signature", signature)], endpoint.Patience);
            yield return request;
            if (request.Status is 422 or 409) verdict = Verdict.Refused;
            else if (request.Succeeded && Json.Read(request.Text, NetForms.Default.Ack)?.Confirms(record) == true) verdict = Verdict.Taken;
            if (verdict != Verdict.None) yield break;
            yield return Wait.RealSeconds(Math.Min(Longest, Seconds << failures));
        }
    }

    private void Settle(string file)
    {
        if (verdict == Verdict.Taken)
        {
            File.Delete(file);
            return;
        }
        files.Reject(file);
        Log.Warning(verdict == Verdict.Refused
            ? "BrenmarTelemetry: server rejected one record; saved locally for review."
            : "BrenmarTelemetry: one record can't be read; saved locally for review.");
    }

    private string[] Waiting()
    {
        string[] list = [];
        TryDo(() => list = files.List());
        return list;
    }

    /// <summary>Does something to the files; false, and a line in the log, when they don't let it.</summary>
    private static bool TryDo(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("BrenmarTelemetry: the waiting records can't be reached.");
            return false;
        }
    }
}
