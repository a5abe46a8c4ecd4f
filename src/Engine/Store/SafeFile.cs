using System.Text;

namespace Tarnvik.Engine;

/// <summary>Text files that are whole at any moment, even if the program or the machine stops in the middle. For their owner's eyes only.</summary>
public static class SafeFile
{
    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Puts a text in the place of the old one, or leaves the old one as it was.</summary>
    /// <param name="keepOld">The old text stays beside the new one under this ending, such as ".bak".</param>
    public static void Write(string file, string text, string? keepOld = null) => Write(file, Utf8.GetBytes(text), keepOld);

    /// <summary>The same for a text that is UTF-8 already.</summary>
    public static void Write(string file, ReadOnlySpan<byte> text, string? keepOld = null)
    {
        var half = file + ".tmp";
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        File.Delete(half);
        using (var stream = ForOwner(half))
        {
            stream.Write(text);
            stream.Flush(flushToDisk: true);
        }
        if (keepOld != null && File.Exists(file)) File.Copy(file, file + keepOld, overwrite: true);
        File.Move(half, file, overwrite: true);
    }

    /// <summary>A new and empty file that others can't read.</summary>
    internal static FileStream ForOwner(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new FileStream(file, options);
    }
}
