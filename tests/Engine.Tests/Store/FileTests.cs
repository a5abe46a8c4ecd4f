using System.Text.Json.Serialization;

namespace Tarnvik.Engine.Tests;

public sealed class FileTests
{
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
        Assert.Equal(text, Json.Write(card, CardForms.Default.Card));

        var read = Json.Read("""{"name":"x","unknown":[{}]}""", CardForms.Default.Card)!;
        Assert.Equal((-1, "x"), (read.count, read.name));
        Assert.Null(read.Inner);
        Assert.Null(Json.Read("{\"name\":", CardForms.Default.Card));
    }

    [Fact]
    public void A_file_is_replaced_whole()
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-files-").FullName;
        try
        {
            var file = Path.Combine(folder, "deep", "journal.json");
            SafeFile.Write(file, "one");
            SafeFile.Write(file, "two", keepOld: ".bak");
            Assert.Equal("two", File.ReadAllText(file));
            Assert.Equal("one", File.ReadAllText(file + ".bak"));
            Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(file)!).Length);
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
        var error = Xunit.Record.Exception(() => SafeFile.Insist(Rename, TimeSpan.FromMilliseconds(200)));
        Assert.Equal((isReplaced, true), (error == null, tries > 3));

        void Rename()
        {
            if (tries++ < refusals) throw new UnauthorizedAccessException("Access to the path is denied.");
        }
    }
}

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata, Converters = [typeof(Json.TextConverter)])]
[JsonSerializable(typeof(FileTests.Card))]
internal sealed partial class CardForms : JsonSerializerContext;
