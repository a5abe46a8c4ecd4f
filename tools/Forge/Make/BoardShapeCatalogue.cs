namespace Tarnvik.Forge;

/// <summary>The shape of a board: its cells, holes and walls, but not what is on it. The same shape can be used in several levels.</summary>
/// <param name="Rows">The rows of the board, written as in a level's file. "." is a normal cell, and "#" is a hole.</param>
/// <param name="WallLines">The lines of a level's file that describe the walls.</param>
internal sealed record BoardShape(string Name, string GroupName, string[] Rows, string[] WallLines)
{
    /// <summary>Returns the same shape with another fall direction. Cells that have their own direction keep it.</summary>
    public BoardShape WithFallDirection(char directionSymbol) => this with { Rows = [.. Rows.Select(row => row.Replace('.', directionSymbol))] };

    /// <param name="extraLines">Further lines in the format of a level's file, such as those for objects.</param>
    public FieldData CreateEmptyBoard(IEnumerable<string> extraLines, int levelNumber = 0) =>
        LevelFileFormat.Parse(string.Join('\n', ["moves 1", "board", "cells", .. Rows, "", .. WallLines, .. extraLines]), levelNumber).fields[0];
}

internal sealed class BoardShapeCatalogue
{
    private readonly List<BoardShape> shapes = [];

    public BoardShapeCatalogue(IEnumerable<string> lines)
    {
        var (headerWords, rows, walls) = (Array.Empty<string>(), new List<string>(), new List<string>());
        foreach (var line in lines.Select(static line => line.Trim()).Append("@"))
        {
            if (line.StartsWith('@'))
            {
                if (shapes.Exists(shape => shape.Name == headerWords.FirstOrDefault()))
                    throw new FormatException($"Two board shapes are named {headerWords[0]}.");
                if (headerWords is [var name, _, var group, ..]) shapes.Add(new BoardShape(name, group, [.. rows], [.. walls]));
                else if (headerWords.Length > 0) throw new FormatException($"The board shape {headerWords[0]} needs a size and a group.");
                (headerWords, rows, walls) = (line[1..].Split(' ', StringSplitOptions.RemoveEmptyEntries), [], []);
            }
            else if (line.StartsWith('|')) walls.Add("wall " + line[1..].Trim());
            else if (line.Length > 0 && !line.StartsWith(';')) rows.Add(line);
        }
    }

    public IReadOnlyList<BoardShape> AllShapes => shapes;

    /// <summary>Returns the shape with this name. "boat:&gt;" stands for the shape "boat" with pieces that fall to the right.</summary>
    public BoardShape this[string name] => name.Split(':') is [var shapeName, [var directionSymbol]]
        ? this[shapeName].WithFallDirection(directionSymbol)
        : shapes.Find(shape => shape.Name == name) ?? throw new FormatException($"unknown board shape {name}");
}
