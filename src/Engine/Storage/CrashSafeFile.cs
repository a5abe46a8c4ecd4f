using System.Diagnostics;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Reads and writes text files safely: a crash can't leave a file half written, and only the current user can read the files.</summary>
public static class CrashSafeFile
{
    private static readonly UTF8Encoding Utf8WithoutByteOrderMark = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>How long to retry if a file is in use. Windows can't replace a new file while a virus scanner is reading it.</summary>
    private static readonly TimeSpan defaultRetryDuration = TimeSpan.FromMilliseconds(OperatingSystem.IsWindows() ? 200 : 0);

    /// <summary>Replaces the whole text of a file. If that fails, the old text stays.</summary>
    /// <param name="backupSuffix">If set, the old file is copied first. This suffix, such as ".bak", is added to the copy's name.</param>
    public static void Write(string file, string text, string? backupSuffix = null) => Write(file, Utf8WithoutByteOrderMark.GetBytes(text), backupSuffix);

    /// <summary>Replaces the whole content of a file with text that is already encoded as UTF-8. If that fails, the old content stays.</summary>
    public static void Write(string file, ReadOnlySpan<byte> text, string? backupSuffix = null)
    {
        var temporaryFile = file + ".tmp";
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        RetryWhileLocked(() => File.Delete(temporaryFile));
        try
        {
            using (var stream = CreateOwnerOnlyFile(temporaryFile))
            {
                stream.Write(text);
                stream.Flush(flushToDisk: true);
            }
            if (backupSuffix != null && File.Exists(file)) RetryWhileLocked(() => File.Copy(file, file + backupSuffix, overwrite: true));
            Move(temporaryFile, file);
        }
        catch
        {
            // Delete the unfinished file. On a full disk, it would take the space that the next attempt needs.
            File.Delete(temporaryFile);
            throw;
        }
    }

    /// <summary>Moves a file and replaces the target in a single step, so that a crash leaves either the old or the new file.</summary>
    public static void Move(string from, string to) => RetryWhileLocked(() => File.Move(from, to, overwrite: true));

    /// <summary>Renames a damaged file to keep it. Returns the new name, or null if the file doesn't exist.</summary>
    /// <param name="relatedFileSuffixes">Suffixes of further files that belong to the damaged file. They are renamed, too, if they exist.</param>
    public static string? RenameDamagedFile(string file, params string[] relatedFileSuffixes)
    {
        var (baseName, number) = ($"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}", 1);
        var name = baseName;
        while (File.Exists(name)) name = $"{baseName}-{++number}";
        // Rename the related files even if the file itself is missing. Otherwise, they would seem to belong to the new file that is created under the old name.
        foreach (var suffix in relatedFileSuffixes.Where(suffix => File.Exists(file + suffix))) Move(file + suffix, name + suffix);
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

    /// <summary>Retries a failed file operation for a short time, because another program may have the file open. Then throws the last error.</summary>
    /// <param name="timeout">How long to keep trying. Null for the default, which depends on the operating system.</param>
    public static void RetryWhileLocked(Action fileOperation, TimeSpan? timeout = null)
    {
        for (var startTime = Stopwatch.GetTimestamp(); ; Thread.Sleep(10))
        {
            try
            {
                fileOperation();
                return;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(startTime) < (timeout ?? defaultRetryDuration))
            {
                // The timeout hasn't passed yet, so try again.
            }
        }
    }

    /// <summary>
    /// Creates a file that only the current user can read. On Windows, the folder's permissions apply instead. The stream has no buffer, so each write
    /// reaches the operating system at once.
    /// </summary>
    internal static FileStream CreateOwnerOnlyFile(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.ReadWrite, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(file, options);
    }
}
