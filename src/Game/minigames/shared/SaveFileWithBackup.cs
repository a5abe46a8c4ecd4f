namespace Tarnvik.Minigames;

/// <summary>A save file with a backup of its previous version. If both files are damaged, they are renamed, and the player starts from the beginning.</summary>
public sealed class SaveFileWithBackup(string path)
{
    private const string BackupSuffix = ".bak";

    /// <summary>True if the data was loaded from the backup, and the main file hasn't been replaced since.</summary>
    public bool UsedBackup { get; private set; }

    /// <summary>Reads the main file, or the backup if the main file is damaged or missing. Returns null if neither can be used.</summary>
    /// <param name="readFile">Must throw an ArgumentException, a FormatException or an InvalidOperationException if the file is damaged.</param>
    public T? Load<T>(Func<string, T> readFile) where T : class
    {
        string[] files = [.. new[] { path, path + BackupSuffix }.Where(File.Exists)];
        var lastError = "";
        foreach (var file in files)
        {
            try
            {
                var content = readFile(file);
                UsedBackup = file != path;
                return content;
            }
            catch (Exception error) when (error is ArgumentException or FormatException or InvalidOperationException)
            {
                lastError = error.Message;
            }
        }
        foreach (var file in files) SetAsideDamagedFile(file, lastError);
        return null;
    }

    public void Save(string text)
    {
        var fileExists = File.Exists(path);
        // If the backup was used, the main file may be damaged, so it must not replace the backup.
        CrashSafeFile.Write(path, text, backupSuffix: UsedBackup ? null : BackupSuffix);
        if (fileExists) UsedBackup = false;
    }

    private static void SetAsideDamagedFile(string file, string error)
    {
        var newPath = CrashSafeFile.RenameDamagedFile(file);
        Log.Warning($"{Path.GetFileName(file)} is damaged: {error} It was renamed to {Path.GetFileName(newPath)}.");
    }
}
