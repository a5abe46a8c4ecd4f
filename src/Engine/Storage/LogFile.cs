using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>Writes the log of one run of the game to a file. Thread-safe. If the file can't be written, lines are lost, but no exception is thrown.</summary>
/// <param name="folder">Created when the first line is written.</param>
public sealed partial class LogFile(string folder) : IDisposable
{
    private const int MaxLogFiles = 5, MaxFileBytes = 256 << 10, KeptStartBytes = MaxFileBytes / 2, KeptEndBytes = MaxFileBytes / 4;
    private const string FileNamePrefix = "game-", FileNameSuffix = ".txt";

    private readonly Lock gate = new();

    private readonly Dictionary<string, int> repeatCountsByText = [];

    private FileStream? file;

    /// <summary>Null until the first line is written.</summary>
    public string? FilePath { get; private set; }

    /// <param name="playerLocation">Where the player was when the line was logged, such as the scene and the level.</param>
    public void WriteLine(string playerLocation, LogLine line)
    {
        lock (gate)
        {
            var text = SecretPattern().Replace(line.Text, "***");
            var count = repeatCountsByText[text] = repeatCountsByText.GetValueOrDefault(text) + 1;
            // Write a repeated text only the 1st, 2nd, 4th, 8th… time, so that an error in every frame doesn't fill the file.
            if (!BitOperations.IsPow2(count)) return;
            if (count > 1) text = $"{text.Split('\n', 2)[0].TrimEnd()} ({count} times)";
            var kind = line.Level == LogLevel.Info ? "" : $"{line.Level}: ";
            try
            {
                file ??= CreateNextFile();
                // Use the computer's clock, not the simulated clock of the game: players who report a problem remember the real time.
                file.Write(Encoding.UTF8.GetBytes(
                    string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {playerLocation}: {kind}{text}\n")));
                FilePath = file.Name;
                if (file.Length > MaxFileBytes) RemoveMiddleOfFile(file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ObjectDisposedException)
            {
                // Writing failed, so this line is lost. Reset the repeat counts, so that its text is written in full when it occurs again.
                repeatCountsByText.Clear();
            }
        }
    }

    public void Dispose()
    {
        lock (gate) file?.Dispose();
    }

    /// <summary>
    /// Creates the next file, and deletes the oldest if there are too many. Files are numbered, not dated, because players may set their clock back.
    /// </summary>
    private FileStream CreateNextFile()
    {
        Directory.CreateDirectory(folder);
        var numbers = Directory.EnumerateFiles(folder, $"{FileNamePrefix}*{FileNameSuffix}").Select(GetFileNumber).Order().ToArray();
        foreach (var old in numbers.SkipLast(MaxLogFiles - 1)) DeleteIfUnused(GetFilePath(old));
        for (var next = numbers.LastOrDefault() + 1; ; next++)
        {
            try { return CrashSafeFile.CreateOwnerOnlyFile(GetFilePath(next)); }
            catch (IOException) when (File.Exists(GetFilePath(next)))
            {
                // Another instance of the game has just created this file, so try the next number.
            }
        }
    }

    private string GetFilePath(int fileNumber) => Path.Combine(folder, $"{FileNamePrefix}{fileNumber}{FileNameSuffix}");

    private static int GetFileNumber(string file) =>
        int.TryParse(Path.GetFileName(file).AsSpan()[FileNamePrefix.Length..^FileNameSuffix.Length], CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void DeleteIfUnused(string oldFile)
    {
        try
        {
            using var _ = new FileStream(oldFile, FileMode.Open, FileAccess.ReadWrite, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another instance of the game is still using this file, so keep it.
        }
    }

    /// <summary>Keeps only the beginning and the end of a full log file, because the first errors and the latest lines are the most useful.</summary>
    private void RemoveMiddleOfFile(FileStream fullFile)
    {
        var end = new byte[KeptEndBytes];
        fullFile.Seek(-KeptEndBytes, SeekOrigin.End);
        fullFile.ReadExactly(end);
        fullFile.SetLength(KeptStartBytes);
        fullFile.Seek(0, SeekOrigin.End);
        fullFile.Write("\n(…)\n"u8);
        fullFile.Write(end.AsSpan(end.IndexOf((byte)'\n') + 1));
        repeatCountsByText.Clear();
    }

    /// <summary>Matches URL parameters and long hexadecimal numbers, which may be access codes or signatures.</summary>
    [GeneratedRegex(@"[?&]\w+=\S*|\b[0-9a-fA-F]{32,}\b")]
    private static partial Regex SecretPattern();
}
