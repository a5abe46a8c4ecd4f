using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>
/// What one game had to say, in a file that outlives it. Those of the last five games stay. Any thread may write. A full disk, or a
/// folder that can't be written, costs words and nothing else.
/// </summary>
/// <param name="folder">Made with the first line.</param>
public sealed partial class LogFile(string folder) : IDisposable
{
    private const int MaxFiles = 5, MaxBytes = 256 << 10, Beginning = MaxBytes / 2, End = MaxBytes / 4;
    private const string Prefix = "game-", Suffix = ".txt";

    private readonly Lock gate = new();

    /// <summary>How often each text came.</summary>
    private readonly Dictionary<string, int> repeatCounts = [];

    private FileStream? file;

    /// <summary>Null as long as nothing could be written.</summary>
    public string? Name { get; private set; }

    /// <param name="place">Where in the game it was said.</param>
    public void Write(string place, LogLine line)
    {
        lock (gate)
        {
            var text = SecretPattern().Replace(line.Text, "***");
            var count = repeatCounts[text] = repeatCounts.GetValueOrDefault(text) + 1;
            // What comes in every frame is told whole once, and then ever more seldom.
            if (!BitOperations.IsPow2(count)) return;
            if (count > 1) text = $"{text.Split('\n', 2)[0].TrimEnd()} ({count} times)";
            var kind = line.Level == LogLevel.Info ? "" : $"{line.Level}: ";
            try
            {
                file ??= Begin();
                // By the machine's clock, on which the player has looked, too.
                file.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {place}: {kind}{text}\n")));
                Name = file.Name;
                if (file.Length > MaxBytes) DropMiddle(file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ObjectDisposedException)
            {
                // It is whole again for the next time, which may find room.
                repeatCounts.Clear();
            }
        }
    }

    public void Dispose()
    {
        lock (gate) file?.Dispose();
    }

    /// <summary>By number, as clocks are turned back.</summary>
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
                // Another game has begun in the same moment.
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
            // A game still writes it.
        }
    }

    /// <summary>The first faults tell most, and the last words.</summary>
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

    /// <summary>What an address is asked with, and codes and signatures of any kind.</summary>
    [GeneratedRegex(@"[?&]\w+=\S*|\b[0-9a-fA-F]{32,}\b")]
    private static partial Regex SecretPattern();
}
