/*
 * Checks JSON text, file replacement, game logs and the retrying of locked file operations. The
 * tests that touch the disk make their own temporary folder and delete it in a finally block, so a
 * failed assertion leaves nothing behind. Their logs are declared with using inside the try block
 * and are therefore closed before the folder goes. The JSON test works through CardJsonContext,
 * whose options include fields and add a converter for null strings.
 */
using System.Text.Json.Serialization;

namespace Tarnvik.Engine.Tests;

public sealed class JsonFileAndLogTests
{
    /// <summary>
    /// Mixes fields with properties. The -1 of count differs from the 0 of a plain int, so a lost
    /// initializer would show in the tests.
    /// </summary>
    internal sealed class Card
    {
        public int count = -1;
        public string? name = null;
        public List<int> Items { get; set; } = [];
        public Card? Inner { get; set; }
    }

    [Fact]
    public void Json_keeps_the_order_and_default_values_of_properties()
    {
        var card = new Card { Items = [1], Inner = new() { name = "سیب/۵" } };
        // Items and Inner come before count and name, although Card declares the two fields first.
        // A null name is written as "", but a null Inner stays null.
        const string text = """{"Items":[1],"Inner":{"Items":[],"Inner":null,"count":-1,"name":"سیب/۵"},"count":-1,"name":""}""";
        Assert.Equal(text, Json.Write(card, CardJsonContext.Default.Card));

        // The missing count keeps its -1 from the initializer, and the unknown property is skipped
        // with its nested content.
        var read = Json.Read("""{"name":"x","unknown":[{}]}""", CardJsonContext.Default.Card)!;
        Assert.Equal((-1, "x"), (read.count, read.name));
        Assert.Null(read.Inner);
        // Text that breaks off in the middle gives null instead of an exception.
        Assert.Null(Json.Read("{\"name\":", CardJsonContext.Default.Card));
    }

    [Fact]
    public void File_is_replaced_completely_and_the_old_one_can_be_kept()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            // The folder "deep" does not exist yet, so the first Write has to create it.
            var file = Path.Combine(folder, "deep", "journal.json");
            CrashSafeFile.Write(file, "one");
            CrashSafeFile.Write(file, "two", backupSuffix: ".bak");
            Assert.Equal("two", File.ReadAllText(file));
            Assert.Equal("one", File.ReadAllText(file + ".bak"));
            // The two files are journal.json and its backup. A temporary file left by either Write
            // would be a third.
            Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(file)!).Length);

            // The path belongs to an existing folder, so writing a file there fails. No temporary file may be left behind.
            Assert.NotNull(Xunit.Record.Exception(() => CrashSafeFile.Write(Path.GetDirectoryName(file)!, "three")));
            Assert.Single(Directory.GetFileSystemEntries(folder));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Only_logs_of_the_last_games_and_of_running_games_are_kept()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            using var running = WriteGameLog(0);
            for (var game = 1; game < 8; game++) WriteGameLog(game).Dispose();
            running.WriteLine("map", new(LogLevel.Error, "late"));
            // Of eight logs, the five newest finished ones stay, and 1 and 2 are gone. Log 0 is
            // older still but was open all the time. Sorting by name must give the order of
            // creation.
            Assert.Equal(["0 late", "3", "4", "5", "6", "7"], Directory.GetFiles(folder).Order().Select(ReadLastWords));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        LogFile WriteGameLog(int game)
        {
            var log = new LogFile(folder);
            log.WriteLine("start", new(LogLevel.Info, $"{game}"));
            return log;
        }

        static string ReadLastWords(string file)
        {
            // The running log is still open for writing, so the reader has to share write access.
            using var open = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            // Takes the last word of each line, so a log with the messages "0" and "late" becomes
            // "0 late".
            return string.Join(' ', open.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split(' ')[^1]));
        }
    }

    [Fact]
    public void Log_file_has_a_size_limit_and_ignores_write_errors()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            using var log = new LogFile(folder);
            log.WriteLine("start", new(LogLevel.Info, "the first words"));
            for (var frame = 0; frame < 10_000; frame++)
            {
                log.WriteLine("map", new(LogLevel.Error, "the same\n   at Every.Frame()"));
                // 10,000 faults of more than 300 characters make over 3,000,000, far beyond the
                // upper bound of 262,144 checked below.
                log.WriteLine("map", new(LogLevel.Error, $"fault {frame}\n{new string('x', 300)}"));
            }
            log.WriteLine("map", new(LogLevel.Error, "the last words"));
            log.Dispose();
            log.WriteLine("map", new(LogLevel.Error, "nobody hears"));
            var text = File.ReadAllText(log.FilePath!);
            Assert.InRange(text.Length, 100_000, 256 << 10);
            // The start and the end both survive the limit. "(8 times)" shows that repeats are
            // counted even with a different message between them.
            Assert.All(["the first words", "the same (8 times)", "fault 9999", "the last words"], words => Assert.Contains(words, text));

            // The folder would lie beneath a file and can't be created, so the log goes without a
            // path and must not throw.
            using var nowhere = new LogFile(Path.Combine(log.FilePath!, "log"));
            nowhere.WriteLine("start", new(LogLevel.Error, "nobody hears"));
            Assert.Null(nowhere.FilePath);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(int.MaxValue, false)]
    public void File_operation_is_retried_while_the_file_is_locked(int failureCount, bool isSuccessExpected)
    {
        var tries = 0;
        // With 3 failures the fourth try succeeds, so tries is 4. With endless failures the error
        // must come out after the time limit, but again only after more than 3 tries.
        var error = Xunit.Record.Exception(() => CrashSafeFile.RetryWhileLocked(Rename, TimeSpan.FromMilliseconds(200)));
        Assert.Equal((isSuccessExpected, true), (error == null, tries > 3));

        void Rename()
        {
            if (tries++ < failureCount) throw new UnauthorizedAccessException("Access to the path is denied.");
        }
    }
}

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.NullToEmptyStringConverter)])]
[JsonSerializable(typeof(JsonFileAndLogTests.Card))]
internal sealed partial class CardJsonContext : JsonSerializerContext;
