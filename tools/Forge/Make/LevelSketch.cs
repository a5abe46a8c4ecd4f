using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>
/// A designer's sketch of a level, written as text. This example is for level 53, whose board has the predefined shape "napkin". V is a vase, and s is sugar:
/// <code>
/// @ 53 colours=4 sugar ; Three vases on a white cloth.
/// : napkin V=vase
/// .......
/// .V.V.V.
/// .V.V.V.
/// .......
/// .......
/// sssssss
/// sssssss
/// </code>
/// </summary>
/// <param name="LevelOptions">The goals, and other properties of the whole level.</param>
internal sealed record LevelSketch(int Level, string[] LevelOptions, string Description, List<BoardSketch> Boards)
{
    public static List<LevelSketch> ParseSketches(IEnumerable<string> lines)
    {
        var sketches = new List<LevelSketch>();
        foreach (var line in lines)
        {
            var parts = line.Split(';', 2, StringSplitOptions.TrimEntries);
            switch (parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                case []:
                    break;
                case ["@", var number, .. var words] when int.TryParse(number, CultureInfo.InvariantCulture, out var level):
                    sketches.Add(new LevelSketch(level, words, parts.ElementAtOrDefault(1) ?? "", []));
                    break;
                case [":", var shapeName, .. var words] when sketches.Count > 0:
                    sketches[^1].Boards.Add(new BoardSketch(shapeName, words, [], []));
                    break;
                case [['@' or ':', ..], ..]:
                    throw new FormatException($"\"{line}\" must begin like \"@ 53\" or \": napkin\"");
                case var _ when sketches is not [.., { Boards.Count: > 0 }]:
                    throw new FormatException($"\"{line}\" doesn't belong to a board");
                case ["+", .. var extraLine]:
                    sketches[^1].Boards[^1].ExtraLevelFileLines.Add(string.Join(' ', extraLine));
                    break;
                case var row:
                    sketches[^1].Boards[^1].GridRows.Add(row);
                    break;
            }
        }
        return sketches;
    }
}

/// <summary>A board drawn as text. Each character shows what is in one cell.</summary>
/// <param name="BoardOptions">The meanings of the symbols that only this board uses, and other properties of the board.</param>
/// <param name="GridRows">The rows of the drawing. The layers are drawn side by side, so each row has one string per layer, the lowest layer first.</param>
/// <param name="ExtraLevelFileLines">Lines that are copied into the level's file.</param>
internal sealed record BoardSketch(string ShapeName, string[] BoardOptions, List<string[]> GridRows, List<string> ExtraLevelFileLines);
