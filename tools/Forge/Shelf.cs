/*
 * Maps level numbers to text files in one folder and reads the design files below it. Reading a
 * level that has no file throws, so callers can ask Has first.
 */
namespace Tarnvik.Forge;

/// <summary>Where the levels and their design lie.</summary>
internal sealed class Shelf(string folder)
{
    public string Table => $"{folder}/design/measured.txt";
    public Figures ReadFigures() => new(File.ReadLines($"{folder}/design/boards.txt"));

    public IEnumerable<Sketch> ReadSketches() =>
        Directory.GetFiles($"{folder}/design/sketches", "*.txt").SelectMany(static file => Sketch.ReadAll(File.ReadLines(file)));

    public bool Has(int level) => File.Exists(PathOf(level));
    public string TextOf(int level) => File.ReadAllText(PathOf(level));
    public LevelData Read(int level) => LevelText.Parse(TextOf(level), level);

    /// <summary>
    /// Replaces the whole file. The idea must be a single line, since only its start gets the
    /// semicolon.
    /// </summary>
    public void Write(LevelData level, string idea) => File.WriteAllText(PathOf(level.levelNum), $"; {idea}\n{LevelText.Write(level)}");

    /// <summary>Leaves the file as it is, but for its limit and star scores.</summary>
    public void WriteLimits(LevelData level)
    {
        var path = PathOf(level.levelNum);
        // The first word decides which lines are replaced, so comments and boards are kept. A
        // missing line isn't added.
        File.WriteAllLines(path, Array.ConvertAll(File.ReadAllLines(path), line => line.Split(' ')[0] switch
        {
            "moves" => $"moves {level.limit}",
            "seconds" => $"seconds {level.limit}",
            "stars" => $"stars {level.star1} {level.star2} {level.star3}",
            _ => line,
        }));
    }

    private string PathOf(int level) => $"{folder}/Level_{level}.txt";
}
