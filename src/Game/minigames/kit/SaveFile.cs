namespace Tarnvik.Minigames;

/// <summary>
/// A file with the one before it as its backup. A damaged file never takes the place of a good backup; where both are damaged, they are
/// set aside and everything begins anew.
/// </summary>
public sealed class SaveFile(string path)
{
    private const string BackupSuffix = ".bak";

    /// <summary>What was loaded came from the backup, and the main file has not been replaced since.</summary>
    public bool UsedBackup { get; private set; }

    /// <summary>The main file, else the backup; null when neither can be used.</summary>
    /// <param name="read">Gets the path. Refuses the file with an argument, format or invalid-operation error; others pass on.</param>
    public T? Load<T>(Func<string, T> read) where T : class
    {
        string[] files = [.. new[] { path, path + BackupSuffix }.Where(File.Exists)];
        var fault = "";
        foreach (var file in files)
        {
            try
            {
                var content = read(file);
                UsedBackup = file != path;
                return content;
            }
            catch (Exception error) when (error is ArgumentException or FormatException or InvalidOperationException)
            {
                fault = error.Message;
            }
        }
        foreach (var file in files) SetAsideDamaged(file, fault);
        return null;
    }

    public void Save(string text)
    {
        var replaces = File.Exists(path);
        SafeFile.Write(path, text, keepOld: UsedBackup ? null : BackupSuffix);
        if (replaces) UsedBackup = false;
    }

    private static void SetAsideDamaged(string file, string fault)
    {
        var aside = SafeFile.SetAside(file);
        Log.Warning($"{Path.GetFileName(file)} is damaged: {fault} It was set aside as {Path.GetFileName(aside)}.");
    }
}
