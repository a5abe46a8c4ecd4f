namespace Tarnvik.Net;

/// <summary>Sends the records that wait, one after the other, the oldest first.</summary>
/// <param name="createSignature">Makes the signature of a record; empty when it can't.</param>
internal sealed class LevelAttemptUploader(Component owner, LevelAttemptFiles files, Func<string, string> createSignature)
{
    private const float SecondsBetweenUploads = 0.3f;
    private const int BaseRetrySeconds = 10, MaxRetrySeconds = 300, MaxCountedFailures = 5;

    private enum UploadResult
    {
        None,
        Accepted,
        Rejected,
        Unreadable,
    }

    private bool isRunning;
    private UploadResult uploadResult;

    /// <summary>Records were left when the last pass ended, or none has looked yet.</summary>
    public bool HasPendingRecords { get; private set; } = true;

    /// <summary>What the server says to a record.</summary>
    internal sealed class Ack
    {
        public string status = "", attempt_id = "", code_user = "";

        public bool Confirms(BrenmarAttemptRecord record) =>
            status is "ok" or "duplicate" && attempt_id == record.attempt_id && code_user == record.code_user;
    }

    /// <summary>Begins to send unless it does so already.</summary>
    public void StartUploadIfIdle()
    {
        if (!isRunning) owner.RunCoroutine(SendPendingRecords());
    }

    private IEnumerator SendPendingRecords()
    {
        isRunning = HasPendingRecords = true;
        try
        {
            while (ListPendingFiles() is { Length: > 0 } pendingFiles)
            {
                foreach (var file in pendingFiles)
                {
                    var text = "";
                    if (!TryAccessFiles(() => text = File.ReadAllText(file))) yield break;
                    uploadResult = UploadResult.Unreadable;
                    if (LevelAttemptFiles.ParseRecord(text) is { } record) yield return SendUntilAcceptedOrRejected(record, text);
                    if (uploadResult == UploadResult.None || !TryAccessFiles(() => RemoveFromPending(file))) yield break;
                    yield return Wait.RealSeconds(SecondsBetweenUploads);
                }
            }
            HasPendingRecords = false;
        }
        finally
        {
            isRunning = false;
        }
    }

    /// <summary>Tries until the server has decided, less and less often. Without a server there is no verdict.</summary>
    private IEnumerator SendUntilAcceptedOrRejected(BrenmarAttemptRecord record, string json)
    {
        var endpoint = Endpoints.addLevelAttempt;
        uploadResult = UploadResult.None;
        for (var failures = 1; ServerAddress.HasServer && createSignature(json) is { Length: > 0 } signature; failures = Math.Min(failures + 1, MaxCountedFailures))
        {
            var request = World.Current.Web.PostForm(
                ServerAddress.Current + endpoint.Path, [new("payload", json), new("signature", signature)], endpoint.TimeoutSeconds);
            yield return request;
            if (request.Status is 422 or 409) uploadResult = UploadResult.Rejected;
            else if (request.HasSucceeded && Json.Read(request.ResponseText, NetJsonContext.Default.Ack)?.Confirms(record) == true) uploadResult = UploadResult.Accepted;
            if (uploadResult != UploadResult.None) yield break;
            yield return Wait.RealSeconds(Math.Min(MaxRetrySeconds, BaseRetrySeconds << failures));
        }
    }

    private void RemoveFromPending(string file)
    {
        if (uploadResult == UploadResult.Accepted)
        {
            File.Delete(file);
            return;
        }
        files.MoveToRejected(file);
        Log.Warning(uploadResult == UploadResult.Rejected
            ? "BrenmarTelemetry: server rejected one record; saved locally for review."
            : "BrenmarTelemetry: one record can't be read; saved locally for review.");
    }

    private string[] ListPendingFiles()
    {
        string[] list = [];
        TryAccessFiles(() => list = files.ListPendingFiles());
        return list;
    }

    /// <summary>Does something to the files; false, and a line in the log, when they don't let it.</summary>
    private static bool TryAccessFiles(Action action)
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
