namespace Tarnvik.Net;

/// <summary>Where the records of levels wait for the server, one file each.</summary>
public sealed class LevelAttemptFiles
{
    private const string FileExtension = ".json";

    private readonly string activeRecordFile, pendingFolder, rejectedFolder;

    public LevelAttemptFiles(string dataFolder)
    {
        var folder = Path.Combine(dataFolder, "brenmar-level-telemetry-v1");
        activeRecordFile = Path.Combine(folder, "active" + FileExtension);
        pendingFolder = Path.Combine(folder, "pending");
        rejectedFolder = Path.Combine(folder, "rejected");
    }

    /// <summary>How many records wait.</summary>
    public int PendingRecordCount => ListPendingFiles().Length;

    /// <summary>Those that wait, the oldest first.</summary>
    public string[] ListPendingFiles() => !Directory.Exists(pendingFolder) ? [] :
    [
        .. new DirectoryInfo(pendingFolder).GetFiles("*" + FileExtension)
            .OrderBy(static file => file.LastWriteTimeUtc).ThenBy(static file => file.Name, StringComparer.Ordinal)
            .Select(static file => file.FullName),
    ];

    /// <summary>Notes how far the running try is.</summary>
    public void SaveActive(BrenmarAttemptRecord record) => SafeFile.Write(activeRecordFile, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));

    /// <summary>Puts a finished record among those that wait. One that is there already stays as it is.</summary>
    public void MoveToPending(BrenmarAttemptRecord record)
    {
        var file = Path.Combine(pendingFolder, record.attempt_id + FileExtension);
        if (!File.Exists(file)) SafeFile.Write(file, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));
        File.Delete(activeRecordFile);
    }

    /// <summary>The try that the end of the program has cut, if there is one.</summary>
    public BrenmarAttemptRecord? ReadActiveRecord() => File.Exists(activeRecordFile) ? ParseRecord(File.ReadAllText(activeRecordFile)) : null;

    /// <summary>Sets a record aside for review.</summary>
    public void MoveToRejected(string file)
    {
        Directory.CreateDirectory(rejectedFolder);
        SafeFile.Move(file, Path.Combine(rejectedFolder, Path.GetFileName(file)));
    }

    /// <summary>Null when the text is no record.</summary>
    public static BrenmarAttemptRecord? ParseRecord(string json) =>
        Json.Read(json, NetJsonContext.Default.BrenmarAttemptRecord) is { attempt_id: { Length: > 0 } id } record && id.All(char.IsAsciiHexDigit) ? record : null;
}
