namespace Tarnvik.Net;

/// <summary>Stores the reports about played levels until the server has received them, one file for each report.</summary>
public sealed class LevelAttemptFiles
{
    private const string FileExtension = ".json";

    private readonly string activeRecordFile, unsentFolder, rejectedFolder;

    public LevelAttemptFiles(string dataFolder)
    {
        var folder = Path.Combine(dataFolder, "brenmar-level-telemetry-v1");
        activeRecordFile = Path.Combine(folder, "active" + FileExtension);
        unsentFolder = Path.Combine(folder, "pending");
        rejectedFolder = Path.Combine(folder, "rejected");
    }

    public int UnsentRecordCount => ListUnsentFiles().Length;

    public string[] ListUnsentFiles() => !Directory.Exists(unsentFolder) ? [] :
    [
        .. new DirectoryInfo(unsentFolder).GetFiles("*" + FileExtension)
            .OrderBy(static file => file.LastWriteTimeUtc).ThenBy(static file => file.Name, StringComparer.Ordinal)
            .Select(static file => file.FullName),
    ];

    /// <summary>Saves the report about the current level, so that it isn't lost if the game is closed.</summary>
    public void SaveActive(BrenmarAttemptRecord record) =>
        CrashSafeFile.Write(activeRecordFile, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));

    /// <summary>Stores a finished report until it can be sent to the server. If the report was stored before, its file isn't changed.</summary>
    public void SaveAsUnsent(BrenmarAttemptRecord record)
    {
        var file = Path.Combine(unsentFolder, record.attempt_id + FileExtension);
        if (!File.Exists(file)) CrashSafeFile.Write(file, Json.Write(record, NetJsonContext.Default.BrenmarAttemptRecord));
        File.Delete(activeRecordFile);
    }

    /// <summary>Returns the unfinished report about the level that was being played when the game was closed. Null if there is no valid report.</summary>
    public BrenmarAttemptRecord? ReadActiveRecord() => File.Exists(activeRecordFile) ? ParseRecord(File.ReadAllText(activeRecordFile)) : null;

    /// <summary>Keeps a rejected or unreadable report in a separate folder, where it can be examined later. The report isn't sent again.</summary>
    public void MoveToRejected(string recordFile)
    {
        Directory.CreateDirectory(rejectedFolder);
        CrashSafeFile.Move(recordFile, Path.Combine(rejectedFolder, Path.GetFileName(recordFile)));
    }

    public static BrenmarAttemptRecord? ParseRecord(string json) =>
        Json.Read(json, NetJsonContext.Default.BrenmarAttemptRecord) is { attempt_id: { Length: > 0 } id } record && id.All(char.IsAsciiHexDigit)
            ? record
            : null;
}
