namespace Tarnvik.Minigames;

/// <summary>
/// A file with the one before it as its backup. A damaged file never takes the place of a good backup; where both are damaged, they are
/// set aside and everything begins anew.
/// </summary>
public sealed class SaveFileWithBackup(string path)
{
    private const string BackupSuffix = ".bak";

    /// <summary>What was loaded came from the backup, and the main file has not been replaced since.</summary>
    public bool UsedBackup { get; private set; }

    /// <summary>The main file, else the backup; null when neither can be used.</summary>
    /// <param name="readFile">Gets the path. Refuses the file with an argument, format or invalid-operation error; others pass on.</param>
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
        SafeFile.Write(path, text, backupSuffix: UsedBackup ? null : BackupSuffix);
        if (fileExists) UsedBackup = false;
    }

    private static void SetAsideDamagedFile(string file, string error)
    {
        var newPath = SafeFile.RenameDamagedFile(file);
        Log.Warning($"{Path.GetFileName(file)} is damaged: {error} It was set aside as {Path.GetFileName(newPath)}.");
    }
}
