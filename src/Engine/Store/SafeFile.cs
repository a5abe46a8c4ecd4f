using System.Diagnostics;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Text files that are whole at any moment, even if the program or the machine stops in the middle. For their owner's eyes only.</summary>
public static class SafeFile
{
    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Windows refuses to replace a file that anybody has open, and its guards against viruses open each new one for a moment.</summary>
    private static readonly TimeSpan defaultRetryTime = TimeSpan.FromMilliseconds(OperatingSystem.IsWindows() ? 200 : 0);

    /// <summary>Puts a text in the place of the old one, or leaves the old one as it was.</summary>
    /// <param name="keepOld">The old text stays beside the new one under this ending, such as ".bak".</param>
    public static void Write(string file, string text, string? keepOld = null) => Write(file, Utf8.GetBytes(text), keepOld);

    /// <summary>The same for a text that is UTF-8 already.</summary>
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
            // On a full disk, half a file would take the room of the next.
            File.Delete(half);
            throw;
        }
    }

    /// <summary>The old file stays until the new one has taken its place.</summary>
    public static void Move(string from, string to) => RetryWhileLocked(() => File.Move(from, to, overwrite: true));

    /// <summary>Keeps a damaged file under a name of its own, which is the answer; null when there is no such file.</summary>
    /// <param name="sides">The endings of files that belong to it, whether or not they are there.</param>
    public static string? SetAside(string file, params string[] sides)
    {
        var (since, number) = ($"{file}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}", 1);
        var name = since;
        while (File.Exists(name)) name = $"{since}-{++number}";
        // The side files go first: left alone, they would be taken for those of the file that comes into this one's place.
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

    /// <summary>Tries again while somebody else may have the file open.</summary>
    /// <param name="patience">Null for what the system calls for.</param>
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
                // The next try tells.
            }
        }
    }

    /// <summary>A new and empty file that others can't read. What is written reaches the system at once.</summary>
    internal static FileStream CreatePrivate(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.ReadWrite, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(file, options);
    }
}
