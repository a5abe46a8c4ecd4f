/*
 * Covers how records become JSON and back, how a file takes the place of an older one, which logs
 * remain on disk, and how long a refused operation is tried again. The disk tests work in a fresh
 * temporary folder, and their finally block removes it even when an assertion fails. Logs declared
 * in the try block are closed by then. CardJsonContext supplies the type information for Card and
 * the converter that handles its null text.
 */
using System.Text.Json.Serialization;

namespace Tarnvik.Engine.Tests;

public sealed class FileTests
{
    /// <summary>
    /// The fields stand first here but come last in the JSON. Two members default to null, one a
    /// text and one a record, because the two are written differently.
    /// </summary>
    internal sealed class Card
    {
        public int count = -1;
        public string? name = null;
        public List<int> Items { get; set; } = [];
        public Card? Inner { get; set; }
    }

    [Fact]
    public void Records_keep_their_order_and_their_defaults()
    {
        var card = new Card { Items = [1], Inner = new() { name = "سیب/۵" } };
        const string text = """{"Items":[1],"Inner":{"Items":[],"Inner":null,"count":-1,"name":"سیب/۵"},"count":-1,"name":""}""";
        Assert.Equal(text, Json.Write(card, CardJsonContext.Default.Card));

        // Only name is given: count falls back to its initializer, and the unknown list does no
        // harm.
        var read = Json.Read("""{"name":"x","unknown":[{}]}""", CardJsonContext.Default.Card)!;
        Assert.Equal((-1, "x"), (read.count, read.name));
        Assert.Null(read.Inner);
        // A record that is cut short is read as null and raises no exception.
        Assert.Null(Json.Read("{\"name\":", CardJsonContext.Default.Card));
    }

    [Fact]
    public void A_file_is_replaced_whole()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            var file = Path.Combine(folder, "deep", "journal.json");
            SafeFile.Write(file, "one");
            // Keeps the previous content, "one", in a second file whose name is the old one plus
            // the suffix.
            SafeFile.Write(file, "two", keepOld: ".bak");
            Assert.Equal("two", File.ReadAllText(file));
            Assert.Equal("one", File.ReadAllText(file + ".bak"));
            // Counts the new file and the old one, so a forgotten temporary file would fail here.
            Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(file)!).Length);

            // Nothing is left of what can't take its place, such as that of a folder.
            Assert.NotNull(Xunit.Record.Exception(() => SafeFile.Write(Path.GetDirectoryName(file)!, "three")));
            // The one entry is the folder "deep". A remnant beside it would be a second.
            Assert.Single(Directory.GetFileSystemEntries(folder));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void Only_the_last_games_have_a_log_and_one_that_still_runs()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            // Stays open while seven later games come and go, which is what protects the oldest
            // log from removal.
            using var running = Played(0);
            for (var game = 1; game < 8; game++) Played(game).Dispose();
            running.Write("map", new(LogLevel.Error, "late"));
            // Games 1 and 2 are gone, the last five finished ones remain, and game 0 still
            // receives its late line. The expected order relies on file names that sort by
            // creation.
            Assert.Equal(["0 late", "3", "4", "5", "6", "7"], Directory.GetFiles(folder).Order().Select(Words));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        LogFile Played(int game)
        {
            var log = new LogFile(folder);
            log.Write("start", new(LogLevel.Info, $"{game}"));
            return log;
        }

        static string Words(string file)
        {
            // Sharing for reading alone would clash with the writer of the log that still runs.
            using var open = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            return string.Join(' ', open.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line => line.Split(' ')[^1]));
        }
    }

    [Fact]
    public void A_log_stays_small_and_does_no_harm_where_it_can_not_be_written()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            using var log = new LogFile(folder);
            log.Write("start", new(LogLevel.Info, "the first words"));
            for (var frame = 0; frame < 10_000; frame++)
            {
                // Comes back in each round with a changing fault in between, so repeats have to be
                // recognised even when they don't follow each other directly.
                log.Write("map", new(LogLevel.Error, "the same\n   at Every.Frame()"));
                log.Write("map", new(LogLevel.Error, $"fault {frame}\n{new string('x', 300)}"));
            }
            log.Write("map", new(LogLevel.Error, "the last words"));
            // The using declaration disposes the log once more at the end, so a second Dispose has
            // to be harmless, as does the Write after this one.
            log.Dispose();
            log.Write("map", new(LogLevel.Error, "nobody hears"));
            var text = File.ReadAllText(log.Name!);
            // 256 << 10 is 262,144. The lower bound makes sure that the log keeps a fair amount
            // and isn't simply emptied at its limit.
            Assert.InRange(text.Length, 100_000, 256 << 10);
            Assert.All(["the first words", "the same (8 times)", "fault 9999", "the last words"], words => Assert.Contains(words, text));

            // Uses the log file as if it were a folder, which can't work. Name stays null and
            // Write does nothing.
            using var nowhere = new LogFile(Path.Combine(log.Name!, "log"));
            nowhere.Write("start", new(LogLevel.Error, "nobody hears"));
            Assert.Null(nowhere.Name);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(int.MaxValue, false)]
    public void A_file_that_somebody_has_open_for_a_moment_is_replaced_all_the_same(int refusals, bool isReplaced)
    {
        var tries = 0;
        var error = Xunit.Record.Exception(() => SafeFile.RetryWhileLocked(Rename, TimeSpan.FromMilliseconds(200)));
        // Both cases need more than 3 tries. The first ends without an error on try 4, the second
        // with the error once 200 milliseconds are over.
        Assert.Equal((isReplaced, true), (error == null, tries > 3));

        void Rename()
        {
            // Compares the count before raising it: with 3 refusals, tries 0, 1 and 2 throw, and
            // the next one passes.
            if (tries++ < refusals) throw new UnauthorizedAccessException("Access to the path is denied.");
        }
    }
}

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(FileTests.Card))]
internal sealed partial class CardJsonContext : JsonSerializerContext;
