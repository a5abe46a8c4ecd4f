namespace Tarnvik.Net;

/// <summary>Where the records of levels wait for the server, one file each.</summary>
public sealed class AttemptFiles
{
    private const string Extension = ".json";

    private readonly string activeFile, pendingFolder, rejectedFolder;

    public AttemptFiles(string dataFolder)
    {
        var folder = Path.Combine(dataFolder, "brenmar-level-telemetry-v1");
        activeFile = Path.Combine(folder, "active" + Extension);
        pendingFolder = Path.Combine(folder, "pending");
        rejectedFolder = Path.Combine(folder, "rejected");
    }

    /// <summary>How many records wait.</summary>
    public int PendingCount => ListPending().Length;

    /// <summary>Those that wait, the oldest first.</summary>
    public string[] ListPending() => !Directory.Exists(pendingFolder) ? [] :
    [
        .. new DirectoryInfo(pendingFolder).GetFiles("*" + Extension)
            .OrderBy(static file => file.LastWriteTimeUtc).ThenBy(static file => file.Name, StringComparer.Ordinal)
            .Select(static file => file.FullName),
    ];

    /// <summary>Notes how far the running try is.</summary>
    public void SaveActive(BrenmarAttemptRecord record) => SafeFile.Write(activeFile, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));

    /// <summary>Puts a finished record among those that wait. One that is there already stays as it is.</summary>
    public void AddPending(BrenmarAttemptRecord record)
    {
        var file = Path.Combine(pendingFolder, record.attempt_id + Extension);
        if (!File.Exists(file)) SafeFile.Write(file, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));
        File.Delete(activeFile);
    }

    /// <summary>The try that the end of the program has cut, if there is one.</summary>
    public BrenmarAttemptRecord? ReadActive() => File.Exists(activeFile) ? Parse(File.ReadAllText(activeFile)) : null;

    /// <summary>Sets a record aside for review.</summary>
    public void Reject(string file)
    {
        Directory.CreateDirectory(rejectedFolder);
        SafeFile.Move(file, Path.Combine(rejectedFolder, Path.GetFileName(file)));
    }

    /// <summary>Null when the text is no record.</summary>
    public static BrenmarAttemptRecord? Parse(string text) =>
        Json.Read(text, NetJsonContext.Default.BrenmarAttemptRecord) is { attempt_id: { Length: > 0 } id } record && id.All(char.IsAsciiHexDigit) ? record : null;
}
