using System.Text.RegularExpressions;

namespace Tarnvik.Forge;

/// <summary>Reads and writes the level files, and reads the designers' sketches of levels and board shapes.</summary>
internal sealed partial class LevelFiles(string folder)
{
    public string DifficultyTablePath => $"{folder}/design/measured.txt";
    public BoardShapeCatalogue ReadBoardShapes() => new(File.ReadLines($"{folder}/design/boards.txt"));

    public IReadOnlyCollection<LevelSketch> ReadLevelSketches()
    {
        var sketches = new Dictionary<int, LevelSketch>();
        // These options skip hidden files. Some text editors put such files beside a sketch while it is edited.
        foreach (var file in Directory.GetFiles($"{folder}/design/sketches", "*.txt", new EnumerationOptions()))
        {
            foreach (var sketch in LevelSketch.ParseSketches(File.ReadLines(file)))
            {
                if (!sketches.TryAdd(sketch.Level, sketch)) throw new FormatException($"Level {sketch.Level} has two sketches.");
            }
        }
        return sketches.Values;
    }

    public bool HasLevel(int levelNumber) => File.Exists(GetLevelPath(levelNumber));
    public string ReadLevelFileText(int levelNumber) => File.ReadAllText(GetLevelPath(levelNumber));

    /// <exception cref="InvalidLevelException">The game can't play this level.</exception>
    public LevelData ReadLevel(int levelNumber)
    {
        var level = LevelFileFormat.Parse(ReadLevelFileText(levelNumber), levelNumber);
        if ((LevelValidator.FindError(level) ?? MechanicValidation.ValidateLevel(level).FirstOrDefault()) is { } error)
            throw new InvalidLevelException($"Level {levelNumber}, {error}");
        // Fails if a goal is unknown.
        level.InitTargetObjects();
        return level;
    }

    public void WriteLevel(LevelData levelData, string description) =>
        File.WriteAllText(GetLevelPath(levelData.levelNum), $"; {description}\n{LevelFileFormat.Write(levelData)}");

    /// <summary>Changes only the limit and the star scores in the level's file. Everything else, including comments, stays as it is.</summary>
    public void UpdateMoveOrTimeLimitAndStarScores(LevelData levelData)
    {
        var path = GetLevelPath(levelData.levelNum);
        var text = LimitPattern().Replace(File.ReadAllText(path), $"{levelData.limit}");
        File.WriteAllText(path, StarScoresPattern().Replace(text, $"{levelData.star1} {levelData.star2} {levelData.star3}"));
    }

    [GeneratedRegex(@"(?<=^\s*(moves|seconds)\s+)\d+", RegexOptions.Multiline)]
    private static partial Regex LimitPattern();

    [GeneratedRegex(@"(?<=^\s*stars\s+)\d+\s+\d+\s+\d+", RegexOptions.Multiline)]
    private static partial Regex StarScoresPattern();

    private string GetLevelPath(int levelNumber) => $"{folder}/Level_{levelNumber}.txt";
}
