using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>
/// Writes the log of one run of the game to a file, and keeps the files of the last five runs. Can be used on any thread.
/// If the disk is full or the folder can't be written, log lines are lost, but nothing is thrown.
/// </summary>
/// <param name="folder">Created when the first line is written.</param>
public sealed partial class LogFile(string folder) : IDisposable
{
    private const int MaxFiles = 5, MaxBytes = 256 << 10, Beginning = MaxBytes / 2, End = MaxBytes / 4;
    private const string Prefix = "game-", Suffix = ".txt";

    private readonly Lock gate = new();

    private readonly Dictionary<string, int> repeatCounts = [];

    private FileStream? file;

    /// <summary>The path of the file. Null until something has been written.</summary>
    public string? Name { get; private set; }

    /// <param name="place">Where the player was at that time, such as the scene and the level.</param>
    public void Write(string place, LogLine line)
    {
        lock (gate)
        {
            var text = SecretPattern().Replace(line.Text, "***");
            var count = repeatCounts[text] = repeatCounts.GetValueOrDefault(text) + 1;
            // Write a repeated text only the 1st, 2nd, 4th, 8th… time, so that an error in every frame doesn't fill the file.
            if (!BitOperations.IsPow2(count)) return;
            if (count > 1) text = $"{text.Split('\n', 2)[0].TrimEnd()} ({count} times)";
            var kind = line.Level == LogLevel.Info ? "" : $"{line.Level}: ";
            try
            {
                file ??= Begin();
                // The computer's clock, not that of the world: players who report a problem remember this time.
                file.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {place}: {kind}{text}\n")));
                Name = file.Name;
                if (file.Length > MaxBytes) DropMiddle(file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ObjectDisposedException)
            {
                // This line is lost. Start counting again, so that its text is written in full as soon as the disk has space.
                repeatCounts.Clear();
            }
        }
    }

    public void Dispose()
    {
        lock (gate) file?.Dispose();
    }

    /// <summary>Creates the next file and deletes the oldest. Files are numbered, not dated, because players may set their clock back.</summary>
    private FileStream Begin()
    {
        Directory.CreateDirectory(folder);
        var numbers = Directory.EnumerateFiles(folder, $"{Prefix}*{Suffix}").Select(NumberOf).Order().ToArray();
        foreach (var old in numbers.SkipLast(MaxFiles - 1)) Drop(FileOf(old));
        for (var next = numbers.LastOrDefault() + 1; ; next++)
        {
            try { return SafeFile.CreatePrivate(FileOf(next)); }
            catch (IOException) when (File.Exists(FileOf(next)))
            {
                // Another instance of the game has just created this file, so try the next number.
            }
        }
    }

    private string FileOf(int number) => Path.Combine(folder, $"{Prefix}{number}{Suffix}");

    private static int NumberOf(string file) =>
        int.TryParse(Path.GetFileName(file).AsSpan()[Prefix.Length..^Suffix.Length], CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void Drop(string old)
    {
        try
        {
            using var _ = new FileStream(old, FileMode.Open, FileAccess.ReadWrite, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another instance of the game is still using this file.
        }
    }

    /// <summary>Makes room in a full file. The beginning and the end stay: the first errors and the latest lines are the most useful.</summary>
    private void DropMiddle(FileStream full)
    {
        var end = new byte[End];
        full.Seek(-End, SeekOrigin.End);
        full.ReadExactly(end);
        full.SetLength(Beginning);
        full.Seek(0, SeekOrigin.End);
        full.Write("\n(…)\n"u8);
        full.Write(end.AsSpan(end.IndexOf((byte)'\n') + 1));
        repeatCounts.Clear();
    }

    /// <summary>Matches URL parameters and long hexadecimal numbers, which may be access codes or signatures.</summary>
    [GeneratedRegex(@"[?&]\w+=\S*|\b[0-9a-fA-F]{32,}\b")]
    private static partial Regex SecretPattern();
}
