namespace Tarnvik.Forge;

/// <summary>Where the levels and their design lie.</summary>
internal sealed class LevelFiles(string folder)
{
    public string MeasurementsPath => $"{folder}/design/measured.txt";
    public BoardShapes ReadBoardShapes() => new(File.ReadLines($"{folder}/design/boards.txt"));

    public IEnumerable<LevelSketch> ReadSketches() =>
        Directory.GetFiles($"{folder}/design/sketches", "*.txt").SelectMany(static file => LevelSketch.ReadAll(File.ReadLines(file)));

    public bool HasLevel(int level) => File.Exists(PathOf(level));
    public string ReadLevelText(int level) => File.ReadAllText(PathOf(level));
    public LevelData ReadLevel(int level) => LevelText.Parse(ReadLevelText(level), level);

    public void WriteLevel(LevelData level, string idea) => File.WriteAllText(PathOf(level.levelNum), $"; {idea}\n{LevelText.Write(level)}");

    /// <summary>Leaves the file as it is, but for its limit and star scores.</summary>
    public void WriteLimits(LevelData level)
    {
        var path = PathOf(level.levelNum);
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
