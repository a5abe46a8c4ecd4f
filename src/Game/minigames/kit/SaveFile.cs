namespace Tarnvik.Minigames;

/// <summary>A file with the one before it as its backup. A damaged file never takes the place of a good backup.</summary>
public sealed class SaveFile(string path)
{
    private const string Backup = ".bak";

    /// <summary>What was loaded came from the backup, and the main file has not been replaced since.</summary>
    public bool UsedBackup { get; private set; }

    /// <summary>The main file, else the backup; null when there is neither.</summary>
    /// <param name="read">Gets the path. Refuses the file with an argument, format or invalid-operation error; others pass on.</param>
    /// <exception cref="InvalidDataException">Every file there is was refused, the last with this message. They stay as they are.</exception>
    public T? Load<T>(Func<string, T> read) where T : class
    {
        Exception? refusal = null;
        foreach (var file in new[] { path, path + Backup }.Where(File.Exists))
        {
            try
            {
                var content = read(file);
                UsedBackup = file != path;
                return content;
            }
            catch (Exception error) when (error is ArgumentException or FormatException or InvalidOperationException)
            {
                refusal = error;
            }
        }
        return refusal == null ? null : throw new InvalidDataException(refusal.Message, refusal);
    }

    public void Save(string text)
    {
        var replaces = File.Exists(path);
        SafeFile.Write(path, text, keepOld: UsedBackup ? null : Backup);
        if (replaces) UsedBackup = false;
    }
}
