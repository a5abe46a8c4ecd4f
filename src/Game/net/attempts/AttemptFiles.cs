namespace Tarnvik.Net;

/// <summary>Where the records of levels wait for the server, one file each.</summary>
public sealed class AttemptFiles
{
    private const string Ending = ".json";

    private readonly string active, pending, rejected;

    public AttemptFiles(string dataFolder)
    {
        var folder = Path.Combine(dataFolder, "brenmar-level-telemetry-v1");
        active = Path.Combine(folder, "active" + Ending);
        pending = Path.Combine(folder, "pending");
        rejected = Path.Combine(folder, "rejected");
    }

    /// <summary>How many records wait.</summary>
    public int Waiting => List().Length;

    /// <summary>Those that wait, the oldest first.</summary>
    public string[] List() => !Directory.Exists(pending) ? [] :
    [
        .. new DirectoryInfo(pending).GetFiles("*" + Ending)
            .OrderBy(static file => file.LastWriteTimeUtc).ThenBy(static file => file.Name, StringComparer.Ordinal)
            .Select(static file => file.FullName),
    ];

    /// <summary>Notes how far the running try is.</summary>
    public void Checkpoint(BrenmarAttemptRecord record) => SafeFile.Write(active, Json.Write(record, NetForms.Default.BrenmarAttemptRecord));

    /// <summary>Puts a finished record among those that wait. One that is there already stays as it is.</summary>
    public void Queue(BrenmarAttemptRecord record)
    {
        var file = Path.Combine(pending, record.attempt_id + Ending);
        if (!File.Exists(file)) SafeFile.Write(file, Json.Write(record, NetForms.Default.BrenmarAttemptRecord));
        File.Delete(active);
    }

    /// <summary>The try that the end of the program has cut, if there is one.</summary>
    public BrenmarAttemptRecord? ReadActive() => File.Exists(active) ? Read(File.ReadAllText(active)) : null;

    /// <summary>Sets a record aside for review.</summary>
    public void Reject(string file)
    {
        Directory.CreateDirectory(rejected);
        SafeFile.Move(file, Path.Combine(rejected, Path.GetFileName(file)));
    }

    /// <summary>Null when the text is no record.</summary>
    public static BrenmarAttemptRecord? Read(string text) =>
        Json.Read(text, NetForms.Default.BrenmarAttemptRecord) is { attempt_id: { Length: > 0 } id } record && id.All(char.IsAsciiHexDigit) ? record : null;
}
