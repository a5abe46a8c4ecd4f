using System.Diagnostics;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Reads and writes text files that a crash never leaves half written. Only the current user can read them.</summary>
public static class SafeFile
{
    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Windows can't replace a file that another program has open, and virus scanners open each new file for a moment.</summary>
    private static readonly TimeSpan defaultRetryTime = TimeSpan.FromMilliseconds(OperatingSystem.IsWindows() ? 200 : 0);

    /// <summary>Replaces the whole text of a file. If that fails, the old text stays.</summary>
    /// <param name="keepOld">If set, the old file is copied first. This suffix, such as ".bak", is added to the copy's name.</param>
    public static void Write(string file, string text, string? keepOld = null) => Write(file, Utf8.GetBytes(text), keepOld);

    /// <summary>Takes text that is already encoded as UTF-8.</summary>
    public static void Write(string file, ReadOnlySpan<byte> text, string? keepOld = null)
    {
        var half = file + ".tmp";
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        RetryWhileLocked(() => File.Delete(half));
        try
        {
            using (var stream = CreatePrivate(half))
            {
                stream.Write(text);
                stream.Flush(flushToDisk: true);
            }
            if (keepOld != null && File.Exists(file)) RetryWhileLocked(() => File.Copy(file, file + keepOld, overwrite: true));
            Move(half, file);
        }
        catch
        {
            // On a full disk, the unfinished file would take the space that the next attempt needs.
            File.Delete(half);
            throw;
        }
    }

    /// <summary>Renames a file and replaces the target in one step, so that a crash leaves either the old or the new one.</summary>
    public static void Move(string from, string to) => RetryWhileLocked(() => File.Move(from, to, overwrite: true));

    /// <summary>Renames a damaged file to keep it. Returns the new name, or null if the file doesn't exist.</summary>
    /// <param name="sides">Suffixes of further files that belong to it. They are renamed, too, if they exist.</param>
    public static string? SetAside(string file, params string[] sides)
    {
        var (since, number) = ($"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}", 1);
        var name = since;
        while (File.Exists(name)) name = $"{since}-{++number}";
        // Rename the side files even if the file itself is missing. Otherwise they would be taken for those of the file that replaces it.
        foreach (var side in sides.Where(side => File.Exists(file + side))) Move(file + side, name + side);
        if (!File.Exists(file)) return null;
        Move(file, name);
        return name;
    }

    public static string Read(string file)
    {
        var text = "";
        RetryWhileLocked(() => text = File.ReadAllText(file));
        return text;
    }

    /// <summary>Repeats a file operation that fails, since another program may have the file open for a moment.</summary>
    /// <param name="patience">How long to keep trying. Null for the default of the operating system.</param>
    public static void RetryWhileLocked(Action deed, TimeSpan? patience = null)
    {
        for (var began = Stopwatch.GetTimestamp(); ; Thread.Sleep(10))
        {
            try
            {
                deed();
                return;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(began) < (patience ?? defaultRetryTime))
            {
                // There is time left, so try again.
            }
        }
    }

    /// <summary>Creates a file that only the current user can read. The stream has no buffer, so each write reaches the system at once.</summary>
    internal static FileStream CreatePrivate(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.ReadWrite, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(file, options);
    }
}
