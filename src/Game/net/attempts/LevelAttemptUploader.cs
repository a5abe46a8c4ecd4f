namespace Tarnvik.Net;

/// <summary>Sends the stored reports about played levels to the server, oldest first.</summary>
/// <param name="createSignature">Returns the signature for a report, or an empty text if the report can't be sent.</param>
internal sealed class LevelAttemptUploader(Component owner, LevelAttemptFiles files, Func<string, string> createSignature)
{
    private const float SecondsBetweenUploads = 0.3f;
    private const int BaseRetryDelaySeconds = 10, MaxRetryDelaySeconds = 300, MaxCountedFailures = 5;

    private enum UploadResult
    {
        None,
        Accepted,
        Rejected,
        Unreadable,
    }

    private bool isRunning;
    private UploadResult uploadResult;

    /// <summary>True if reports are waiting to be sent, or if the game hasn't checked yet whether there are any.</summary>
    public bool HasUnsentRecords { get; private set; } = true;

    internal sealed class Ack
    {
        public string status = "", attempt_id = "", code_user = "";

        public bool Confirms(BrenmarAttemptRecord record) =>
            status is "ok" or "duplicate" && attempt_id == record.attempt_id && code_user == record.code_user;
    }

    public void StartUploadIfIdle()
    {
        if (!isRunning) owner.RunCoroutine(SendUnsentRecords());
    }

    private IEnumerator SendUnsentRecords()
    {
        isRunning = HasUnsentRecords = true;
        try
        {
            while (ListUnsentFiles() is { Length: > 0 } unsentFiles)
            {
                foreach (var file in unsentFiles)
                {
                    var text = "";
                    if (!TryAccessFiles(() => text = File.ReadAllText(file))) yield break;
                    uploadResult = UploadResult.Unreadable;
                    if (LevelAttemptFiles.ParseRecord(text) is { } record) yield return SendUntilAcceptedOrRejected(record, text);
                    if (uploadResult == UploadResult.None || !TryAccessFiles(() => RemoveFromUnsentFiles(file))) yield break;
                    yield return Wait.RealSeconds(SecondsBetweenUploads);
                }
            }
            HasUnsentRecords = false;
        }
        finally
        {
            isRunning = false;
        }
    }

    /// <summary>Sends a report repeatedly, with growing pauses, until the server accepts or rejects it. Gives up if there is no server.</summary>
    private IEnumerator SendUntilAcceptedOrRejected(BrenmarAttemptRecord record, string json)
    {
        var endpoint = Endpoints.addLevelAttempt;
        uploadResult = UploadResult.None;
        for (var failures = 1; ServerAddress.HasServer && createSignature(json) is { Length: > 0 } signature;
            failures = Math.Min(failures + 1, MaxCountedFailures))
        {
            var request = World.Current.WebRequests.PostForm(
                ServerAddress.Current + endpoint.Path, [new("payload", json), new("signature", signature)], endpoint.RequestTimeoutSeconds);
            yield return request;
            if (request.Status is 422 or 409) uploadResult = UploadResult.Rejected;
            else if (request.HasSucceeded && Json.Read(request.ResponseText, NetJsonContext.Default.Ack)?.Confirms(record) == true)
                uploadResult = UploadResult.Accepted;
            if (uploadResult != UploadResult.None) yield break;
            yield return Wait.RealSeconds(Math.Min(MaxRetryDelaySeconds, BaseRetryDelaySeconds << failures));
        }
    }

    private void RemoveFromUnsentFiles(string file)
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

    private string[] ListUnsentFiles()
    {
        string[] list = [];
        TryAccessFiles(() => list = files.ListUnsentFiles());
        return list;
    }

    /// <summary>Runs an action that uses files. If the files can't be accessed, logs a warning and returns false.</summary>
    private static bool TryAccessFiles(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("BrenmarTelemetry: can't access the records that wait to be sent.");
            return false;
        }
    }
}
